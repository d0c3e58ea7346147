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
    constexpr double Drift = 1e-4; // that of two bad quartzes
    constexpr double Longest = 10; // seconds. What seems older means that somebody has set a clock
    sent += int32_t(stamp - lastStamp) / 1000.0;
    lastStamp = stamp;
    apart += Drift * (now - std::exchange(lastNow, now));
    const double difference = now - sent; // how far the clocks are apart, and how long the message has waited
    if (difference - apart > Longest) {
        // Most often the sender is on this machine, and has the same clock.
        const double asOurs = int32_t(uint32_t(uint64_t(now * 1000)) - stamp) / 1000.0;
        apart = difference - (asOurs > 0 && asOurs < 1 ? asOurs : 0);
    }
    apart = std::min(apart, difference);
    return difference - apart;
}

namespace {

/// Touches come by an extension, which tells of each twice: first of what the device did.
std::optional<uint32_t> TimeOf(const XGenericEventCookie& event)
{
    static const int extension = [&] {
        int opcode = 0, firstEvent = 0, firstError = 0;
        return XQueryExtension(event.display, "XInputExtension", &opcode, &firstEvent, &firstError) ? opcode : -1;
    }();
    const bool hasTime = event.extension == extension && event.data;
    return hasTime ? std::optional(uint32_t(static_cast<const XIEvent*>(event.data)->time)) : std::nullopt;
}

/// None when it isn't from the player's hands, or another program has made it up.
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

/// SDL shows each event of the system, and at once makes its own of it.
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
        if (event->common.timestamp - shown <= 1) // else it is not from there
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
