/*
 * Lists the recordings of the song whose row opened the panel, and plays, shares or deletes them.
 * The ids in listRecorded are both the data of the list and the keys of the object store. Each row
 * keeps copies of its song id and recording id, and reaches the controller through the static
 * instance. To play, a row first leaves the loops in ComingPlay and then has the controller start
 * the song.
 */
#include "game/menus/recorded/ListRecordedController.h"

#include "engine/base/Numbers.h"
#include "game/core/SetShown.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/BinaryObjectStore.h"
#include "game/data/DebugLog.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ComingPlay.h"
#include "game/menus/freeplay/SongUI.h"
#include "game/modes/loops/LoopGameActionTrackingController.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/dialogs/ToastManager.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(RecordedItemUI)
{
    BASES(CellView)
    FIELDS(titleTxt)
    RUNTIME(songId, recordedId)
    CALLABLE(OnClickPlay, OnClickShare, OnClickDelete)
}

DESCRIBE(ListRecordedController)
{
    BASES(ListSource, IRecordedPlays)
    FIELDS(container, scroller, recordedItemPrefab, songNameTxt)
    RUNTIME(listRecorded, currentSongUI)
    CALLABLE(HideListRecorded)
}

void ListRecordedController::OnCreated() { current = instance = this; }

void ListRecordedController::ShowListRecorded(Ref<SongUI> row)
{
    currentSongUI = row;
    // Kept apart from the row, so that later steps still act on the song whose recordings are
    // listed.
    song = row->song;
    songNameTxt->SetText(song->songName);
    listRecorded = PlayerDataPrefs::GetRecordedList(song->id);
    container->SetActive(true);
    scroller->SetSource(this);
    scroller->Reload();
}

/// Closes the list. Also forgets a recording that was chosen but didn't start, because it would run in the next play of
/// the song.
void ListRecordedController::HideListRecorded()
{
    container->SetActive(false);
    ComingPlay::ins->previewRecordedData.reset();
}

void ListRecordedController::PlaySong()
{
    // Passes the remembered song, because the row may stand for a different one by now.
    if (currentSongUI)
        currentSongUI->PlaySong(song);
}

/// Returns the date of a recording. Its id is the time at which it was saved, in milliseconds since 1970.
static std::string TitleOf(const std::string& id)
{
    constexpr int64_t First = -62135596800000, Last = 253402300799999; // the years 1 to 9999
    // An id that isn't a number gives no value, and a number outside the range is refused before
    // the conversion. The id 86400000, one day in milliseconds, gives 2 January 1970.
    const std::optional<int64_t> time = ParseInt64(id);
    if (time && *time >= First && *time <= Last)
        return DateTime::FromUnixMilliseconds(*time).Write(DateForm::DayFirst);
    DebugLog::Log("Error parsing timestamp: {}, Error: {}", id, time ? "out of range" : "not a number");
    return "Invalid date";
}

Ref<CellView> ListRecordedController::GetCellView(List& list, int dataIndex, int)
{
    const std::string& id = listRecorded[size_t(dataIndex)];
    Ref<RecordedItemUI> row = list.Take(recordedItemPrefab).As<RecordedItemUI>();
    row->SetInfo(TitleOf(id), song->id, id);
    return row;
}

// The id is taken by value: a reference into listRecorded would no longer name this recording
// after the erase.
void ListRecordedController::DeleteRecorded(std::string id)
{
    if (auto found = std::ranges::find(listRecorded, id); found != listRecorded.end())
        listRecorded.erase(found);
    // The shortened list is saved before the data is deleted. If the deletion fails, that is only
    // logged, and the recording no longer appears in the list.
    PlayerDataPrefs::SetRecordedList(song->id, listRecorded);
    const bool isRecording = ParseInt64(id).has_value(); // a damaged list may name a file with other progress
    if (Outcome deleted = isRecording ? BinaryObjectStore::Instance().Delete(id) : Done{}; !deleted)
        LogError("The recording {} can't be deleted: {}", id, deleted.Message());
    scroller->Reload();
    if (!listRecorded.empty())
        return;
    // The last recording is gone, so the preview button disappears from each row that shows this
    // song, not just from the one that opened the list.
    for (const Ref<SongUI>& row : FindAll<SongUI>())
        if (row->songID == song->id)
            SetShown(row->btnPreviewRecorded, false);
    HideListRecorded();
}

// One recording

void RecordedItemUI::SetInfo(const std::string& title, std::string song, std::string recording)
{
    titleTxt->SetText(title);
    songId = std::move(song);
    recordedId = std::move(recording);
}

/// Loads a recording. If it can't be read, tells the player and returns an empty one.
static LoopActions LoadActionsOrTell(const std::string& id)
{
    // A recording that can't be loaded becomes an empty one, so callers need a single check for
    // both cases.
    LoopActions actions = BinaryObjectStore::Instance().Load<LoopActions>(id).value_or(LoopActions());
    if (actions.empty())
        TellPlayer("Not found record data");
    return actions;
}

void RecordedItemUI::OnClickPlay()
{
    LoopActions actions = LoadActionsOrTell(recordedId);
    if (actions.empty())
        return;
    // Must be in place before PlaySong starts the song. The wrapper also carries the song id,
    // which ties the loops to their song.
    ComingPlay::ins->previewRecordedData = std::make_shared<LoopGameActionTrackingDataWrapper>(
        LoopGameActionTrackingDataWrapper{songId, std::move(actions), true});
    ListRecordedController::instance->PlaySong();
}

void RecordedItemUI::OnClickShare()
{
    if (const LoopActions actions = LoadActionsOrTell(recordedId); !actions.empty())
        LoopGameActionTrackingController::ShareRecordedAction(songId, actions);
}

void RecordedItemUI::OnClickDelete()
{
    const Ref<ListRecordedController> list = ListRecordedController::instance;
    // The id is copied into the callback, because this row may show another recording by the time
    // the player answers.
    CommonPopup::ins()->Ask("", Translated("Throw this recording away?"), list,
                            [list, id = recordedId] { list->DeleteRecorded(id); });
}

} // namespace rvx
