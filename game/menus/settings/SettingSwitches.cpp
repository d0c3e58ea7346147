// Applies options at once after their switches have changed them.
#include "engine/input/Haptics.h"
#include "game/menus/settings/OptionSwitch.h"
#include "game/menus/settings/SettingScreen.h"
#include "game/play/GameController.h"
#include "game/play/music/MusicController.h"
#include "game/sound/AudioManager2.h"

namespace rvx {

void SettingScreen::ShowSwitches()
{
    for (const engine::Ref<OptionSwitch>& box : GetObject().AllInChildren<OptionSwitch>(true))
        box->ShowOption();
}

// These three handlers read the option instead of receiving the new value, so the switch must have
// stored it before they run.
void SettingScreen::OnSfxClick() { AudioManager2::Instance().EffectOn(S::isSfxOn); }
void SettingScreen::OnBgMusicClick() { AudioManager2::Instance().MusicOn(S::isBgMusicOn); }
void SettingScreen::OnVibrationClick() { engine::Haptics::isOn = S::isVibration; }

void SettingScreen::OnTapAreaTransparentClick()
{
    // Without a running play, there is nothing to update at once.
    if (engine::Ref<GameController> play = RunningPlay())
        play->SetTapAreaTransparent();
}

void SettingScreen::OnMultiNoteHitEffectClick()
{
    // levelData is checked separately, because a running play need not have it yet. The
    // musicController of a play is taken as present.
    if (engine::Ref<GameController> play = RunningPlay(); play && play->musicController->levelData)
        play->musicController->levelData->SetupNoteMainOrSub();
}

} // namespace rvx
