/*
 * Counts down in steps of updateInterval, measured by the real clock, and refreshes the label at
 * each step. StartRun sets up the state, OnFrame advances it, and Finish reports the end. A run
 * can be started by a caller, by a positive time in the scene, or from within the finish callback.
 */
#include "game/ui/controls/TimeCountDown.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "game/core/TextUtil.h"
#include "game/core/language/TextTranslator.h"

#include <cmath>

namespace rvx {

using namespace engine;

DESCRIBE(TimeCountDown)
{
    FIELDS(text, isTimeFormat, prefixTxt, endTxt, time, updateInterval)
    RUNTIME(isRunning)
    CALLABLE(Stop)
}

void TimeCountDown::OnStarted()
{
    if (!text)
        text = Get<Label>();
    if (!prefixTxt.empty())
        translatedPrefix = Translated(prefixTxt);
    if (!endTxt.empty())
        translatedEnd = Translated(endTxt);
    if (time > 0)
        StartRun(int(time), onFinish, onSecondChanged);
}

void TimeCountDown::StartRun(int seconds, std::function<void(bool)> finished, std::function<void(int)> secondChanged)
{
    time = float(seconds);
    lastUpdateTime = Time::RealNow();
    isRunning = isTextUpdateEnabled = true;
    UpdateText();
    onFinish = std::move(finished);
    onSecondChanged = std::move(secondChanged);
    lastWholeSeconds = seconds;
}

void TimeCountDown::OnFrame()
{
    // Finishes one frame after time fell below 0, so the last update is still shown. If the
    // callback started a new run, the frame goes on with it.
    if (!isRunning || (time < 0 && !Finish()))
        return;
    const double now = Time::RealNow();
    if (now < lastUpdateTime + updateInterval)
        return;
    // Subtracts the time that really passed, so late frames don't add up to a delay.
    time -= float(now - lastUpdateTime);
    // Rounds up: 3 seconds less 1.02 leave 1.98, which is reported as 2. A slight overshoot such
    // as -0.05 gives 0.
    const int wholeSeconds = ToInt(std::ceil(time));
    if (wholeSeconds < lastWholeSeconds) {
        lastWholeSeconds = wholeSeconds;
        if (onSecondChanged)
            onSecondChanged(wholeSeconds);
    }
    UpdateText();
    lastUpdateTime = now;
}

/// Calls onFinish. Returns true if that has started another run.
bool TimeCountDown::Finish()
{
    isRunning = false;
    if (std::function<void(bool)> finished = onFinish) // copied, because a new run replaces it
        finished(true);
    return isRunning;
}

void TimeCountDown::UpdateText()
{
    if (!isTextUpdateEnabled || !text)
        return;
    const int left = ToInt(std::ceil(time));
    const std::string number = isTimeFormat ? TextUtil::FormatSecondsWithUnits(left) : std::to_string(left);
    text->SetText(translatedPrefix + number + translatedEnd);
}

} // namespace rvx
