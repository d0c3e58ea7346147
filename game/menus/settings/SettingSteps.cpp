// Options that are changed in steps.
#include "engine/base/Numbers.h"
#include "engine/view/Quality.h"
#include "game/core/TextUtil.h"
#include "game/core/language/ShowTranslated.h"
#include "game/core/language/TextTranslatorUI.h"
#include "game/data/GameConfig.h"
#include "game/menus/settings/SettingScreen.h"
#include "game/play/GameController.h"
#include "game/stage/MapData.h"
#include "game/ui/Palette.h"

#include <algorithm>

namespace rvx {

using namespace engine;

/// Returns the next value, and continues at the other end of the range. The stored value may be outside the range.
static int Around(int value, int by, int count) { return ((value % count + by) % count + count) % count; }

void SettingScreen::StepLanguage(int by)
{
    // With 5 languages, index 4 and a step of 1 give 0, and index 0 and a step of -1 give 4. The
    // list of codes must have an entry, because its size is the divisor in Around.
    S::CurrentLanguage = Around(S::CurrentLanguage, by, int(GameConfig::LANGUAGES_CODE.size()));
    OnUpdateLanguageText();
}

void SettingScreen::OnUpdateLanguageText()
{
    // The language's own name is set directly. The loop then has the translated texts below this
    // object update themselves, so the open panel changes its language without being built again.
    txtLanguageSetting->SetText(S::CurrentLanguageName());
    for (const Ref<TextTranslatorUI>& text : GetObject().AllInChildren<TextTranslatorUI>(true))
        text->OnUpdateTextLanguage();
}

void SettingScreen::StepQuality(int by)
{
    S::Quality = Around(S::Quality, by, int(EnumOf<QualityLevel>().entries.size()));
    UpdateQualityText();
}

void SettingScreen::UpdateQualityText()
{
    // The setting is applied first, because the label takes its name from Quality::level and not
    // from the stored S::Quality.
    S::ApplyQuality();
    ShowTranslated(txtQualitySetting, EnumOf<QualityLevel>().Text(int(Quality::level)));
}

void SettingScreen::StepTapArea(int by)
{
    // The list has three entries, or four when the player has set an own height, so the range of
    // the steps follows it. From index 2, a step of 1 leads to 0 without an own height and to 3
    // with one.
    S::TapAreaPositionSetting = Around(S::TapAreaPositionSetting, by, int(tapAreaPositionNames.size()));
    UpdateTapAreaPositionText();
}

void SettingScreen::StepFPS(int by)
{
    const int count = int(fpsOptions.size());
    fpsIndex += by;
    // A step past either end lands on the opposite end: with 3 options, 2 + 1 = 3 becomes 0, and 0
    // - 1 = -1 becomes 2. The setting stores the rate itself and not the index. It must be stored
    // before S::SetFPS, which gets no argument.
    fpsIndex = fpsIndex >= count ? 0 : fpsIndex < 0 ? count - 1 : fpsIndex;
    S::FPS = fpsOptions[size_t(fpsIndex)];
    txtFPSSetting->SetText(std::to_string(S::FPS));
    S::SetFPS();
}

// Sound

void SettingScreen::StepVolume(int by)
{
    // Unlike the options above, the volume stops at its ends. The inner clamp first brings a
    // stored value into the range, so that a step has an effect: a stored 15 with a step of -1
    // gives 9, while 15 - 1 clamped only once would give 10.
    S::VolumeLevel = std::clamp(std::clamp<int>(S::VolumeLevel, 0, 10) + by, 0, 10);
    OnUpdateVolumeUI(S::VolumeLevel);
    S::CurrentVolume = float(S::VolumeLevel) / 10;
    S::ApplyVolume();
}

void SettingScreen::OnUpdateVolumeUI(int level)
{
    // Level 3 lights the icons 0, 1 and 2. Level 0 lights none.
    for (size_t i = 0; i < volumeIcons.size(); ++i)
        volumeIcons[i]->SetActive(int(i) < level);
}

void SettingScreen::StepDelay(int by)
{
    // The delay is kept separately for each audio output, so it is read and written under the name
    // of the selected one. It may be negative, down to the same limit as upwards.
    const std::string& output = S::CurrentAudioOutputDeviceSelected;
    const float most = float(GameConfig::MAX_LATENCY_AUDIO_TIME);
    const float delay = S::GetTimeNoteDelay(output) + float(by * GameConfig::ADJUST_LATENCY_TIME_STEP);
    S::SetTimeNoteDelay(std::clamp(delay, -most, most), output);
    UpdateDelayTimeText();
}

void SettingScreen::UpdateDelayTimeText()
{
    txtDelayTime->SetText(Text(S::GetTimeNoteDelay(S::CurrentAudioOutputDeviceSelected)) + "ms");
}

void SettingScreen::SelectOutput(std::string output)
{
    // The name is stored first, because both updates read it from the settings. The delay text has
    // to follow, since another output has its own delay.
    S::CurrentAudioOutputDeviceSelected = std::move(output);
    UpdateAudioOutputDeviceSelected();
    UpdateDelayTimeText();
}

void SettingScreen::UpdateAudioOutputDeviceSelected()
{
    const std::string& output = S::CurrentAudioOutputDeviceSelected;
    // An empty name stands for the internal speaker. With a name other than "bluetooth", neither
    // button is highlighted.
    buttonInternalSpeaker->SetColor(output.empty() ? Palette::Mint : Color{});
    buttonHeadphones->SetColor(output == "bluetooth" ? Palette::Mint : Color{});
}

// Other options

void SettingScreen::StepSensitivity(float by)
{
    const float wanted = std::clamp(S::PlayerSensitivity + by, 0.5f, 10.0f);
    // Rounds to one decimal, so that float errors don't add up over many steps: 1.2000001 becomes
    // 12 tenths and is stored as 1.2.
    S::PlayerSensitivity = float(RoundHalfToEven(wanted * 10) / 10);
    txtBrindlePlayerSensitivity->SetText(TextUtil::InLanguage(Text(S::PlayerSensitivity)));
}

void SettingScreen::StepCommonZoom(float by)
{
    // There is a lower limit of 0 but no upper one. The sum is stored unrounded; only the label is
    // cut to one decimal.
    S::CommonMapZoom = std::max(0.0f, S::CommonMapZoom + by);
    ShowZoom();
}

/// Shows the sizes of the stage. A song without a size of its own has the common one. The song's size is only offered
/// while its stage is visible, so not between the songs of the kitchen.
void SettingScreen::ShowZoom()
{
    txtCommonMapZoomSetting->SetText(TextUtil::InLanguage(Format("{0:0.0}", float(S::CommonMapZoom))));
    const Ref<GameController> play = RunningPlay();
    if (play)
        txtCurrentMapZoomSetting->SetText(TextUtil::InLanguage(Format("{0:0.0}", S::GetMapZoomSetting(play->songID))));
    const bool hasStage = play && play->mapData && play->mapData->IsRunning();
    txtCurrentMapZoomSetting->GetObject().Parent()->SetActive(hasStage);
}

void SettingScreen::StepSongZoom(float by)
{
    // The size is stored under the id of the song being played, so without a play there is nothing
    // to change.
    const Ref<GameController> play = RunningPlay();
    if (!play)
        return;
    S::SetMapZoomSetting(play->songID, std::max(0.0f, S::GetMapZoomSetting(play->songID) + by));
    ShowZoom();
}

void SettingScreen::OnNextServer()
{
    S::IsUseMainServer = !S::IsUseMainServer;
    OnUpdateServerText();
}

void SettingScreen::OnUpdateServerText() { txtServerSetting->SetText(S::IsUseMainServer ? "S1" : "S2"); }

} // namespace rvx
