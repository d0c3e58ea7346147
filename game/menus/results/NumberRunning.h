/// Makes a label count from one number to another.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/ui/Label.h"

#include <functional>
#include <string>

namespace rvx {

class NumberRunning : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Label> text; ///< if null, the label on the same object is used
    std::string prefix, suffix;
    float timeRun = 1;            ///< seconds; a duration that callers can pass to startRun
    bool isDotFormat = false;     ///< true: rounded and with separators, "1,234"; false: cut to a whole number
    bool isSlowDownAtEnd = false; ///< changes the speed once, near the end
    float slowDownRange = 5;      ///< the distance from the end at which the speed changes
    float slowDownOffset = 50;    ///< the speed after that, in counts per second
    engine::AudioClipRef sound;   ///< played when the number has changed
    float soundTimeLength = 0.2f; ///< minimum seconds between two sounds

    /// Counts from `from` to `to`, then calls `done`. Replaces a run that is under way, without calling its `done`.
    void startRun(double from, double to, float seconds, std::function<void()> done = {});
    void setPrefix(std::string value) { prefix = std::move(value); }
    void setSuffic(std::string value) { suffix = std::move(value); }
    void setText(std::string value) { text->SetText(value); }
    bool IsRunning() const { return isRunning; }

    void OnStarted() override;
    void OnFrame() override;

private:
    bool Advance(); ///< returns true at the end
    void Tick();
    std::string FormatValue() const;

    double numFrom = 0; ///< the number that is shown
    double numTo = 0;
    double speed = 0; ///< counts per second
    std::function<void()> onComplete;
    bool isRunning = false;
    float soundTimer = 0;
    int lastSoundValue = 0;
};

} // namespace rvx
