/*
 * Opens and closes the panel of options, fills its rows with the stored values and passes changes
 * on when it is closed. OnStarted does the full setup once, while OnEnabled refreshes at every
 * opening what may have changed elsewhere, and remembers the delays and the language. OnDisabled
 * compares the current values with these to decide whether texts must be translated again and a
 * delay reported, and then saves the settings. A play that is in progress takes over its options
 * at the same point.
 */
#include "game/menus/settings/SettingScreen.h"

#include "engine/app/Analytics.h"
#include "engine/app/Device.h"
#include "engine/audio/SceneSound.h"
#include "engine/base/Numbers.h"
#include "engine/base/Settings.h"
#include "engine/input/Haptics.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "game/core/AppUtils.h"
#include "game/core/TextUtil.h"
#include "game/core/language/TextTranslatorUI.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/play/GameStatic.h"
#include "game/play/camera/CameraWork.h"
#include "game/play/field/FieldLayout.h"
#include "game/play/field/Movement.h"
#include "game/play/hud/GameUI.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(SettingScreen)
{
    FIELDS(vibration, volumeIcons, buttonInternalSpeaker, buttonHeadphones, noOutput, txtDelayTime)
    FIELDS(txtTapAreaPositionSetting, txtBrindlePlayerSensitivity, txtCommonMapZoomSetting, txtCurrentMapZoomSetting)
    FIELDS(txtQualitySetting, txtFPSSetting, txtLanguageSetting, txtServerSetting, scrollRect, debugSection)
    FIELDS(debugSongDataUrl)
    RUNTIME(tapAreaPositionNames, fpsIndex)
    CALLABLE(Open, ShowInsteadOf, Close, OnSfxClick, OnBgMusicClick, OnVibrationClick, OnTapAreaTransparentClick)
    CALLABLE(OnMultiNoteHitEffectClick, OnNoteDirectionClick, OnNextServer, OnPreviousServer, OnNextLanguageIndex)
    CALLABLE(OnPreviousLanguageIndex, OnAddQuality, OnMinusQuality, OnAddTapAreaPosition, OnMinusTapAreaPosition)
    CALLABLE(OnIncreaseFPS, OnDecreaseFPS, OnIncreaseVolume, OnDecreaseVolume, OnAddDelayTime, OnMinusDelayTime)
    CALLABLE(OnAddBrindleePlayerSensitivity, OnMinusBrindlePlayerSensitivity, OnNextCommonMapZoom)
    CALLABLE(OnPreviousCommonMapZoom, OnNextCurrentMapZoom, OnPreviousCurrentMapZoom)
    CALLABLE(OnSelectInternalDeviceSpeakerSetting, OnSelectBluetoothDeviceSpeakerSetting)
    CALLABLE(OnShowCustomTapAreaPositionScreen, OnUpdateCustomTapAreaPosition, OClearCachedDataButtonClicked)
    CALLABLE(OnClearData, OnRestartApp, OnClickEnableDebugMode, OnSongDataUrlChanged)
}

// Null outside a play, so callers have to check the result.
Ref<GameController> SettingScreen::RunningPlay() { return GameStatic::ins ? GameStatic::ins->gameController : nullptr; }

// Opening

void SettingScreen::ShowInsteadOf(ObjectRef panel)
{
    panelBefore = panel;
    panel->SetActive(false);
    GetObject().SetActive(true);
}

void SettingScreen::Close()
{
    GetObject().SetActive(false);
    if (panelBefore)
        panelBefore->SetActive(true);
    // Forgets the panel, so that closing after a later call of Open doesn't bring it back.
    panelBefore.Reset();
}

void SettingScreen::OnEnabled()
{
    // The comparisons in OnDisabled need the values from before the player's changes, so they are
    // taken at each opening.
    deviceDelayAtOpen = S::GetTimeNoteDelay("");
    bluetoothDelayAtOpen = S::GetTimeNoteDelay("bluetooth");
    languageAtOpen = S::CurrentLanguage;
    txtLanguageSetting->SetText(S::CurrentLanguageName()); // the small list of flags changes it, too
    ChooseOutput();
    ShowZoom(); // a stage may have been loaded since the last visit
    vibration->SetActive(Haptics::CanBeFelt());
}

