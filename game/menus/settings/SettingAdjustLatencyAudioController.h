/// A click every two seconds, and a note that falls onto a line. The player taps when the click is heard, sees where
/// the note was, and moves the delay there in steps.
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
    // All in one space, in which height 0 is where note and click should meet
    ObjectRef lineTransform;      ///< the delay
    ObjectRef lineTouchTransform; ///< the last tap
    ObjectRef noteTransform;
    ObjectRef defaultNoteTransform; ///< where the note starts
    engine::Ref<engine::Label> offsetTimeTouchText, offsetTimeText;
    ObjectRef startButton;

    enum class LatencyTestState { PREPARING, PLAYING };
    LatencyTestState state = LatencyTestState::PREPARING;
    float currentOffsetTime = 0; ///< milliseconds, stored by "done" only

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
    float soundLateness = 0; ///< the click of this cycle began so much after its time
};

} // namespace rvx
