/// The panel on which players change their options, in menus and over a paused play. Changes are stored at once, and
/// most of them take effect at once. The layout is in `content/menu/Settings`.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "game/data/SettingController.h"

#include <string>
#include <vector>

namespace rvx {

class AdjustTapAreaPositionController;
class GameController;
class InScriptTextTranslatorUI;

class SettingScreen : public engine::Component {
public:
    using ObjectRef = engine::Ref<engine::Object>;
    using LabelRef = engine::Ref<engine::Label>;
    using S = SettingController;

    void Describe(engine::Describer&);

    // Sound and its delay
    ObjectRef vibration;                ///< the row of this option
    std::vector<ObjectRef> volumeIcons; ///< one for each level
    /// The selected one, whose delay is shown, is highlighted.
    engine::Ref<engine::Image> buttonInternalSpeaker, buttonHeadphones;
    LabelRef txtDelayTime;
    ObjectRef noOutput; ///< shown if there is no audio output

    // The play
    LabelRef txtTapAreaPositionSetting, txtBrindlePlayerSensitivity;
    /// The row of the second one is only shown during a play.
    LabelRef txtCommonMapZoomSetting, txtCurrentMapZoomSetting;

    // The program
    LabelRef txtQualitySetting, txtFPSSetting, txtLanguageSetting, txtServerSetting;
    engine::Ref<engine::ScrollView> scrollRect;

    // For testers
    ObjectRef debugSection;
    engine::Ref<engine::InputField> debugSongDataUrl;

    void Open() { GetObject().SetActive(true); }
    /// Hides another panel and opens this one. Close shows the other panel again.
    void ShowInsteadOf(ObjectRef panel);
    void Close();
    void InitSettingUI(); ///< shows the stored values

    // Clicks on switches that must take effect at once: SettingSwitches.cpp
    void OnSfxClick();
    void OnBgMusicClick();
    void OnVibrationClick();
    void OnTapAreaTransparentClick();
    void OnMultiNoteHitEffectClick();
    void OnNoteDirectionClick() { S::CurrentNoteDirection = S::CurrentNoteDirection == 1 ? 0 : 1; }

    // Options that are changed in steps: SettingSteps.cpp
    void OnNextLanguageIndex() { StepLanguage(1); }
    void OnPreviousLanguageIndex() { StepLanguage(-1); }
    void OnUpdateLanguageText();
    void OnAddQuality() { StepQuality(1); }
    void OnMinusQuality() { StepQuality(-1); }
    void OnIncreaseFPS() { StepFPS(1); }
    void OnDecreaseFPS() { StepFPS(-1); }
    void OnIncreaseVolume() { StepVolume(1); }
    void OnDecreaseVolume() { StepVolume(-1); }
    void OnUpdateVolumeUI(int level);
    void OnAddDelayTime() { StepDelay(1); }
    void OnMinusDelayTime() { StepDelay(-1); }
    void UpdateDelayTimeText();
    void OnSelectInternalDeviceSpeakerSetting() { SelectOutput(""); }
    void OnSelectBluetoothDeviceSpeakerSetting() { SelectOutput("bluetooth"); }
    void UpdateAudioOutputDeviceSelected();
    void OnAddBrindleePlayerSensitivity() { StepSensitivity(0.1f); }
    void OnMinusBrindlePlayerSensitivity() { StepSensitivity(-0.1f); }
    void OnNextCommonMapZoom() { StepCommonZoom(0.1f); }
    void OnPreviousCommonMapZoom() { StepCommonZoom(-0.1f); }
    void OnNextCurrentMapZoom() { StepSongZoom(0.1f); }
    void OnPreviousCurrentMapZoom() { StepSongZoom(-0.1f); }
    void OnNextServer();
    void OnPreviousServer() { OnNextServer(); }
    void OnUpdateServerText();

    // The height of the tap area: SettingTapArea.cpp
    /// The names of the positions, and the player's own height if there is one.
    std::vector<std::string> tapAreaPositionNames{"LOW", "MEDIUM", "HIGH"};
    void OnAddTapAreaPosition() { StepTapArea(1); }
    void OnMinusTapAreaPosition() { StepTapArea(-1); }
    void OnShowCustomTapAreaPositionScreen();
    void OnUpdateCustomTapAreaPosition(float screenY);

    // Deleting data, and functions for testers: SettingTools.cpp
    void OClearCachedDataButtonClicked();
    void OnClearData(); ///< asks first, then deletes all progress and options
    void OnRestartApp();
    void OnClickEnableDebugMode(); ///< enables the debug mode at the fifth click
    void OnSongDataUrlChanged();

    void OnEnabled() override;
    void OnStarted() override;
    void OnDisabled() override;

private:
    static engine::Ref<GameController> RunningPlay();

    void ShowSwitches();
    void ShowTapAreaPositions();
    void ChooseOutput();
    void SelectOutput(std::string output);
    void ReportDelay() const;

    void StepLanguage(int by);
    void StepQuality(int by);
    void UpdateQualityText();
    void StepFPS(int by);
    void StepVolume(int by);
    void StepDelay(int by);
    void StepSensitivity(float by);
    void StepCommonZoom(float by);
    void StepSongZoom(float by);
    void ShowZoom();
    void StepTapArea(int by);
    void UpdateTapAreaPositionText();
    void MoveTapArea();

    std::vector<int> fpsOptions{30, 60};
    int fpsIndex = -1; ///< -1 if the stored frame rate is none of these
    int languageAtOpen = 0;
    float deviceDelayAtOpen = 0, bluetoothDelayAtOpen = 0;
    engine::Ref<AdjustTapAreaPositionController> adjustTapAreaScreen;
    ObjectRef panelBefore;
    int debugTapCount = 0;
};

} // namespace rvx
