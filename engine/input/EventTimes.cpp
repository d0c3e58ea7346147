#include "engine/input/EventTimes.h"

#include "engine/base/SteadyClock.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_syswm.h>
#include <X11/extensions/XInput2.h>
#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

namespace engine {

double SendersClock::AgeOf(uint32_t stamp, double now)
{
    constexpr double Drift = 1e-4; // seconds a second by which two inaccurate clocks may drift apart
    constexpr double Longest = 10; // seconds. An older message means that a clock was set
    sent += int32_t(stamp - lastStamp) / 1000.0;
    lastStamp = stamp;
    clockOffset += Drift * (now - std::exchange(lastNow, now));
    const double difference = now - sent; // between the clocks, plus the time that the message has waited
    if (difference - clockOffset > Longest) {
        // Most often the sender runs on this machine and uses the same clock.
        const double asOurs = int32_t(uint32_t(uint64_t(now * 1000)) - stamp) / 1000.0;
        clockOffset = difference - (asOurs > 0 && asOurs < 1 ? asOurs : 0);
    }
    clockOffset = std::min(clockOffset, difference);
    return difference - clockOffset;
}

namespace {

/// Returns the time of a touch event. Touches come from an extension, which reports each one twice, first as an event
/// of the device.
std::optional<uint32_t> TimeOf(const XGenericEventCookie& event)
{
    static const int extension = [&] {
        int opcode = 0, firstEvent = 0, firstError = 0;
        return XQueryExtension(event.display, "XInputExtension", &opcode, &firstEvent, &firstError) ? opcode : -1;
    }();
    const bool hasTime = event.extension == extension && event.data;
    return hasTime ? std::optional(uint32_t(static_cast<const XIEvent*>(event.data)->time)) : std::nullopt;
}

/// Returns the event's own time, or nothing if it isn't an input event or was sent by another program.
std::optional<uint32_t> TimeOf(const XEvent& event)
{
    switch (event.xany.send_event ? 0 : event.type) {
    case KeyPress:
    case KeyRelease:
        return uint32_t(event.xkey.time);
    case ButtonPress:
    case ButtonRelease:
        return uint32_t(event.xbutton.time);
    case MotionNotify:
        return uint32_t(event.xmotion.time);
    case GenericEvent:
        return TimeOf(event.xcookie);
    default:
        return {};
    }
}

/// Replaces the times of SDL's input events. SDL calls this for each event of the system, and right afterwards for the
/// event that it makes from it.
int SDLCALL Correct(void*, SDL_Event* event)
{
    static SendersClock clock;
    static uint32_t shown = 0, age = 0; // milliseconds
    switch (event->type) {
    case SDL_SYSWMEVENT: {
        const SDL_SysWMmsg& message = *event->syswm.msg;
        if (message.subsystem != SDL_SYSWM_X11)
            return 0;
        if (const std::optional<uint32_t> time = TimeOf(message.msg.x11.event)) {
            age = uint32_t(std::lround(clock.AgeOf(*time, SteadyNow()) * 1000));
            shown = SDL_GetTicks();
        }
        return 0;
    }
    case SDL_KEYDOWN:
    case SDL_KEYUP:
    case SDL_MOUSEMOTION:
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
        if (event->common.timestamp - shown <= 1) // otherwise it wasn't made from the last system event
            event->common.timestamp -= age;
        return 1;
    default:
        return 1;
    }
}

} // namespace

void KeepEventTimes()
{
    SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE);
    SDL_SetEventFilter(Correct, nullptr);
}

} // namespace engine
