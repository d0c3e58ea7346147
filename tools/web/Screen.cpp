#include "tools/web/Screen.h"

#include <X11/Xlib.h>
#include <X11/Xutil.h>
#include <X11/extensions/XShm.h>
#include <X11/extensions/XTest.h>
#include <X11/extensions/Xdamage.h>
#include <algorithm>
#include <csignal>
#include <cstdlib>
#include <cstring>
#include <fcntl.h>
#include <fmt/format.h>
#include <poll.h>
#include <sys/ipc.h>
#include <sys/random.h>
#include <sys/shm.h>
#include <unistd.h>

namespace web {

using engine::Error, engine::Outcome, engine::SharedPictures;

namespace {

constexpr int Side = SharedPictures::LargestSide;

/// Writes the file in which X looks for the access key. It contains any address, any display number, the kind of the
/// key and sixteen random bytes.
Outcome WriteKey(const std::string& path)
{
    constexpr char kind[] = "MIT-MAGIC-COOKIE-1";
    std::string text("\xFF\xFF\0\0\0\0\0\x12", 8);
    text += kind;
    text += std::string("\0\x10", 2);
    char key[16];
    if (::getrandom(key, sizeof key, 0) != sizeof key)
        return Error{"the system has no random numbers"};
    text.append(key, sizeof key);
    ::unlink(path.c_str());
    const int file = ::open(path.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
    const bool isWritten = file >= 0 && ::write(file, text.data(), text.size()) == ssize_t(text.size());
    ::close(file);
    return isWritten ? Outcome(engine::Done{}) : Error{"can't write " + path};
}

/// Waits until the server is ready, and returns its display number. Returns "" if the server doesn't start.
std::string ReadNumber(int file)
{
    std::string text;
    pollfd wait{file, POLLIN, 0};
    char letter = 0;
    while (::poll(&wait, 1, 10'000) > 0 && ::read(file, &letter, 1) == 1 && letter != '\n')
        text += letter;
    return letter == '\n' ? text : "";
}

} // namespace

struct Screen::Memory {
    XShmSegmentInfo segment{};
    XImage* image = nullptr;

    ~Memory() { Drop(); }
    void Drop()
    {
        if (image)
            ::XFree(image); // without the pixels, which are shared memory
        image = nullptr;
    }
};

Screen::~Screen()
{
    delete memory;
    if (display)
        ::XCloseDisplay(display);
}

Outcome Screen::StartServer(const std::string& folder)
{
    const std::string key = folder + "/screen-key";
    if (Outcome written = WriteKey(key); !written)
        return written;
    int number[2];
    if (::pipe2(number, O_CLOEXEC) != 0)
        return Error{"the pipe to the screen for pages can't be created"};
    const std::string size = fmt::format("{}x{}x24", Side, Side);
    server.Start(
        {"Xvfb", "-displayfd", "3", "-screen", "0", size, "-nolisten", "tcp", "-noreset", "-nocursor", "-auth", key},
        {number[1]}, SIGTERM);
    ::close(number[1]);
    const std::string name = ReadNumber(number[0]);
    ::close(number[0]);
    if (name.empty())
        return Error{"the screen for pages (Xvfb) doesn't start"};
    ::setenv("DISPLAY", (":" + name).c_str(), 1);
    ::setenv("XAUTHORITY", key.c_str(), 1);
    return engine::Done{};
}

Outcome Screen::Open(const std::string& folder)
{
    if (Outcome started = StartServer(folder); !started)
        return started;
    display = ::XOpenDisplay(nullptr);
    int unused = 0;
    if (!display || !::XDamageQueryExtension(display, &damageEvent, &unused) || !CreateSharedMemory())
        return Error{"the screen for pages can't be read"};
    // A window may be closed before a request about it arrives, and by default such an error ends the program
    ::XSetErrorHandler([](Display*, XErrorEvent*) { return 0; });
    ::XSelectInput(display, DefaultRootWindow(display), SubstructureNotifyMask);
    HideMouse();
    damage = ::XDamageCreate(display, DefaultRootWindow(display), XDamageReportNonEmpty);
    ::XFlush(display);
    return engine::Done{};
}

bool Screen::CreateSharedMemory()
{
    memory = new Memory;
    XShmSegmentInfo& segment = memory->segment;
    segment.shmid = ::shmget(IPC_PRIVATE, size_t(Side) * Side * 4, IPC_CREAT | 0600);
    segment.shmaddr = static_cast<char*>(::shmat(segment.shmid, nullptr, 0));
    const bool isThere = segment.shmaddr != reinterpret_cast<char*>(-1) && ::XShmAttach(display, &segment);
    ::XSync(display, False);
    ::shmctl(segment.shmid, IPC_RMID, nullptr); // the memory is released when its last user has ended
    return isThere;
}

int Screen::File() const { return ConnectionNumber(display); }

void Screen::SetSize(int newWidth, int newHeight)
{
    width = std::clamp(newWidth, 1, Side);
    height = std::clamp(newHeight, 1, Side);
    isChanged = true;
}

// Choosers

void Screen::HearWindow(const XEvent& event)
{
    if (event.type == MapNotify && event.xmap.override_redirect) {
        choosers.insert(event.xmap.window);
        FitIn(event.xmap.window);
    } else if (event.type == ConfigureNotify && choosers.contains(event.xconfigure.window)) {
        FitIn(event.xconfigure.window); // the browser may move it back just after opening it
    } else if (event.type == UnmapNotify && choosers.erase(event.xunmap.window) > 0 && !HasPopup()) {
        HideMouse();
    }
}

/// Moves a chooser into the visible part of the screen, because the browser believes that all of the screen is visible.
void Screen::FitIn(unsigned long chooser)
{
    XWindowAttributes place;
    if (!::XGetWindowAttributes(display, chooser, &place))
        return;
    const int x = std::max(0, std::min(place.x, width - place.width));
    const int y = std::max(0, std::min(place.y, height - place.height));
    if (x != place.x || y != place.y)
        ::XMoveWindow(display, chooser, x, y);
}

void Screen::MoveMouse(float x, float y)
{
    ::XTestFakeMotionEvent(display, -1, int(x), int(y), CurrentTime);
    ::XFlush(display);
}

void Screen::PressMouse(MouseButton button, bool isDown)
{
    ::XTestFakeButtonEvent(display, button, isDown, CurrentTime);
    if (!isDown && !HasPopup())
        HideMouse();
    ::XFlush(display);
}

/// Moves the mouse out of the page, because a page would react to a mouse that rests on it.
void Screen::HideMouse() { MoveMouse(Side - 1, Side - 1); }

// Pictures

void Screen::Show(SharedPictures& pictures)
{
    while (::XPending(display)) {
        XEvent event;
        ::XNextEvent(display, &event);
        isChanged |= event.type == damageEvent + XDamageNotify;
        HearWindow(event);
    }
    if (!isChanged)
        return;
    isChanged = false;
    ::XDamageSubtract(display, damage, None, None);
    XImage*& image = memory->image;
    if (!image || image->width != width || image->height != height) {
        memory->Drop();
        image = ::XShmCreateImage(display, DefaultVisual(display, 0), 24, ZPixmap, memory->segment.shmaddr,
                                  &memory->segment, unsigned(width), unsigned(height));
    }
    if (!image || !::XShmGetImage(display, DefaultRootWindow(display), image, 0, 0, AllPlanes))
        return;
    const SharedPictures::Picture picture = pictures.Paint(width, height);
    for (int y = 0; y < height; ++y) {
        const auto* row = reinterpret_cast<const uint32_t*>(image->data + size_t(y) * size_t(image->bytes_per_line));
        uint32_t* to = picture.texels.data() + size_t(height - 1 - y) * size_t(width);
        std::transform(row, row + width, to, [](uint32_t texel) { return texel | 0xff000000; });
    }
    pictures.Publish();
}

} // namespace web
