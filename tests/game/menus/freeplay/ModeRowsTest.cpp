/*
 * Checks how the rows of the song list start a play in several modes, and what may come in
 * between: a price, advertisements, the question who sings, or the panel that asks for the
 * controls and the direction of the notes. OpenSongsOf sets up songs a and b for a mode; a test
 * then presses a row and reads the outcome from ModeChoice, SongCatalog and ComingPlay.
 * Configuration and input are set before the press, because they decide whether the play starts at
 * once.
 */
#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "game/data/SettingController.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongOwnership.h"
#include "game/menus/freeplay/ModeSongUI.h"
#include "game/menus/freeplay/SelectGameNoteDirection.h"
#include "game/menus/freeplay/SelectTapAreaControlMode.h"
#include "game/menus/freeplay/SongServices.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "tests/game/menus/MenuTest.h"

using namespace engine;
using namespace rvx;
using namespace test;

class ModeRowsTest : public MenuTest {
protected:
    // With 0 the songs need no advertisements, so the rows can play at once; the last test sets 2
    // instead.
    ModeRowsTest() { Set(GameConfig::NUMBER_ADS_TO_UNLOCK_SONG, 0); }

    // Returns the level, so that a test that goes through several modes can destroy it before the
    // next call makes another.
    LevelController& OpenSongsOf(GameMode mode)
    {
        LevelController& level = Make({"a:week1", "b:week1"});
        SongCatalog::ins->SetGameMode(mode);
        OpenSongs();
        return level;
    }
};

namespace {

// Takes the place of the dialog that asks two players who sings. It notes the question and keeps
// the play, so that a test decides when the answer comes.
struct Choice : Component, ITwoPlayerChoice {
    void Describe(Describer&);
    void Show(SongRef song, std::function<void()> play) override
    {
        Notes().push_back("who sings " + song->id);
        // A later question replaces the play of an earlier one, so an answer starts the latest
        // song only.
        answer = std::move(play);
    }
    std::function<void()> answer;
};

DESCRIBE(Choice) { BASES(ITwoPlayerChoice) }

} // namespace

TEST_F(ModeRowsTest, EachModesRowStartsItsOwnPlay)
{
    struct Case {
        GameMode mode;
        Difficulty difficulty;
    };
    // The difficulty is easy before each press, so only CharacterTestV2 has to change it, to hard.
    for (const Case& c : {Case{GameMode::FreePlayShottingGame, Difficulty::easy},
                          {GameMode::TwoJivler, Difficulty::easy},
                          {GameMode::FreePlayLandscape, Difficulty::easy},
                          {GameMode::CharacterTestV2, Difficulty::hard}}) {
        SCOPED_TRACE(NameOf(c.mode));
        LevelController& level = OpenSongsOf(c.mode);
        ModeChoice& modeChoice = *ModeChoice::ins;
        modeChoice.gameDifficultMode = Difficulty::easy;
        modeChoice.gameMode = GameMode::FreePlay;
        Row(1).Play();
        Seconds(0.5);
        EXPECT_EQ(modeChoice.gameMode, c.mode);
        EXPECT_EQ(modeChoice.gameDifficultMode, c.difficulty);
        EXPECT_EQ(SongCatalog::ins->GetCurrentSong()->id, "b");
        Open("Home");
        DestroyNow(&level.GetObject());
    }
}

TEST_F(ModeRowsTest, PracticeHasADifficultyForEachSong)
{
    OpenSongsOf(GameMode::PracticeFreePlay);
    ModeChoice& modeChoice = *ModeChoice::ins;
    const Difficulty own = modeChoice.gameDifficultMode;
    // The choice stays in the row until Play; going back to the menu later restores the general
    // difficulty.
    Row(1).selectMode->NextMode();
    const Difficulty chosen = Row(1).selectMode->currentDifficultMode;
    EXPECT_EQ(modeChoice.gameDifficultMode, own);
    Row(1).Play();
    Seconds(0.5);
    EXPECT_EQ(modeChoice.gameDifficultMode, chosen);
    Open("ModeSelect5");
    EXPECT_EQ(modeChoice.gameDifficultMode, own);
}

