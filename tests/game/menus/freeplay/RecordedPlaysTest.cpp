// Tests recordings of the loop music: in the list of their song, and pasted as text from another player.
#include "engine/input/Clipboard.h"
#include "game/data/BinaryObjectStore.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/menus/recorded/ListRecordedController.h"
#include "game/menus/recorded/RecordedPreviewPopup.h"
#include "game/modes/loops/LoopActions.h"
#include "game/progress/PlayerInfoController.h"
#include "game/ui/dialogs/Toast.h"
#include "tests/game/menus/MenuTest.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

// Fixture for songs that own recordings. A recording has two halves, the stored LoopActions file
// and its id in the song's recorded list, and the tests check both because either can be missing
// without the other.
class RecordedPlays : public MenuTest {
protected:
    // Stores one default-made tracking datum under each id, then makes ids the recorded list of
    // the song. A failed ASSERT_TRUE leaves only this helper, so the list stays unwritten while
    // the calling test goes on.
    void Save(const char* song, std::vector<std::string> ids)
    {
        const LoopActions actions = {std::make_shared<LoopGameActionTrackingData>()};
        for (const std::string& id : ids)
            ASSERT_TRUE(BinaryObjectStore::Instance().Save(actions, id));
        PlayerDataPrefs::SetRecordedList(song, ids);
    }
    // Puts "|" after each title, so an empty list gives "" and a missing row can't be mistaken for
    // one with an empty title.
    std::string Titles()
    {
        std::string titles;
        for (const Ref<RecordedItemUI>& row : FindAll<RecordedItemUI>())
            titles += row->titleTxt->Text() + "|";
        return titles;
    }
};

// Compares the whole text of a toast. A toast from an earlier step counts too while it still
// exists, so steps that follow each other should expect different texts.
bool HasToast(const std::string& text)
{
    return std::ranges::any_of(FindAll<Toast>(), [&](const Ref<Toast>& toast) {
        return toast->GetObject().GetInChildren<Label>()->Text() == text;
    });
}

} // namespace

TEST_F(RecordedPlays, AreListedPlayedSharedAndDeleted)
{
    Make({"a:week1", "b:week1"});
    // The id doubles as the time of the recording: "0" is shown as the start of 1970, while
    // "never" is no number and gives "Invalid date", yet still gets a row.
    Save("b", {"0", "never"});
    OpenSongs();
    EXPECT_FALSE(Row(0).btnPreviewRecorded->IsActive());
    EXPECT_TRUE(Row(1).btnPreviewRecorded->IsActive());
    Row(1).OnClickPreviewRecorded();
    Frames(2);
    ListRecordedController& list = *ListRecordedController::instance;
    EXPECT_EQ(Titles(), "01/01/1970 00:00:00|Invalid date|");

    FindFirst<RecordedItemUI>()->OnClickShare();
    // The song id goes into a005 and the single tracking datum becomes the one entry of a000, with
    // its default values.
    EXPECT_EQ(Clipboard::Text(), R"({"a005":"b","a000":[{"a001":0,"a004":0,"a002":-1,"a003":-1}]})");
    FindFirst<RecordedItemUI>()->OnClickPlay();
    ComingPlay& comingPlay = *ComingPlay::ins;
    ASSERT_TRUE(comingPlay.previewRecordedData);
    EXPECT_EQ(comingPlay.previewRecordedData->songId, "b");
    EXPECT_EQ(comingPlay.previewRecordedData->actionTrackingDatas.size(), 1u);

    // Deleting takes away both halves: the row goes and the file can no longer be loaded.
    list.DeleteRecorded("0");
    Frames(2);
    EXPECT_EQ(Titles(), "Invalid date|");
    EXPECT_FALSE(BinaryObjectStore::Instance().Load<LoopActions>("0"));

    ASSERT_TRUE(BinaryObjectStore::Instance().Delete("never")); // as if the file was lost
    // The earlier play filled this field, so it must be emptied first or the check below would see
    // the old recording.
    comingPlay.previewRecordedData.reset();
    FindFirst<RecordedItemUI>()->OnClickPlay();
    EXPECT_TRUE(HasToast("Recording not found"));
    EXPECT_FALSE(comingPlay.previewRecordedData);
    // The id can still be removed although its file is gone. It was the last one, so the list
    // closes and the row loses its preview button.
    list.DeleteRecorded("never");
    EXPECT_FALSE(list.container->IsActive() || Row(1).btnPreviewRecorded->IsActive());
    EXPECT_TRUE(PlayerDataPrefs::GetRecordedList("b").empty());
}

