/// When the player's presses really happened. SDL gives an event the time at which it is fetched, which may be a long
/// frame later; the X server tells the event's own, by a clock of its own.
#pragma once

#include <cstdint>
#include <limits>

namespace engine {

/// Reads the clock of somebody who sends messages with their time. Nobody knows how far it is from ours, but what has
/// waited least tells it well enough.
class SendersClock {
public:
    /// Seconds since the message was sent. `stamp` are milliseconds that begin anywhere and start anew after 49 days,
    /// `now` are seconds of our clock.
    double AgeOf(uint32_t stamp, double now);

private:
    uint32_t lastStamp = 0;
    double sent = 0; ///< the last stamp in seconds, without the new starts
    double lastNow = 0;
    double apart = -std::numeric_limits<double>::infinity(); ///< nothing is known yet
};

/// From now on keys, buttons, fingers and the mouse have their own times. The video must have been started.
void KeepEventTimes();

} // namespace engine
