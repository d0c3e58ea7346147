/// Measures the audio delay with a click every two seconds, and a note that falls onto a line. The player taps when the
/// click is heard, sees where the note was at that moment, and moves the line there in steps.
#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/ui/Label.h"
#include "game/menus/settings/CalibrationScreen.h"

namespace rvx {

class SettingAdjustLatencyAudioController : public CalibrationScreen {
public:
    using ObjectRef = engine::Ref<engine::Object>;

    void Describe(engine::Describer&);

    engine::AudioClipRef clip; ///< the click
    engine::Ref<engine::AudioSource> audioSource;
    // These have the same parent. Note and click should meet at height 0.
    ObjectRef lineTransform;      ///< shows the chosen delay
    ObjectRef lineTouchTransform; ///< shows the last tap
    ObjectRef noteTransform;
    ObjectRef defaultNoteTransform; ///< where the note starts
    engine::Ref<engine::Label> offsetTimeTouchText, offsetTimeText;
    ObjectRef startButton;

    enum class LatencyTestState { PREPARING, PLAYING };
    LatencyTestState state = LatencyTestState::PREPARING;
    float currentOffsetTime = 0; ///< milliseconds; only stored by OnClickButtonDone

    void OnClickButtonStart();
    void OnClickButtonTouchNote();
    void OnClickButtonDone();
    void OnClickButtonResetOffsetTime();
    void InCreaseOffsetTime() { Step(1); }
    void DecreaseOffsetTime() { Step(-1); }

    void OnFrame() override;

private:
    void Begin() override;
    void InitView();
    void Step(int by);
    void ShowOffset();
    void PlaceNote();

    bool isSoundPlayed = false;
    float cycleTime = 0; ///< seconds
    float soundDueTime = 0;
    float soundLateness = 0; ///< seconds by which the click of this cycle began too late
};

} // namespace rvx
