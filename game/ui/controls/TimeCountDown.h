/// Counts seconds down on a label and tells when they are over. In real time: a pause doesn't stop it.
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

    engine::Ref<engine::Label> text; ///< none: the one on the same object
    bool isTimeFormat = false;       ///< "1m 15sec" in place of 75
    std::string prefixTxt, endTxt;   ///< around the number, in English
    float time = 0;                  ///< seconds that are left; above 0 in a scene it starts by itself
    float updateInterval = 1;        ///< seconds

    /// Callbacks belong to whoever lives as long as this one. `onFinish` gets true, `onSecondChanged` each new second.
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