TEST_F(ModeRowsTest, ASongIsPaidForOnceAlsoWhenItsWindowIsClosed)
{
    OpenSongsOf(GameMode::TwoJivler);
    const Ref<Choice> choice = CreateObject("Choice")->Add<Choice>();
    ITwoPlayerChoice::current = choice;
    SongUI& row = Row(1);
    row.song->unlockType = SongUnlockType::BY_COIN;
    // From 100 coins a price of 30 leaves 70, and the second press must leave it at 70.
    row.song->NumCoinUnlockRuntime = 30;
    row.updateSongStatus(false, 0);
    PlayerDataPrefs::SetPlayerCoin(100);
    for (int press = 0; press < 2; ++press) { // the second time, the row still shows the price
        row.OnClickUnlockByCoin();
        EXPECT_EQ(CommonPopup::ins()->IsShown(), press == 0) << "a song that was bought must not be offered again";
        if (press == 0)
            CommonPopup::ins()->OnClickButton1();
        Seconds(0.2);
        EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 70);
        EXPECT_TRUE(row.isUnlocked);
        // Shows the price again although the song is bought, as on a row that wasn't refreshed.
        row.updateSongStatus(false, 0);
    }
    EXPECT_EQ(TakeNotes(), "who sings b who sings b");
    EXPECT_TRUE(IsSongOpen(GameMode::PracticeFreePlay, *SongCatalog::ins->GetSong("b")));
}

TEST_F(ModeRowsTest, TwoPlayersAreAskedFirst)
{
    OpenSongsOf(GameMode::TwoJivler);
    ModeChoice& modeChoice = *ModeChoice::ins;
    // Another mode than the list's, so that a change before the answer would show.
    modeChoice.gameMode = GameMode::FreePlay;
    const Ref<Choice> choice = CreateObject("Choice")->Add<Choice>();
    ITwoPlayerChoice::current = choice;
    Row(1).Play();
    Row(0).Play(); // the players choose another song
    EXPECT_EQ(TakeNotes(), "who sings b who sings a");
    EXPECT_EQ(modeChoice.gameMode, GameMode::FreePlay);
    choice->answer();
    choice->answer();
    EXPECT_EQ(modeChoice.gameMode, GameMode::TwoJivler);
    EXPECT_EQ(SongCatalog::ins->GetCurrentSong()->id, "a");
}

TEST_F(ModeRowsTest, LoopMusicHasNoLanesToChooseOnALyingScreen)
{
    OpenSongsOf(GameMode::FreePlayLandscape);
    const Ref<Object> panel = Instantiate(Resources::Template("menu/LandscapeControl"), screen);
    Frames(2);
    // Changed after the list was opened, so the type has to be read at the moment of the press.
    SongCatalog::ins->GetSong("b")->gameType = SongGameType::TUVO;
    Row(1).Play();
    EXPECT_FALSE(panel->Get<SelectTapAreaControlMode>()->container->IsActive());
    EXPECT_EQ(SongCatalog::ins->GetCurrentSong()->id, "b");
}

TEST_F(ModeRowsTest, KeysPlayOnALyingScreenUnasked)
{
    OpenSongsOf(GameMode::FreePlayLandscape);
    const Ref<Object> panel = Instantiate(Resources::Template("menu/LandscapeControl"), screen);
    Frames(2);
    ComingPlay::ins->tapAreaControlMode = 3; // chosen earlier, on a touch screen
    // One press and release is enough to make keys the input in use; then the panel stays hidden
    // and the stored control 3 gives way to 1.
    Input::Get().InjectKey('d', true);
    Input::Get().InjectKey('d', false);
    const SelectTapAreaControlMode& ways = *panel->Get<SelectTapAreaControlMode>();
    Row(1).Play();
    EXPECT_FALSE(ways.container->IsActive());
    EXPECT_EQ(ModeChoice::ins->gameMode, GameMode::FreePlayLandscape);
    EXPECT_EQ(ComingPlay::ins->tapAreaControlMode, 1);
}

