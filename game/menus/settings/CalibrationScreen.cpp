/*
 * Prepares the surroundings for a delay measurement and restores them afterwards. Opening
 * remembers the audio output, calls Begin, and pauses the music; over a paused play it also hides
 * the stage and lets time run. Closing undoes this and refreshes the delay text in the settings.
 */
#include "game/menus/settings/CalibrationScreen.h"

#include "engine/input/Input.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "game/data/GameConfig.h"
#include "game/data/SettingController.h"
#include "game/menus/settings/SettingScreen.h"
#include "game/play/GameController.h"
#include "game/play/GameStatic.h"
#include "game/play/flow/Pausing.h"
#include "game/sound/AudioManager2.h"

#include <algorithm>

namespace rvx {

using namespace engine;

// Returns null if there is no play or if it isn't paused. From the menu, the stage and the time
// scale therefore stay untouched.
static Ref<GameController> PausedPlay()
{
    const Ref<GameController> play = GameStatic::ins ? GameStatic::ins->gameController : nullptr;
    return play && play->IsPaused() ? play : nullptr;
}

void CalibrationScreen::OnEnabled()
{
    output = SettingController::CurrentAudioOutputDeviceSelected;
    Begin();
    AudioManager2& audio = AudioManager2::Instance();
    wasBgmPlaying = audio.IsPlayingBGM();
    audio.PauseBGM();
    if (const Ref<GameController> play = PausedPlay()) {
        play->pausing.ShowStage(false);
        Time::SetScale(1); // the play itself stays paused
    }
}

void CalibrationScreen::OnFrame()
{
    const std::string& now = SettingController::CurrentAudioOutputDeviceSelected;
    // The exchange stores the new output and returns the old one, so a change restarts the
    // measurement once and not on every frame.
    if (std::exchange(output, now) != now)
        Begin();
}

void CalibrationScreen::OnDisabled()
{
    if (const Ref<SettingScreen> settings = FindFirst<SettingScreen>())
        settings->UpdateDelayTimeText();
    if (wasBgmPlaying)
        AudioManager2::Instance().PlayBGM();
    if (const Ref<GameController> play = PausedPlay()) {
        play->pausing.ShowStage(true);
        Time::SetScale(0); // if another scene follows, it sets the scale to 1 again
    }
}

float CalibrationScreen::KnownDelay()
{
    return GameConfig::DELAY_TIME_PLAY_MUSIC + GameConfig::DELAY_TIME_CUSTOM_DEFAULT;
}

// A press at 10.00 s that is handled at 10.02 s gives 0.02. The result is never negative, and the
// first touch that began in this frame decides.
float CalibrationScreen::AgeOfPress()
{
    for (const Touch& touch : Input::Get().Touches())
        if (touch.phase == TouchPhase::Began)
            return std::max(0.0f, float(Time::RealNow() - touch.time));
    return 0;
}

} // namespace rvx
