// What is on or off. The switches turn over by themselves; the option follows.
#include "engine/input/Haptics.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/menus/settings/SettingScreen.h"
#include "game/play/GameController.h"
#include "game/play/music/MusicController.h"
#include "game/sound/AudioManager2.h"

namespace rvx {

void SettingScreen::ShowSwitches()
{
    const std::pair<SwitchRef, bool> states[] = {
        {settingSFX, S::isSfxOn},
        {settingMusic, S::isBgMusicOn},
        {settingVibration, S::isVibration},
        {settingOpponentNote, S::isDisplayOpNote},
        {settingShowRating, S::IsShowRating},
        {settingShowCombo, S::IsShowCombo},
        {settingShowNoteSplash, S::IsShowNoteSplash},
        {settingShowFlashLight, S::isFlashLightEnable},
        {settingShowCameraEffect, S::IsCameraEffectEnable},
        {settingShowFPS, S::IsShowFPS},
        {settingShowSongLength, S::IsShowSongLength},
        {settingShowHUD, S::IsShowHUD},
        {settingGunSFX, S::IsGunSFXOn},
        {settingCombineNote, S::IsCombineNote},
        {settingTapAreaTransparent, S::TapAreaTransparentEnabled},
        {settingMultiNoteHitEffect, S::MultiNoteHitEffectEnable},
        {settingTouchEffectRepeating, S::IsTouchEffectRepeatingEnable},
        {settingEnableRemoteConfig, PlayerDataPrefs::IsRemoteConfigEnabled()},
        {settingEnableRemoteConfig_ENABLE_TO_LOAD_SONG_DATA, PlayerDataPrefs::IsRemoteConfigSongDataEnabled()},
        {settingEnableRemoteConfig_CHARACTER_CLOUD_URL, PlayerDataPrefs::IsRemoteConfigCharacterCloudUrlEnabled()},
    };
    for (const auto& [box, isOn] : states)
        box->Init(isOn);
}

void SettingScreen::OnSfxClick()
{
    Flip(S::isSfxOn);
    AudioManager2::Instance().EffectOn(S::isSfxOn);
}

void SettingScreen::OnBgMusicClick()
{
    Flip(S::isBgMusicOn);
    AudioManager2::Instance().MusicOn(S::isBgMusicOn);
}

void SettingScreen::OnVibrationClick()
{
    Flip(S::isVibration);
    engine::Haptics::isOn = S::isVibration;
}

void SettingScreen::OnTapAreaTransparentClick()
{
    Flip(S::TapAreaTransparentEnabled);
    if (engine::Ref<GameController> play = RunningPlay())
        play->SetTapAreaTransparent();
}

void SettingScreen::OnMultiNoteHitEffectClick()
{
    Flip(S::MultiNoteHitEffectEnable);
    if (engine::Ref<GameController> play = RunningPlay(); play && play->musicController->levelData)
        play->musicController->levelData->SetupNoteMainOrSub();
}

} // namespace rvx