TEST_F(ModeRowsTest, WithKeysRisingNotesAreChosenBelowTheSongs)
{
    Set(GameConfig::IS_LOCK_NOTE_UP, 1);
    SettingController::CurrentNoteDirection = int(NoteDirection::UP_TO_DOWN);
    OpenSongsOf(GameMode::FreePlayLandscape);
    const Ref<Object> panel = Instantiate(Resources::Template("menu/LandscapeControl"), screen);
    Frames(2);
    const SelectTapAreaControlMode& ways = *panel->Get<SelectTapAreaControlMode>();
    // This switch is in the head of the list, apart from the one in the panel. It turns without an
    // advertisement even though IS_LOCK_NOTE_UP is 1; the lock comes up when a song is pressed.
    SelectGameNoteDirection& choice =
        *screen->Find("FreePlay(Clone)/Head/Column/Shelf/Direction")->Get<SelectGameNoteDirection>();
    ASSERT_TRUE(choice.IsRunning());
    choice.SwapGameNote();
    EXPECT_TRUE(choice.tabNoteUp->active && !choice.tabNoteDown->active);

    // For a song whose rising notes cost an advertisement, the panel asks about the notes only.
    Row(1).Play();
    EXPECT_TRUE(ways.container->IsActive());
    EXPECT_FALSE(ways.tapAreaControl1->IsActiveInTree());
    EXPECT_TRUE(ways.noteDirection->iconNoteUpLock->IsActiveInTree());
    panel->Get<SelectTapAreaControlMode>()->Hide();
    // Once the song is unlocked for this mode nothing is left to ask, so the same press starts the
    // play with rising notes.
    SongCatalog::ins->GetSong("b")->UnlockNoteUp(GameMode::FreePlayLandscape);
    Row(1).Play();
    EXPECT_FALSE(ways.container->IsActive());
    EXPECT_EQ(ModeChoice::ins->gameMode, GameMode::FreePlayNoteUpLandscape);
}

