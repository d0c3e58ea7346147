/*
 * Repeats a two-second cycle in which a note falls at constant speed and a click is started early
 * by the known delay of the output. OnFrame advances the time and the note together, so the height
 * of the note can be converted back into milliseconds when the player taps. A tap only shows its
 * result; the step buttons change currentOffsetTime and the line that represents it. InitView must
 * run before the cycle starts, because it calculates when the click is due.
 */
#include "game/menus/settings/SettingAdjustLatencyAudioController.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "game/data/GameConfig.h"
#include "game/data/SettingController.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE_ENUM(SettingAdjustLatencyAudioController::LatencyTestState, PREPARING, PLAYING)

DESCRIBE(SettingAdjustLatencyAudioController)
{
    FIELDS(clip, audioSource, lineTransform, lineTouchTransform, noteTransform, defaultNoteTransform)
    FIELDS(offsetTimeTouchText, offsetTimeText, startButton)
    RUNTIME(state, currentOffsetTime, cycleTime)
    CALLABLE(OnClickButtonStart, OnClickButtonTouchNote, OnClickButtonDone, OnClickButtonResetOffsetTime)
    CALLABLE(InCreaseOffsetTime, DecreaseOffsetTime)
}

constexpr float Speed = 350; ///< units per second
constexpr float CycleSeconds = 2;

// At 350 units per second, 100 ms are 35 units.
static float HeightOf(float milliseconds) { return milliseconds * Speed / 1000; }

static void SetHeight(const Ref<Object>& element, float height) { element->transform.SetLocalPosition({0, height, 0}); }

void SettingAdjustLatencyAudioController::Begin()
{
    InitView();
    cycleTime = 0; // note and click begin together
    isSoundPlayed = false;
    OnClickButtonStart();
}

void SettingAdjustLatencyAudioController::InitView()
{
    state = LatencyTestState::PREPARING;
    PlaceNote();
    // The time the note needs to reach height 0, less the delay that is already known. From a
    // height of 350 the note arrives after 1 s; with a known delay of 0.2 s the click starts at
    // 0.8 s.
    soundDueTime = defaultNoteTransform->transform.LocalPosition().y / Speed - KnownDelay();
    constexpr float OutOfSight = 9999;
    SetHeight(lineTouchTransform, OutOfSight);
    offsetTimeTouchText->SetText("");
    const float most = float(GameConfig::MAX_LATENCY_AUDIO_TIME);
    currentOffsetTime = std::clamp(
        SettingController::GetTimeNoteDelay(SettingController::CurrentAudioOutputDeviceSelected), -most, most);
    ShowOffset();
}

void SettingAdjustLatencyAudioController::PlaceNote()
{
    noteTransform->transform.SetLocalPosition(defaultNoteTransform->transform.LocalPosition());
}

void SettingAdjustLatencyAudioController::ShowOffset()
{
    offsetTimeText->SetText(Text(currentOffsetTime) + "ms");
    // Negative, because a click that is heard late finds the note already below height 0: a delay
    // of 100 ms puts the line at -35.
    SetHeight(lineTransform, -HeightOf(currentOffsetTime));
}

void SettingAdjustLatencyAudioController::OnClickButtonStart()
{
    startButton->SetActive(false);
    state = LatencyTestState::PLAYING;
}

void SettingAdjustLatencyAudioController::OnFrame()
{
    CalibrationScreen::OnFrame();
    if (state != LatencyTestState::PLAYING)
        return;
    cycleTime += Time::Delta();
    if (cycleTime >= CycleSeconds) {
        isSoundPlayed = false;
        // The excess over two seconds is dropped and the note returns to its exact start, so that
        // time and height still describe the same moment. Keeping the excess in only one of them
        // would falsify the measurement.
        cycleTime = 0;
        PlaceNote();
    } else {
        const Vec3 place = noteTransform->transform.LocalPosition();
        noteTransform->transform.SetLocalPosition({place.x, place.y - Speed * Time::Delta(), place.z});
    }
    if (isSoundPlayed || cycleTime <= soundDueTime)
        return;
    isSoundPlayed = true;
    // The click can only start at a frame, so it usually begins a little after it is due. The tap
    // handler compensates for this difference.
    soundLateness = cycleTime - soundDueTime;
    audioSource->SetTime(0);
    audioSource->PlayOneShot(clip);
}

/// Shows where the note was at the moment of the tap, as if the click had begun exactly on time.
void SettingAdjustLatencyAudioController::OnClickButtonTouchNote()
{
    if (state != LatencyTestState::PLAYING)
        return;
    // Moves the note back up by the distance it fell since the finger came down, and by the
    // lateness of the click. With 10 ms and 6 ms that is 350 * 0.016 = 5.6 units.
    const float height = noteTransform->transform.LocalPosition().y + Speed * (AgeOfPress() + soundLateness);
    const double step = GameConfig::ADJUST_LATENCY_TIME_STEP;
    // Rounds to whole steps, so that the player can reach the shown value with the buttons. With a
    // step of 10, a height of -37 is -105.7 ms and becomes -110; the text shows the delay with the
    // opposite sign, 110ms.
    const double early = step * RoundHalfToEven(height * 1000 / Speed / step);
    SetHeight(lineTouchTransform, float(RoundHalfToEven(HeightOf(float(early)))));
    offsetTimeTouchText->SetText(std::to_string(ToInt(-early)) + "ms");
}

void SettingAdjustLatencyAudioController::Step(int by)
{
    const float most = float(GameConfig::MAX_LATENCY_AUDIO_TIME);
    currentOffsetTime =
        std::clamp(currentOffsetTime + float(by) * float(GameConfig::ADJUST_LATENCY_TIME_STEP), -most, most);
    ShowOffset();
}

void SettingAdjustLatencyAudioController::OnClickButtonResetOffsetTime()
{
    currentOffsetTime = SettingController::CurrentAudioOutputDeviceSelected.empty()
                            ? GameConfig::DEFAULT_LATENCY_TIME
                            : GameConfig::DEFAULT_LATENCY_BLUETOOTH_TIME;
    ShowOffset();
}

void SettingAdjustLatencyAudioController::OnClickButtonDone()
{
    SettingController::SetTimeNoteDelay(currentOffsetTime, SettingController::CurrentAudioOutputDeviceSelected);
    GetObject().SetActive(false);
}

} // namespace rvx