void SettingScreen::ChooseOutput()
{
    // Bluetooth is selected only if the configuration allows it and such a device is connected. As
    // this runs at each opening and at each change of the output, it replaces a choice that the
    // player made by hand.
    const bool isBluetooth = GameConfig::ADJUST_LATENCY_ENABLE >= 1 && AppUtils::HasBluetoothSound();
    SelectOutput(isBluetooth ? "bluetooth" : "");
    noOutput->SetActive(AppUtils::LacksSound());
}

void SettingScreen::OnStarted()
{
    // Must happen before InitSettingUI, which looks up the stored frame rate in this list. A
    // maximum of 120 gives 30, 60 and 120; a maximum of 60 adds nothing, which avoids a duplicate.
    if (const int most = S::maxFPS(); most > 60)
        fpsOptions.push_back(most);
    InitSettingUI();
    // A player who connects headphones now probably wants to set their delay.
    SceneSound::Get().onOutputChange.Add(this, [this](OutputChange) { ChooseOutput(); });
    debugSection->SetActive(PlayerDataPrefs::isDebugMode);
}

void SettingScreen::InitSettingUI()
{
    ShowSwitches();
    UpdateDelayTimeText();
    txtBrindlePlayerSensitivity->SetText(TextUtil::InLanguage(Text(S::PlayerSensitivity)));
    UpdateQualityText();
    const auto shown = std::ranges::find(fpsOptions, int(S::FPS));
    // With the options 30, 60 and 120, a stored rate of 120 has index 2, and a rate of 45 has -1.
    // The text below shows the stored rate in both cases.
    fpsIndex = shown == fpsOptions.end() ? -1 : int(shown - fpsOptions.begin());
    txtFPSSetting->SetText(std::to_string(S::FPS));
    ShowTapAreaPositions();
    OnUpdateLanguageText();
    OnUpdateServerText();
    OnUpdateVolumeUI(S::VolumeLevel);
    ShowZoom();
    debugSongDataUrl->SetText(S::SongDataUrl);
    scrollRect->SetVerticalPosition(1);
}

// Closing. A play takes over some options only now.

void SettingScreen::OnDisabled()
{
    // The play also needs its mapData; without it, nothing is applied here.
    if (const Ref<GameController> play = RunningPlay(); play && play->mapData) {
        play->LoadNoteTimeDelayConfig();
        if (!play->IsOver())
            play->gameUI->ApplySetting(); // after the song the display is hidden, because the stage may show an ending
        play->cameraWork.ApplySetting();
        play->fieldLayout.UpdateMapSize();
        // The boxes are moved only when the map is ready, whereas the camera and the layout are
        // updated in any case.
        if (play->IsMapReady())
            play->movement.UpdateBoxPosition(0);
    }
    // Searching the scene for translated texts is only needed if the language differs from the one
    // at opening. Switching to another language and back leaves them alone.
    if (S::CurrentLanguage != languageAtOpen)
        for (const Ref<TextTranslatorUI>& text : FindAll<TextTranslatorUI>(true))
            text->OnUpdateTextLanguage();
    ReportDelay();
    StoredSettings().Save();
}

/// Reports a changed delay. If many players with the same device model need the same delay, the next version can make
/// it the default.
void SettingScreen::ReportDelay() const
{
    // The model and the output become part of the event's name, and the delay its value in whole
    // milliseconds: 120.5 is reported as 120.
    auto report = [](const char* output, float delay) {
        Analytics::Design("AdjustLatency:" + Device::Model() + output, float(RoundHalfToEven(delay)));
    };
    const float device = S::GetTimeNoteDelay(""), bluetooth = S::GetTimeNoteDelay("bluetooth");
    // Sends at most one report for each visit. The device's own delay has priority, and the one
    // for Bluetooth is reported only if the other is unchanged.
    if (device != deviceDelayAtOpen)
        report(":device", device);
    else if (bluetooth != bluetoothDelayAtOpen)
        report(":bluetooth", bluetooth);
}

} // namespace rvx
