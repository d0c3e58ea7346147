/*
 * Moves numFrom towards numTo in each frame of a run and writes it to the label. startRun sets the
 * speed, Advance takes a step and reports the end, and OnFrame then updates text and sound before
 * it calls the callback.
 */
#include "game/menus/results/NumberRunning.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "game/core/TextUtil.h"
#include "game/data/DebugLog.h"
#include "game/sound/AudioManager2.h"

#include <cmath>

namespace rvx {

using namespace engine;

DESCRIBE(NumberRunning)
{
    FIELDS(text, prefix, suffix, timeRun, isDotFormat, isSlowDownAtEnd, slowDownRange, slowDownOffset, sound,
           soundTimeLength)
    RUNTIME(numFrom, numTo, speed, isRunning)
    CALLABLE(setPrefix, setSuffic, setText)
}

void NumberRunning::OnStarted()
{
    if (!text)
        text = Get<Label>();
}

void NumberRunning::startRun(double from, double to, float seconds, std::function<void()> done)
{
    speed = (to - from) / double(seconds);
    numFrom = from;
    numTo = to;
    DebugLog::Log("_offset: {} numFrom: {} numTo: {} timeRun: {} deltaTime: {}", speed, from, to, seconds,
                  Time::Delta());
    onComplete = std::move(done);
    isRunning = true;
    // With equal numbers, `done` is called at once. The run stays on for one more frame, which
    // writes the text.
    if (speed == 0 && onComplete)
        std::exchange(onComplete, {})();
}

void NumberRunning::OnFrame()
{
    if (!isRunning)
        return;
    // Held in a local and called last, because it may start a new run, whose state must not be
    // overwritten here.
    std::function<void()> done;
    if (Advance()) {
        isRunning = false;
        done = std::exchange(onComplete, {});
    }
    text->SetText(prefix + FormatValue() + suffix);
    if (sound)
        Tick();
    if (done)
        done();
}

bool NumberRunning::Advance()
{
    const double step = speed * double(Time::Delta());
    if (isSlowDownAtEnd && std::abs(numTo - numFrom) < double(slowDownRange)) {
        isSlowDownAtEnd = false;
        speed = double(slowDownOffset);
    }
    // Stops a step early instead of overshooting. At 60 per second and 0.125 seconds a frame, the
    // step is 7.5: from 80 it goes to 87.5, and then straight to 90. Counting down works alike
    // with a negative step.
    const bool isUnderWay = speed > 0 ? numFrom < numTo - step : numFrom > numTo - step;
    numFrom = isUnderWay ? numFrom + step : numTo;
    return !isUnderWay;
}

void NumberRunning::Tick()
{
    const int value = ToInt(numFrom);
    if (value != lastSoundValue && soundTimer > soundTimeLength) {
        soundTimer = 0;
        lastSoundValue = value;
        AudioManager2::Instance().PlaySFX(sound, "");
    }
    soundTimer += Time::Delta();
}

std::string NumberRunning::FormatValue() const
{
    return isDotFormat ? TextUtil::FormatScore(numFrom) : std::to_string(ToInt(numFrom));
}

} // namespace rvx
