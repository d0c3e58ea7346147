/// Finds out when the player's presses really happened. SDL gives an event the time at which it is fetched, which may
/// be a long frame later. The X server gives the event's own time, but by a clock of its own.
#pragma once

#include <cstdint>
#include <limits>

namespace engine {

/// Compares our clock with that of a sender whose messages carry their time. How far the clocks are apart is unknown,
/// so it is estimated from the message that has waited least.
class SendersClock {
public:
    /// Returns the seconds since the message was sent. `stamp` is its time in milliseconds, which may begin anywhere
    /// and starts again at 0 after 49 days. `now` is the time of our clock in seconds.
    double AgeOf(uint32_t stamp, double now);

private:
    uint32_t lastStamp = 0;
    double sent = 0; ///< the last stamp in seconds, counted on after 49 days
    double lastNow = 0;
    double clockOffset = -std::numeric_limits<double>::infinity(); ///< seconds between the clocks, unknown at first
};

/// From this call on, events of keys, buttons, fingers and the mouse have the time at which they happened. SDL's video
/// must have been started.
void KeepEventTimes();

} // namespace engine
