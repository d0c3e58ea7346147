#include "game/modes/loops/LoopGameTopBarMenuUI.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "game/core/SetShown.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/GameConfig.h"
#include "game/levels/ComingPlay.h"
#include "game/modes/loops/LoopGameActionTrackingController.h"
#include "game/modes/loops/MusicLoopGameController.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/dialogs/ToastManager.h"

#include <fmt/format.h>

namespace rvx {

using namespace engine;

DESCRIBE(LoopGameTopBarMenuUI)
{
    FIELDS(buttonRecord, buttonStopRecord, buttonPreviewRecord, buttonStopPreviewRecord, buttonSaveRecord)
    FIELDS(buttonDeleteRecord, buttonShareRecord, timeRecordTxt, recordBarMenu, topBar, topBarMenu, listIconAds)
    FIELDS(timeBar, buttonRotateScreen)
    CALLABLE(OnStartRecord, OnStopRecord, OnPreviewRecord, OnStopPreviewRecord, OnSaveRecord, OnShareRecord)
    CALLABLE(OnDeleteRecord, ShowTopBarMenu, HideTopBarMenu, OnClickButtonBack, OnClickButtonRestart)
    CALLABLE(OnClickButtonRotateScreen)
}

static MusicLoopGameController& Game() { return *MusicLoopGameController::instance; }
static LoopGameActionTrackingController& Tracker() { return LoopGameActionTrackingController::Instance(); }

struct LoopGameTopBarMenuUI::Controls {
    bool record, stop, preview, stopPreview, save, remove, share, time;
};

void LoopGameTopBarMenuUI::Show(const Controls& shown)
{
    SetShown(buttonRecord, shown.record);
    SetShown(buttonStopRecord, shown.stop);
    SetShown(buttonPreviewRecord, shown.preview);
    SetShown(buttonStopPreviewRecord, shown.stopPreview);
    SetShown(buttonSaveRecord, shown.save);
    SetShown(buttonDeleteRecord, shown.remove);
    SetShown(buttonShareRecord, shown.share);
    timeRecordTxt->GetObject().SetActive(shown.time);
}

void LoopGameTopBarMenuUI::OnStarted()
{
    if (!Tracker().IsRecordActionTrackingEnable())
        return;
    if (Tracker().HasRecordedData(ComingPlay::ins->previewRecordedData)) {
        SetShown(recordBarMenu, true);
        SetShown(buttonStopPreviewRecord, true);
        timeRecordTxt->GetObject().SetActive(true);
    } else {
        SetShown(buttonRecord, true);
    }
}

// Recording

void LoopGameTopBarMenuUI::ShowRecording()
{
    if (Tracker().isTracking)
        Show({.stop = true, .time = true});
    else if (!Tracker().recordedActions.empty() && !Tracker().isPreviewingRecorded)
        ShowFinishedRecording();
    else
        return;
    UpdateRecorderVisibility();
}

/// Shows the buttons for a finished recording.
void LoopGameTopBarMenuUI::ShowFinishedRecording()
{
    if (Tracker().isSaved)
        Show({.record = true, .preview = true, .share = true});
    else
        Show({.preview = true, .save = true, .remove = true, .share = true});
}

/// Shows or hides the recorder. While the menu is closed, the recorder is only visible during a recording or replay,
/// and if there is a recording that isn't saved.
void LoopGameTopBarMenuUI::UpdateRecorderVisibility()
{
    const bool wouldBeLost = !Tracker().isSaved && !Tracker().recordedActions.empty();
    SetShown(recordBarMenu,
             topBarMenu->IsActive() || Tracker().isPreviewingRecorded || Tracker().isTracking || wouldBeLost);
}

void LoopGameTopBarMenuUI::OnStartRecord()
{
    Tracker().StartTracking();
    ShowRecording();
    Game().ResumeGame();
    SetShown(listIconAds, false);
}

void LoopGameTopBarMenuUI::OnStopRecord()
{
    if (!Tracker().CanStopTracking())
        return ToastManager::Instance().showToast(
            Format(Translated("A recording takes at least {0} seconds"), GameConfig::MIN_TIME_RECORD));
    Tracker().StopTracking();
    ShowRecording();
}

void LoopGameTopBarMenuUI::OnPreviewRecord()
{
    Show({.stopPreview = true, .time = true});
    SetShown(listIconAds, false);
    Tracker().StartReplaying();
}

void LoopGameTopBarMenuUI::OnStopPreviewRecord()
{
    ShowFinishedRecording();
    Tracker().StopReplaying();
    Game().ResumeGame();
}

void LoopGameTopBarMenuUI::OnSaveRecord()
{
    if (!Game().currentSong || !Tracker().SaveRecordedAction(Game().currentSong->id))
        return ToastManager::Instance().showToast(Translated("The recording could not be saved"));
    Show({.record = true, .share = true});
    UpdateRecorderVisibility();
    ToastManager::Instance().showToast(Translated("Save record success"));
}

void LoopGameTopBarMenuUI::OnShareRecord()
{
    if (Game().currentSong)
        Tracker().ShareRecordedAction(Game().currentSong->id);
}

void LoopGameTopBarMenuUI::OnDeleteRecord()
{
    CommonPopup::ins()->Ask("", Translated("Throw this recording away?"), this, [this] {
        Tracker().ThrowAway();
        Show({.record = true});
        UpdateRecorderVisibility();
    });
}

/// Returns a text like "01:15/05:00".
static std::string TimeText(float now, float end)
{
    auto clock = [](float time) {
        const int seconds = ToInt(time);
        return fmt::format("{:02}:{:02}", seconds / 60, seconds % 60);
    };
    return clock(now) + "/" + clock(end);
}

void LoopGameTopBarMenuUI::OnFrame()
{
    const float longest = float(GameConfig::MAX_TIME_RECORD);
    if (Tracker().isTracking) {
        timeRecordTxt->SetText(TimeText(Tracker().currentTime, longest));
        if (Tracker().currentTime >= longest)
            OnStopRecord();
    } else if (Tracker().isReplaying) {
        timeRecordTxt->SetText(TimeText(Tracker().currentTime, Tracker().maxTime));
    }
}

// The menu

void LoopGameTopBarMenuUI::ShowTopBarMenu()
{
    SetShown(topBar, false);
    SetShown(topBarMenu, true);
    SetShown(listIconAds, true);
    SetShown(recordBarMenu, true);
    Game().PauseGame();
}

void LoopGameTopBarMenuUI::HideTopBarMenu()
{
    SetShown(topBar, true);
    SetShown(topBarMenu, false);
    SetShown(listIconAds, false);
    UpdateRecorderVisibility();
    Game().ResumeGame();
}

void LoopGameTopBarMenuUI::OnClickButtonBack() { Game().OnClickButtonBack(); }

void LoopGameTopBarMenuUI::OnClickButtonRestart()
{
    if (Game().GetLineUp().empty())
        return Game().OnClickButtonRestart();
    CommonPopup::ins()->Ask("", Translated("Send all singers away?"), this, [] { Game().OnClickButtonRestart(); });
}

void LoopGameTopBarMenuUI::OnClickButtonRotateScreen() { Game().OnClickButtonRotateScreen(); }

} // namespace rvx
