/*
 * Checks the popup with the options of a song: swapped sides, rising notes, bot play, difficulty,
 * and start and end time. Most tests open the popup for the song b, make choices as a player would
 * and then look at ModeChoice, ComingPlay or the saved data to see what the play would get. With
 * UNLOCK_CUSTOM_SONG_OPTION_DEFAULT at 0, choices cost an advertisement until one was watched for
 * the song, so tests about paying set it before the popup opens. The last tests go through whole
 * scenes, to the story, to the list's own difficulty selector and to the tabs of practice.
 */
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongOwnership.h"
#include "game/levels/Weeks.h"
#include "game/menus/freeplay/SongOptionPopup.h"
#include "game/menus/freeplay/SongTabBars.h"
#include "game/menus/weeks/WeekSelect.h"
#include "tests/game/menus/MenuTest.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

// Fixture that puts the popup on a bare screen, without a song list behind it. Tests that need the
// real scene use the inherited Open with a scene name.
class SongOptionTest : public MenuTest {
protected:
    using MenuTest::Open;
    // Shows the popup for b, the second song, so a mix-up with the first song is noticed. Without
    // the using declaration above, this overload would hide the one of MenuTest that takes a scene
    // name.
    SongOptionPopup& Open(GameMode mode = GameMode::FreePlay)
    {
        level = &Make({"a:week1", "b:week1"});
        screen = Instantiate(Resources::Template("ui/Screen"));
        const Ref<SongOptionPopup> popup =
            Instantiate(Resources::Template("menu/SongOptions"), screen)->Get<SongOptionPopup>();
        popup->Show(SongCatalog::ins->listSong[1], mode);
        Frames(2);
        return *popup;
    }

    Ref<LevelController> level;
};

TEST_F(SongOptionTest, EachOptionAsksForAnAdvertisementUntilOneWasWatched)
{
    Set(GameConfig::UNLOCK_CUSTOM_SONG_OPTION_DEFAULT, 0);
    SongOptionPopup& popup = Open();
    // True only if the free button is shown and the one for an advertisement is not, so showing
    // both or neither counts as not plain.
    auto isPlain = [&] { return popup.buttonPlay->IsActive() && !popup.buttonPlayByAds->IsActive(); };
    // Each choice is made alone, so that one which fails to ask for the advertisement can't hide
    // behind another.
    const std::function<void()> choices[] = {
        [&] { popup.OnSelectCharacter2(); },     [&] { popup.OnSelectNoteUp(); },
        [&] { popup.OnSelectBotPlay(); },        [&] { popup.selectMode->NextMode(); },
        [&] { popup.startTime->SetText("30"); }, [&] { popup.endTime->SetText("60"); },
    };
    for (const auto& choose : choices) {
        EXPECT_TRUE(isPlain());
        choose();
        EXPECT_FALSE(isPlain());
        EXPECT_EQ(popup.guideText->Text(), "Watch an ad to unlock all features");
        // Takes the choice back. The check at the start of the next round then also proves that
        // the reset makes the popup plain again.
        popup.OnResetAll();
    }
    popup.OnSelectCharacter2();
    ProvideAds(true);
    popup.PlayWithAds();
    WatchAd(7);
    // The unlocking is saved for this mode and song, and the advertisement counts towards opening
    // the song as well.
    EXPECT_TRUE(PlayerDataPrefs::IsSongOptionUnlocked(GameMode::FreePlay, "b"));
    EXPECT_EQ(PlayerDataPrefs::GetSongAdsUnlock(GameMode::FreePlay, "b"), 1);
    Seconds(1);
    EXPECT_EQ(Scene(), "Game");
    // The choice made before the advertisement must survive it and reach the play.
    EXPECT_TRUE(ComingPlay::ins->isSwapCharacter);
}

TEST_F(SongOptionTest, ItsAdvertisementCountsWithThoseOfOtherModes)
{
    Set(GameConfig::UNLOCK_CUSTOM_SONG_OPTION_DEFAULT, 0);
    SongOptionPopup& popup = Open();
    // Two advertisements for b were watched in practice. With the one below in free play, the sum
    // over the modes is 3.
    PlayerDataPrefs::SetSongAdsUnlock(GameMode::PracticeFreePlay, "b", 2);
    ProvideAds(true);
    popup.PlayWithAds();
    WatchAd(7);
    EXPECT_EQ(AdsWatchedFor(GameMode::FreePlay, *SongCatalog::ins->GetSong("b")), 3);
}

TEST_F(SongOptionTest, OfferOnlyWhatTheSongHas)
{
    SongOptionPopup& popup = Open();
    const SongRef song = SongCatalog::ins->listSong[0];
    for (const bool hasAll : {false, true}) {
        // Both limits are set together: without hasAll the song is one-sided and for free play
        // only, so neither the sides nor rising notes are offered.
        song->isOneSided = song->isFreePlayOnly = !hasAll;
        popup.Show(song, GameMode::FreePlay);
        EXPECT_EQ(popup.sides->GetObject().IsActive(), hasAll);
        EXPECT_EQ(popup.noteUpButton->interactable, hasAll);
    }
}

