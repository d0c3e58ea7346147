/*
 * Colours a sprite to match a video, from a list of colours and times. Record fills this list
 * while the video plays, adding an entry when the average colour has changed enough; Follow later
 * reads it against the video's time.
 */
#include "game/play/video/ColorFromVideo.h"

#include "engine/object/Describe.h"

#include <algorithm>
#include <cmath>

namespace rvx {

using namespace engine;

DESCRIBE(ColorFromVideo)
{
    FIELDS(videoPlayer, targetSpriteRenderer, Colors, ColorTimes, deltaColorChange)
    RUNTIME(lastColor)
    CALLABLE(Record)
    OPEN_CLASS()
}

void ColorFromVideo::OnStarted()
{
    // One index serves both lists, so their lengths must agree, and Follow needs a last time to
    // compare with.
    if (!Colors.empty() && Colors.size() == ColorTimes.size())
        Start(this, Follow());
}

void ColorFromVideo::Show(const Color& color)
{
    if (targetSpriteRenderer)
        targetSpriteRenderer->color = color;
}

/// Shows the colours at their times, at most one in each frame. So after a jump ahead, it takes a few frames to catch
/// up.
Routine ColorFromVideo::Follow()
{
    for (size_t next = 0; videoPlayer && videoPlayer->Time() < ColorTimes.back(); co_await NextFrame())
        if (next < Colors.size() && videoPlayer->Time() > ColorTimes[next])
            Show(Colors[next++]);
}

void ColorFromVideo::Record()
{
    Colors.clear();
    ColorTimes.clear();
    lastColor = {0, 0, 0, 0};
    videoPlayer->measuresColor = true;
    // Keeps a repeated Record from adding a second callback, which would handle each frame twice.
    videoPlayer->onFrameReady.Remove(this);
    videoPlayer->onFrameReady.Add(this, [this] { TakeColor(); });
}

void ColorFromVideo::TakeColor()
{
    const Color color = videoPlayer->averageColor;
    const float step = float(deltaColorChange) / 255;
    auto differs = [step](float a, float b) { return std::abs(a - b) > step; };
    // Compares with the last recorded colour, not the last frame, so slow fades add up. With
    // deltaColorChange 10 the step is about 0.039: after 0.50, a red of 0.53 is dropped and 0.56
    // is recorded. Alpha doesn't count.
    if (!differs(color.r, lastColor.r) && !differs(color.g, lastColor.g) && !differs(color.b, lastColor.b))
        return;
    lastColor = color;
    Colors.push_back(color);
    ColorTimes.push_back(videoPlayer->Time());
    Show(color);
}

} // namespace rvx
