/// Shows the remaining seconds on a label, and calls back when they are over. Uses real time, so a pause doesn't stop
/// it.
///
///     countDown->StartRun(3, [this](bool) { GiveUp(); });
#pragma once

#include "engine/object/Component.h"
#include "engine/ui/Label.h"

#include <functional>
#include <string>

namespace rvx {

class TimeCountDown : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Label> text; ///< null: the label on the same object
    bool isTimeFormat = false;       ///< "1m 15sec" instead of 75
    std::string prefixTxt, endTxt;   ///< texts before and after the number, in English
    float time = 0;                  ///< remaining seconds; above 0 in a scene, it starts by itself
    float updateInterval = 1;        ///< seconds between two updates

    /// Starts counting down. The callbacks may only use objects that live as long as this one. `onFinish` gets true,
    /// `onSecondChanged` the remaining seconds whenever they change.
    void StartRun(int seconds, std::function<void(bool)> onFinish = {}, std::function<void(int)> onSecondChanged = {});
    void Stop() { isRunning = false; }
    int GetTime() const { return int(time); }
    void setText(std::string_view value) { text->SetText(value); }
    void setUpdateTextFlag(bool updates) { isTextUpdateEnabled = updates; }
    void UpdateText();

    void OnStarted() override;
    void OnFrame() override;

private:
    bool Finish();

    std::string translatedPrefix, translatedEnd;
    bool isRunning = false, isTextUpdateEnabled = false;
    int lastWholeSeconds = 0;
    double lastUpdateTime = 0; ///< real time
    std::function<void(bool)> onFinish;
    std::function<void(int)> onSecondChanged;
};

} // namespace rvx