TEST_F(SongOptionTest, OnlySongsWithNotesHaveThem)
{
    Open();
    OpenSongs();
    SongUI& row = Row(0);
    // The same row is used for both types, so the button must be hidden again when the type
    // changes, not just left out at first.
    for (auto [type, hasOptions] : {std::pair(SongGameType::RVX, true), {SongGameType::TUVO, false}}) {
        row.song->gameType = type;
        row.updateSongStatus(true, 0);
        EXPECT_EQ(row.songOption->IsActive(), hasOptions);
    }
}

TEST_F(SongOptionTest, ThePlayGetsWhatWasChosen)
{
    SongOptionPopup& popup = Open();
    popup.OnSelectNoteUp();
    popup.OnSelectBotPlay();
    popup.selectMode->NextMode();
    popup.startTime->SetText("30");
    // This exceeds 2147483647, the largest 32-bit integer. It must be dropped without spoiling the
    // valid start time, so the end stays 0, the same as when none is given.
    popup.endTime->SetText("99999999999");
    popup.Play();
    // A second tap before the scene changes must not alter or repeat what the first one set up.
    popup.Play();
    Frames(2);
    // Rising notes are a mode of their own, so the choice replaces the FreePlay mode with which
    // the popup was opened.
    EXPECT_EQ(ModeChoice::ins->gameMode, GameMode::FreePlayNoteUp);
    EXPECT_EQ(ModeChoice::ins->gameDifficultMode, Difficulty::hard);
    ComingPlay& comingPlay = *ComingPlay::ins;
    EXPECT_TRUE(comingPlay.isBotPlay && comingPlay.isCustomSong && !comingPlay.isSwapCharacter);
    EXPECT_EQ(comingPlay.startTimeCustom, 30);
    EXPECT_EQ(comingPlay.endTimeCustom, 0) << "a time that is too large must be ignored";
    EXPECT_EQ(SongCatalog::ins->GetCurrentSong()->id, "b");
}

TEST_F(SongOptionTest, AnotherDifficultyStillLeadsToTheNextSong)
{
    SongOptionPopup& popup = Open();
    popup.selectMode->NextMode();
    popup.Play();
    Frames(2);
    EXPECT_EQ(ModeChoice::ins->gameDifficultMode, Difficulty::hard);
    // Unlike bot play or a start time in the test before, a changed difficulty alone does not make
    // the play a custom one.
    EXPECT_FALSE(ComingPlay::ins->isCustomSong);
}

TEST_F(SongOptionTest, WithoutAnAdvertisementTheChoicesStay)
{
    Set(GameConfig::UNLOCK_CUSTOM_SONG_OPTION_DEFAULT, 0);
    SongOptionPopup& popup = Open();
    popup.OnSelectBotPlay();
    // The request fails here, so the popup must stay open with the choice still made, and nothing
    // may be unlocked or started.
    ProvideAds(false);
    popup.PlayWithAds();
    Seconds(1);
    EXPECT_TRUE(popup.isBotPlay);
    EXPECT_FALSE(PlayerDataPrefs::IsSongOptionUnlocked(GameMode::FreePlay, "b"));
    EXPECT_NE(Scene(), "Game");
}

TEST_F(SongOptionTest, TheOpponentOfASongCanBeLockedAndIsOpenedOnce)
{
    Set(GameConfig::IS_LOCK_SWAP_CHARACTER, 1);
    SongOptionPopup& popup = Open();
    const Ref<Object> lock = popup.sides->gLockChar2;
    // Without an advertisement the lock has to stay and the side must not change, even for a
    // moment that the wait would outlast.
    ProvideAds(false);
    popup.sides->SelectChar2();
    Seconds(1);
    EXPECT_TRUE(lock->IsActive() && !popup.isSwapCharacter);
    ProvideAds(true);
    popup.sides->SelectChar2();
    WatchAd(7);
    EXPECT_TRUE(!lock->IsActive() && popup.isSwapCharacter);
    // Showing the popup again resets the choice but not the lock, so the swap below works without
    // another advertisement.
    popup.Show(SongCatalog::ins->listSong[1], GameMode::FreePlay);
    EXPECT_TRUE(!lock->IsActive() && !popup.isSwapCharacter);
    popup.sides->SwapCharacter();
    EXPECT_TRUE(popup.isSwapCharacter);
}

