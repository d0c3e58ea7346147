/// Keeps a loop at a steady number of frames per second.
#pragma once

#include <algorithm>
#include <cmath>

namespace engine {

class FramePacer {
public:
    /// Returns the seconds to sleep before the next frame. They are counted from the time at which the last frame was
    /// due, so that a sleep that took too long makes the next one shorter.
    double Rest(double now, int framesPerSecond)
    {
        if (framesPerSecond <= 0)
            return 0;
        // Frames are due a little early. If the screen shows about as many frames, waiting for it then sets the exact
        // pace.
        constexpr double Share = 0.97;
        due = std::max(due + Share / framesPerSecond, now);
        return due - now;
    }

    /// Returns for how many refreshes of the screen each picture is shown, to get about so many pictures per second.
    /// The number is the same for all pictures, because movements look jerky otherwise.
    static int RefreshesFor(int framesPerSecond, int refreshRate)
    {
        const float wanted = float(refreshRate) / float(framesPerSecond);
        return std::max(1, int(std::ceil(wanted - 0.5f))); // if two numbers are equally near, the faster one
    }

private:
    double due = 0;
};

} // namespace engine
