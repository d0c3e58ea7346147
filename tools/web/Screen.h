/// An invisible screen on which the browser draws.
#pragma once

#include "engine/base/Result.h"
#include "engine/web/SharedPictures.h"
#include "tools/web/Child.h"

#include <set>
#include <string>

struct _XDisplay;
union _XEvent;
struct _XImage;

namespace web {

class Screen {
public:
    ~Screen();

    /// Starts the screen. The key for access to it is stored in `folder`, so that other users of this machine can't see
    /// the pages.
    engine::Outcome Open(const std::string& folder);
    /// Returns a file descriptor that becomes readable when something was drawn.
    int File() const;
    void SetSize(int width, int height);
    /// Copies the picture of the page to `pictures` if something has changed.
    void Show(engine::SharedPictures& pictures);

    /// Returns true while the page shows something above itself, like the choices of a list. This is a window of its
    /// own, which only reacts to the mouse.
    bool HasPopup() const { return !choosers.empty(); }
    enum MouseButton { Left = 1, WheelUp = 4, WheelDown = 5 };
    void MoveMouse(float x, float y);
    void PressMouse(MouseButton button, bool isDown);

private:
    engine::Outcome StartServer(const std::string& folder);
    bool CreateSharedMemory();
    void HearWindow(const _XEvent& event);
    void FitIn(unsigned long chooser);
    void HideMouse();

    Child server;
    _XDisplay* display = nullptr;
    unsigned long damage = 0;
    int damageEvent = 0;
    struct Memory;
    Memory* memory = nullptr; ///< the memory into which the server writes pictures
    int width = 1, height = 1;
    bool isChanged = true;
    std::set<unsigned long> choosers;
};

} // namespace web
