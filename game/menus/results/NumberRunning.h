/// Lets a label count to a number.
///
///     percent->startRun(0, 93, percent->timeRun, [this] { ShowRating(); });
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/ui/Label.h"

#include <functional>
#include <string>

namespace rvx {

class NumberRunning : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Label> text; ///< none: the one on the same object
    std::string prefix, suffix;
    float timeRun = 1;            ///< seconds, for those who start it
    bool isDotFormat = false;     ///< rounded and in groups, "1,234"; else cut to a whole number
    bool isSlowDownAtEnd = false; ///< changes its speed once, near the end
    float slowDownRange = 5;      ///< so near
    float slowDownOffset = 50;    ///< to so many counts in a second
    engine::AudioClipRef sound;   ///< a tick when the number has changed
    float soundTimeLength = 0.2f; ///< seconds between ticks at least

    /// A run that is under way is replaced, and its callback never called.
    void startRun(double from, double to, float seconds, std::function<void()> done = {});
    void setPrefix(std::string value) { prefix = std::move(value); }
    void setSuffic(std::string value) { suffix = std::move(value); }
    void setText(std::string value) { text->SetText(value); }
    bool IsRunning() const { return isRunning; }

    void OnStarted() override;
    void OnFrame() override;

private:
    bool Advance(); ///< true at the end
    void Tick();
    std::string FormatValue() const;

    double numFrom = 0; ///< the number that is shown
    double numTo = 0;
    double speed = 0; ///< counts in a second
    std::function<void()> onComplete;
    bool isRunning = false;
    float soundTimer = 0;
    int lastSoundValue = 0;
};

} // namespace rvx