TEST_F(RecordedPlays, AreTheOnlyFilesThatTheListDeletes)
{
    Make({"a:week1"});
    // The second id is the key of a player table in the same store. Save puts LoopActions under
    // it, so the last line can tell by loading whether the file was spared.
    Save("a", {"1", PlayerInfoController::NumTimePlaySongTableKey()});
    OpenSongs();
    Row(0).OnClickPreviewRecorded();
    for (const std::string& id : PlayerDataPrefs::GetRecordedList("a"))
        ListRecordedController::instance->DeleteRecorded(id);
    EXPECT_TRUE(PlayerDataPrefs::GetRecordedList("a").empty());
    EXPECT_FALSE(BinaryObjectStore::Instance().Load<LoopActions>("1"));
    EXPECT_TRUE(BinaryObjectStore::Instance().Load<LoopActions>(PlayerInfoController::NumTimePlaySongTableKey()));
}

TEST_F(RecordedPlays, BelongToTheirSongWhateverItsRowShowsByNow)
{
    Make({"a:week1", "b:week1"});
    Save("a", {"1"});
    Save("b", {"2", "3"});
    OpenSongs();
    Row(1).OnClickPreviewRecorded();
    Row(1).ShowSong(GameMode::FreePlay, "1", SongCatalog::ins->GetSong("a"),
                    Row(1).listSongController); // the row now shows another song, as after scrolling
    ListRecordedController& list = *ListRecordedController::instance;
    list.DeleteRecorded("2");
    // The deletion must go to b, for which the list was opened. Going by the row's present song
    // would have touched the list of a.
    EXPECT_EQ(PlayerDataPrefs::GetRecordedList("a"), std::vector<std::string>{"1"});
    EXPECT_EQ(PlayerDataPrefs::GetRecordedList("b"), std::vector<std::string>{"3"});

    Frames(2);
    FindFirst<RecordedItemUI>()->OnClickPlay();
    EXPECT_EQ(Row(1).chosen.song->id, "b");
    // Playing had set previewRecordedData. Hiding the list must clear it again, or the next normal
    // play would start as a preview.
    list.HideListRecorded(); // as if the play couldn't start
    EXPECT_FALSE(ComingPlay::ins->previewRecordedData);
}

TEST_F(RecordedPlays, PastedOnesOpenTheirSongOrSayWhyNot)
{
    Make({"a:week1", "b:week1"});
    OpenSongs();
    const Ref<Object> popup = Instantiate(Resources::Template("menu/recorded/Paste"), screen);
    const std::string shared = WriteSharedLoops("b", {std::make_shared<LoopGameActionTrackingData>()});
    const std::string other = WriteSharedLoops("nobody's", {std::make_shared<LoopGameActionTrackingData>()});
    // The cases are no text, JSON cut off after 30 characters, and well-formed data for a song
    // that isn't in the catalog. Each has its own answer, so a toast left from the case before
    // can't satisfy the check.
    const std::pair<std::string, const char*> cases[] = {{"", "Please enter the data of a recording"},
                                                         {shared.substr(0, 30), "Record data is invalid"},
                                                         {other, "Recording not found"}};
    // A mode other than the usual one, so that a preview which changes the mode before it fails is
    // noticed.
    SongCatalog::ins->SetGameMode(GameMode::FreePlayLandscape);
    for (const auto& [text, answer] : cases) {
        popup->SetActive(true);
        popup->Get<RecordedPreviewPopup>()->recordDataInputField->SetText(text);
        popup->Get<RecordedPreviewPopup>()->OnPreview();
        Frames(2);
        EXPECT_TRUE(HasToast(answer)) << text;
        popup->SetActive(false);
    }
    EXPECT_EQ(ModeChoice::ins->gameMode, GameMode::FreePlayLandscape) << "a failed preview must not change the mode";
    popup->SetActive(true);
    // Opening the popup again must empty the field, which still held the text of the last failed
    // case.
    EXPECT_EQ(popup->Get<RecordedPreviewPopup>()->recordDataInputField->Text(), "");
    Clipboard::SetText(shared);
    popup->Get<RecordedPreviewPopup>()->Paste();
    popup->Get<RecordedPreviewPopup>()->OnPreview();
    Frames(2);
    EXPECT_EQ(ComingPlay::ins->previewRecordedData->songId, "b");
}
