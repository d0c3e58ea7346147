/// The panel on which players set their options, in menus and over a paused play. What a switch or a step changes is
/// stored at once, and whoever is running follows. `content/menu/Settings` places it all.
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

    // Sound, and how late it is heard
    ObjectRef vibration;                                                ///< its row
    std::vector<ObjectRef> volumeIcons;                                 ///< one for each level
    engine::Ref<engine::Image> buttonInternalSpeaker, buttonHeadphones; ///< whose delay is shown
    LabelRef txtDelayTime;
    ObjectRef noOutput; ///< says so

    // The play
    LabelRef txtTapAreaPositionSetting, txtBrindlePlayerSensitivity;
    LabelRef txtCommonMapZoomSetting, txtCurrentMapZoomSetting; ///< the second one's row is there during a play only

    // The program
    LabelRef txtQualitySetting, txtFPSSetting, txtLanguageSetting, txtServerSetting;
    engine::Ref<engine::ScrollView> scrollRect;

    // For testers
    ObjectRef debugSection;
    engine::Ref<engine::InputField> debugSongDataUrl;

    void Open() { GetObject().SetActive(true); }
    /// Takes the place of another panel, which comes back when this one is closed.
    void ShowInsteadOf(ObjectRef panel);
    void Close();
    void InitSettingUI(); ///< shows what is stored

    // What has to follow a switch at once: SettingSwitches.cpp
    void OnSfxClick();
    void OnBgMusicClick();
    void OnVibrationClick();
    void OnTapAreaTransparentClick();
    void OnMultiNoteHitEffectClick();
    void OnNoteDirectionClick() { S::CurrentNoteDirection = S::CurrentNoteDirection == 1 ? 0 : 1; }

    // Steps: SettingSteps.cpp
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
    std::vector<std::string> tapAreaPositionNames{"LOW", "MEDIUM", "HIGH"}; ///< and the player's own, if there is one
    void OnAddTapAreaPosition() { StepTapArea(1); }
    void OnMinusTapAreaPosition() { StepTapArea(-1); }
    void OnShowCustomTapAreaPositionScreen();
    void OnUpdateCustomTapAreaPosition(float screenY);

    // Cleaning, and what testers need: SettingTools.cpp
    void OClearCachedDataButtonClicked();
    void OnClearData(); ///< asks first: all progress goes
    void OnRestartApp();
    void OnClickEnableDebugMode(); ///< from the fifth tap on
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
    int fpsIndex = -1; ///< none of them
    int languageAtOpen = 0;
    float deviceDelayAtOpen = 0, bluetoothDelayAtOpen = 0;
    engine::Ref<AdjustTapAreaPositionController> adjustTapAreaScreen;
    ObjectRef panelBefore;
    int debugTapCount = 0;
};

} // namespace rvx