TEST_F(SongOptionTest, TheStoryOpensAtTheSongsWeek)
{
    Make({"a:week1", "b:week2", "c:week3"});
    Weeks& weeks = *Weeks::ins;
    // Opens weeks beyond the one of the song, so that jumping to the newest week would give a
    // wrong result below.
    weeks.UnlockToWeek(2);
    Open("ModeSelect5");
    ModeSelectController::ins->OnClickFreePlay();
    Seconds(1);
    // Held as a Ref because the scene is loaded again later. The Ref is then empty, which is how
    // the test sees that the old popup is gone.
    const Ref<SongOptionPopup> popup = SongOptionPopup::ins;
    SongCatalog& songCatalog = *SongCatalog::ins;
    popup->Show(songCatalog.listSong[1], GameMode::FreePlay);
    Frames(2);
    popup->GetObject().Find("Show/Window/Play/Story")->Get<Button>()->Click();
    Seconds(2);
    EXPECT_FALSE(popup) << "the scene must be loaded again";
    ASSERT_TRUE(WeekSelect::ins && WeekSelect::ins->GetObject().IsActive());
    EXPECT_EQ(ModeChoice::ins->gameMode, GameMode::StoryMode);
    // Weeks count from 0, so 1 is week2, the week of b.
    EXPECT_EQ(weeks.currentWeek, 1);
    EXPECT_EQ(WeekSelect::ins->listTracks[0]->Text(), songCatalog.listSong[1]->songName);

    // The instance is read anew, since the popup used before went away with the old scene.
    SongOptionPopup::ins->Show(songCatalog.listSong[0], GameMode::FreePlay);
    SongOptionPopup::ins->OpenStoryMode();
    Seconds(2);
    EXPECT_EQ(weeks.currentWeek, 0) << "must open the song's week, not the newest one";
}

TEST_F(SongOptionTest, LookingAtThemLeavesTheDifficultyAsItWas)
{
    Set(GameConfig::UNLOCK_CUSTOM_SONG_OPTION_DEFAULT, 0);
    Make({"a:week1"});
    Open("ModeSelect5");
    ModeSelectController::ins->OnClickFreePlay();
    Seconds(0.5);
    // This is the selector of the list, which sets the difficulty for all songs. The popup has one
    // of its own that starts from the same value.
    const Ref<SelectMode> selector = FindFirst<SelectMode>();
    selector->NextMode();
    SongOptionPopup::ins->Show(SongCatalog::ins->listSong[0], GameMode::FreePlay);
    EXPECT_EQ(SongOptionPopup::ins->selectMode->currentDifficultMode, Difficulty::hard);
    EXPECT_TRUE(SongOptionPopup::ins->buttonPlay->IsActive())
        << "a difficulty that was chosen for all songs must not cost an advertisement";
    // This change belongs to the popup alone. Closing it without playing must leave both
    // ModeChoice and the list's selector at hard.
    SongOptionPopup::ins->selectMode->NextMode();
    SongOptionPopup::ins->Hide();
    EXPECT_EQ(ModeChoice::ins->gameDifficultMode, Difficulty::hard);
    EXPECT_EQ(selector->currentDifficultMode, Difficulty::hard);
}

/// Makes a template with everything that the code of a tab uses.
TabHeaderRef MakeTabTemplate()
{
    const Ref<Object> tab = CreateObject("Tab");
    tab->transform.MakeRect();
    const TabHeaderRef header = tab->Add<FreePlayTabHeader>();
    header->text = tab->Add<Label>();
    header->icon = CreateObject("Icon", tab)->Add<Image>();
    tab->Add<Button>();
    return header;
}

TEST_F(SongOptionTest, PracticeHasATabForEachOpenMod)
{
    Make({"a:week1", "b:week1", "c:week2", "d:week3"});
    Weeks& weeks = *Weeks::ins;
    // Opens week1 and week3 but not week2, so c is the song whose mod must have no tab.
    weeks.UnlockWeek(weeks.GetWeekByWeekId("week1"), GameMode::StoryMode);
    weeks.UnlockWeek(weeks.GetWeekByWeekId("week3"), GameMode::StoryMode);
    OpenSongs();
    const Ref<Object> bar = CreateObject("Bar");
    // The bar stays inactive while its fields are filled, so that the controller first runs with
    // its templates and list in place.
    bar->SetActive(false);
    const auto tabs = bar->Add<PracticeFreePlayTabHeaderController>();
    // One template serves for each kind of tab, so the tabs can be told apart only by their text
    // and mod id.
    tabs->tabAllPrefab = tabs->tabNewPrefab = tabs->tabFavoritePrefab = tabs->tabHeaderPrefab = MakeTabTemplate();
    tabs->listSongController = FindFirst<ListSongController>();
    bar->SetActive(true);
    Frames(2);
    // Takes the mod id, or the label for a tab without a mod, and marks the active tab with "*".
    std::string seen;
    for (const TabHeaderRef& tab : bar->AllInChildren<FreePlayTabHeader>())
        seen += (tab->modId.empty() ? tab->text->Text() : tab->modId) + (tab->active ? "* " : " ");
    EXPECT_EQ(seen, "ALL* Favorite week1 week3 ");
    // The last tab is week3, whose only song is d.
    bar->AllInChildren<FreePlayTabHeader>().back()->Get<Button>()->Click();
    EXPECT_EQ(Ids(tabs->listSongController->listSongs), "d");
}

} // namespace
