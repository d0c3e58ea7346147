/*
 * Turns pasted text into a recording and starts its song with it. OnPreview checks and reads the
 * text, and Open runs through BeforeLeaving, looks the song up among the free play songs, and
 * hands the recording over in ComingPlay before going to the level.
 */
#include "game/menus/recorded/RecordedPreviewPopup.h"

#include "engine/input/Clipboard.h"
#include "engine/object/Describe.h"
#include "game/data/DebugLog.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/modes/loops/LoopGameActionTrackingController.h"
#include "game/ui/dialogs/ToastManager.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(RecordedPreviewPopup)
{
    FIELDS(recordDataInputField)
    CALLABLE(OnPreview, Paste)
}

void RecordedPreviewPopup::Paste() { recordDataInputField->SetText(Clipboard::Text()); }

void RecordedPreviewPopup::OnPreview()
{
    if (recordDataInputField->Text().empty())
        return TellPlayer("Please input record data");
    Result<LoopGameActionTrackingDataWrapper> recording = ReadSharedLoops(recordDataInputField->Text());
    if (!recording) {
        DebugLog::LogWarning("Error preview recorded data: {}", recording.Message());
        return TellPlayer("Record data is invalid");
    }
    // The recording moves into the callback, so it doesn't depend on the local variable, which
    // ends with this method.
    LoopGameActionTrackingController::BeforeLeaving([recording = std::move(*recording)] { Open(recording); });
}

void RecordedPreviewPopup::Open(const LoopGameActionTrackingDataWrapper& recording)
{
    const GameMode present = ModeChoice::ins->gameMode;
    SongCatalog& songCatalog = *SongCatalog::ins;
    // The mode is switched before the search, so that listSong is searched as it stands for free
    // play.
    songCatalog.SetGameMode(GameMode::FreePlay);
    auto found = std::ranges::find(songCatalog.listSong, recording.songId, &Song::id);
    if (found == songCatalog.listSong.end()) {
        songCatalog.SetGameMode(present); // this screen stays open, with its own songs
        return TellPlayer("Not found record data");
    }
    // Set only once the song is found, so a failed search leaves no recording behind for a later
    // play. The level is the song's position in listSong, counted from 0.
    ComingPlay::ins->previewRecordedData = std::make_shared<LoopGameActionTrackingDataWrapper>(recording);
    SongRun::ins->GoToLevel(int(found - songCatalog.listSong.begin()));
}

} // namespace rvx
