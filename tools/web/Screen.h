/// A screen that nobody sees, for the browser to draw on.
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

    /// The key to it lies in `folder`: other users of this machine can't look.
    engine::Outcome Open(const std::string& folder);
    /// Readable when something has been drawn.
    int File() const;
    void SetSize(int width, int height);
    /// Hands over a picture if anything has changed.
    void Show(engine::SharedPictures& pictures);

    /// What a page opens above itself, like the choices of a list, is a window of its own. Only the mouse reaches it.
    bool HasChooser() const { return !choosers.empty(); }
    enum MouseButton { Left = 1, WheelUp = 4, WheelDown = 5 };
    void MoveMouse(float x, float y);
    void PressMouse(MouseButton button, bool isDown);

private:
    engine::Outcome StartServer(const std::string& folder);
    bool MakePlace();
    void HearWindow(const _XEvent& event);
    void FitIn(unsigned long chooser);
    void HideMouse();

    Child server;
    _XDisplay* display = nullptr;
    unsigned long damage = 0;
    int damageEvent = 0;
    struct Memory;
    Memory* memory = nullptr; ///< that the server writes pictures into
    int width = 1, height = 1;
    bool isChanged = true;
    std::set<unsigned long> choosers;
};

} // namespace web