TEST_F(ModeRowsTest, FingersAreAskedHowToControlALyingScreen)
{
    // The touch tells the game that fingers are in use; it also ends here, so that no finger stays
    // down.
    Input::Get().InjectTouch(1, TouchPhase::Began, {}, 0);
    Input::Get().InjectTouch(1, TouchPhase::Ended, {}, 0);
    Set(GameConfig::IS_LOCK_NOTE_UP, 1);
    SettingController::CurrentNoteDirection = int(NoteDirection::UP_TO_DOWN);
    OpenSongsOf(GameMode::FreePlayLandscape);
    const Ref<Object> panel = Instantiate(Resources::Template("menu/LandscapeControl"), screen);
    Frames(2);
    SelectTapAreaControlMode& ways = *panel->Get<SelectTapAreaControlMode>();
    ways.OnPlaySong(); // does nothing, because no song was chosen
    Row(1).Play();
    EXPECT_TRUE(ways.container->IsActive());
    // Writes one sign for each control: x if its preview is active and its button's red is 0, - if
    // the button's red is 1, ? otherwise. With control 3 chosen this gives --x-.
    auto shown = [&ways] {
        std::string text;
        const std::pair<Ref<Object>, Ref<Image>> all[] = {{ways.tapAreaControl1, ways.imageButtonControl1},
                                                          {ways.tapAreaControl2, ways.imageButtonControl2},
                                                          {ways.tapAreaControl3, ways.imageButtonControl3},
                                                          {ways.tapAreaControl4, ways.imageButtonControl4}};
        for (const auto& [preview, button] : all)
            text += preview->IsActive() && button->color.r == 0 ? "x" : button->color.r == 1 ? "-" : "?";
        return text;
    };
    EXPECT_EQ(shown(), "x---");
    ways.OnSelectControlMode3();
    EXPECT_EQ(shown(), "--x-");
    EXPECT_EQ(ComingPlay::ins->tapAreaControlMode, 3);

    // Rising notes cost an advertisement, once for this song and mode.
    SelectGameNoteDirection& direction = *ways.noteDirection;
    EXPECT_TRUE(direction.iconNoteUpLock->IsActive());
    ProvideAds(true);
    direction.SwapGameNote();
    // The swap only starts the advertisement; the direction changes when it has been watched.
    EXPECT_FALSE(direction.IsUpwardWanted());
    WatchAd(7);
    EXPECT_TRUE(direction.IsUpwardWanted());
    EXPECT_FALSE(direction.iconNoteUpLock->IsActive());
    EXPECT_TRUE(SongCatalog::ins->GetSong("b")->IsNoteUpUnlocked(GameMode::FreePlayLandscape));
    EXPECT_FALSE(SongCatalog::ins->GetSong("b")->IsNoteUpUnlocked(GameMode::FreePlay));
    // Down and up again: with the song unlocked, neither swap waits for an advertisement, and the
    // notes end up rising for the play below.
    direction.SwapGameNote();
    direction.SwapGameNote(); // free from now on
    ways.OnPlaySong();
    EXPECT_EQ(ModeChoice::ins->gameMode, GameMode::FreePlayNoteUpLandscape);

    SongCatalog::ins->GetSong("a")->hasNoteUpMode = false;
    // Song a has no rising notes, so the switch hides and IsUpward is false, but the wish behind
    // IsUpwardWanted is kept for other songs.
    direction.Init(SongCatalog::ins->GetSong("a"), &Row(0));
    EXPECT_FALSE(direction.GetObject().IsActive());
    EXPECT_TRUE(direction.IsUpwardWanted());
    EXPECT_FALSE(direction.IsUpward()) << "the song has no rising notes, although they were chosen for another song";
    // A new panel must find the wish again, and b is unlocked, so its notes rise at once.
    const Ref<Object> nextVisit = Instantiate(Resources::Template("menu/LandscapeControl"), screen);
    SelectGameNoteDirection& later = *nextVisit->Get<SelectTapAreaControlMode>()->noteDirection;
    later.Init(SongCatalog::ins->GetSong("b"), &Row(1));
    EXPECT_TRUE(later.IsUpward());
}

TEST_F(ModeRowsTest, SongsOfASingerAreOpenedForThisSingerOnly)
{
    Set(GameConfig::NUMBER_ADS_TO_UNLOCK_SONG, 2);
    Make({"a:week1"});
    SongCatalog::ins->songDataCharacterTest = SongCatalog::ins->songData;
    // Makes a new row at each call, so its numbers come from what is stored. The mode and the
    // singer are set before SetInfo, which fills in the row for them.
    auto row = [](const char* singer) {
        const Ref<CharacterTestSongUI> made =
            Instantiate(Resources::Template("menu/rows/SingerSong"))->Get<CharacterTestSongUI>();
        made->gameMode = GameMode::CharacterTest;
        made->SetCurrentCharacter(singer);
        made->SetInfo("1", SongCatalog::ins->GetSong("a"), 0, 0, false, false, 0, {});
        return made;
    };
    PlayerDataPrefs::SetCharacterTestSongAdsUnlock("a", "bram", 1);
    // Of 2 advertisements bram has 1 watched, so 1 remains; pip has none watched and needs both.
    EXPECT_EQ(row("bram")->numAdsRemain, 1);
    EXPECT_EQ(row("pip")->numAdsRemain, 2);
    ProvideAds(true);
    const Ref<CharacterTestSongUI> bram = row("bram");
    bram->viewAdsToUnlock();
    WatchAd(7);
    EXPECT_TRUE(PlayerDataPrefs::IsCharacterTestSongUnlocked("a", "bram"));
    EXPECT_FALSE(PlayerDataPrefs::IsCharacterTestSongUnlocked("a", "pip"));
    EXPECT_FALSE(row("pip")->isUnlocked);
    EXPECT_EQ(ModeChoice::ins->gameMode, GameMode::CharacterTest);
}
