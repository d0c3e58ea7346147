/// Holds a loop to a steady number of frames a second.
#pragma once

#include <algorithm>
#include <cmath>

namespace engine {

class FramePacer {
public:
    /// Seconds to sleep before the next frame. Counted on from when frames were due, so that a sleep that took too long
    /// makes the next one shorter.
    double Rest(double now, int framesPerSecond)
    {
        if (framesPerSecond <= 0)
            return 0;
        // A little too early: a screen that shows about as many frames then sets the pace itself.
        constexpr double Share = 0.97;
        due = std::max(due + Share / framesPerSecond, now);
        return due - now;
    }

    /// How many refreshes of the screen each picture stays, for about so many pictures a second. When not all stay
    /// equally long, what moves seems to stumble.
    static int RefreshesFor(int framesPerSecond, int refreshRate)
    {
        const float wanted = float(refreshRate) / float(framesPerSecond);
        return std::max(1, int(std::ceil(wanted - 0.5f))); // the faster one of two that are as near
    }

private:
    double due = 0;
};

} // namespace engine
