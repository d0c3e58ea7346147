/*
 * Plays songs from small made-up lists such as "a:w0" (song a in week w0) and checks what a run
 * remembers: the current song, the scores, the difficulty and the choices made for a single play.
 * Make builds the controllers, which the tests reach through their static ins pointers. StartGame
 * or ContinueGame selects the song, AddScore raises the totals and the stored bests, and KeepRun
 * records where a week goes on. Stored settings outlive the controllers, so tests that call Make
 * repeatedly destroy the old controller first, and some rely on what an earlier pass stored.
 */
#include "engine/base/Settings.h"
#include "game/content/Html5GameData.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/ListedMode.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SceneController.h"
#include "game/levels/Scores.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/levels/Weeks.h"
#include "tests/game/levels/TestLevels.h"

using namespace engine;
using namespace rvx;
using namespace test;

using Runs = LevelTest;
using ScoresTest = LevelTest;

TEST_F(Runs, StartsWithTheChosenSong)
{
    Make({"a:w0", "b:w1", "c:w1"});
    SongRun& songRun = *SongRun::ins;
    // Both counters get a value other than zero so that the sum checked below proves that
    // StartGame resets them.
    Scores::ins->currentScore = songRun.numRevival = 7;
    // The song id may carry the suffix "(Clone)" more than once; StartGame must still find song c.
    songRun.StartGame(GameMode::FreePlay, "c(Clone)(Clone)", false);
    SongCatalog& songCatalog = *SongCatalog::ins;
    EXPECT_EQ(songCatalog.GetCurrentSong()->id, "c");
    Weeks& weeks = *Weeks::ins;
    EXPECT_EQ(weeks.currentWeek, 0) << "a song in free play must not change the week of the story";
    EXPECT_EQ(songRun.GetLastLevel(GameMode::FreePlay), "c");
    // No song was played in this mode, so the answer is the first song of the list.
    EXPECT_EQ(songRun.GetLastLevel(GameMode::Food), "a");
    EXPECT_EQ(Scores::ins->currentScore + songRun.numRevival, 0);

    // In a story an empty id means the start of the current week: with week 1 that is b, not a.
    // Continuing with a song of another week moves the current week along, so "a" brings it back
    // to 0. The unknown id "nobody" then ends at the first song too.
    weeks.currentWeek = 1;
    songRun.StartGame(GameMode::StoryMode, "", false);
    EXPECT_EQ(songCatalog.GetCurrentSong()->id, "b") << "a story must start with the first song of the current week";
    songRun.ContinueGame(GameMode::StoryMode, "a", false);
    EXPECT_EQ(weeks.currentWeek, 0);
    songRun.ContinueGame(GameMode::StoryMode, "nobody", false);
    EXPECT_EQ(songCatalog.GetCurrentSong()->id, "a");
}

TEST_F(Runs, WhatIsChosenForAPlayEndsWithIt)
{
    LevelController& levels = Make({"a:w0", "b:w1", "c:w1"});
    SongRun& songRun = *SongRun::ins;
    // Each entry is one way to leave a play for something else. A new way to start or change a
    // song belongs here if it must drop the choices of the previous play.
    const std::function<void()> ends[] = {[&] { songRun.StartGame(GameMode::FreePlay, "b", false); },
                                          [&] { songRun.ContinueGame(GameMode::StoryMode, "a", false); },
                                          [&] { songRun.PreviousSong(); }, [&] { songRun.ChangeLevelId("a"); },
                                          [&] { CreateObject("Menu")->Add<SceneController>(); }};
    // All choices are filled in again on each pass, because the previous end has cleared them.
    for (const auto& end : ends) {
        ComingPlay& comingPlay = *ComingPlay::ins;
        comingPlay.customAudioClip = AudioClip::FromSamples("own", 48000, 1, {0});
        comingPlay.startTimeCustom = 60;
        comingPlay.isCustomSong = comingPlay.isBotPlay = comingPlay.isSwapCharacter = true;
        comingPlay.otherStage = comingPlay.otherMusic = "c";
        // A replay is still the same play, so it must keep the clip, the bot and the other stage;
        // only the call of end() may drop them.
        songRun.ReplaySong();
        EXPECT_TRUE(levels.CustomAudioClip() && comingPlay.isBotPlay && comingPlay.otherStage == "c");
        end();
        EXPECT_FALSE(levels.CustomAudioClip());
        EXPECT_FALSE(comingPlay.isCustomSong || comingPlay.isBotPlay || comingPlay.isSwapCharacter);
        // Two empty strings followed by a start time of 0 give exactly "0", so one comparison
        // covers three fields.
        EXPECT_EQ(comingPlay.otherStage + comingPlay.otherMusic + std::to_string(comingPlay.startTimeCustom), "0");
    }
}

// Practice takes over the song and its setup from the play before it: the swapped character, the
// other stage and music, and the start time, joined below as "aa60". It drops the bot and notes in
// practisedFor which mode it came from.
TEST_F(Runs, WhoPractisesSingsWhatWasLost)
{
    Make({"a:w0", "b:w1"});
    SongRun::ins->StartGame(GameMode::FreePlay, "b", false);
    ComingPlay& comingPlay = *ComingPlay::ins;
    comingPlay.isSwapCharacter = comingPlay.isBotPlay = true;
    comingPlay.startTimeCustom = 60;
    comingPlay.otherStage = comingPlay.otherMusic = "a";
    SongRun::ins->StartPractice();
    EXPECT_TRUE(ModeChoice::ins->IsPracticeMode());
    EXPECT_EQ(SongCatalog::ins->GetCurrentSong()->id, "b");
    EXPECT_TRUE(comingPlay.isSwapCharacter);
    EXPECT_EQ(comingPlay.otherStage + comingPlay.otherMusic + std::to_string(comingPlay.startTimeCustom), "aa60");
    EXPECT_FALSE(comingPlay.isBotPlay) << "practice must not start with the bot";
    EXPECT_EQ(comingPlay.practisedFor, GameMode::FreePlay);
}

TEST_F(Runs, AWeekGoesOnWhereItWasLeft)
{
    Make({"a:w0", "b:w0", "c:w0", "d:w1"});
    Scores& scores = *Scores::ins;
    SongCatalog& songCatalog = *SongCatalog::ins;
    SongRun& songRun = *SongRun::ins;
    // Wins the current song: the points are added first, because KeepRun stores the totals
    // together with the song at which the week goes on. FinishWeek is called after each win, also
    // in mid-week, where it must leave the run in place.
    auto win = [&](int points) {
        scores.AddScore(points, false);
        songRun.KeepRun(songCatalog.GetNextSong());
        songRun.FinishWeek();
    };
    // Starts the first week the way a menu would: SongToStart picks the song from the stored run,
    // and the result joins its id with the score that was brought along, as in "b 100".
    auto start = [&](GameMode mode) {
        songCatalog.SetGameMode(mode);
        songRun.StartGame(mode, songRun.SongToStart(0)->id, false);
        return songCatalog.GetCurrentSong()->id + " " + std::to_string(scores.currentScore);
    };
    EXPECT_EQ(start(GameMode::StoryMode), "a 0");
    win(100);
    EXPECT_EQ(start(GameMode::StoryMode), "b 100");
    EXPECT_EQ(start(GameMode::StoryModeNoteUp), "a 0") << "each story must keep its own weeks";
    EXPECT_EQ(start(GameMode::StoryMode), "b 100");
    // These points are never passed to KeepRun, so they must not show up when the week starts
    // again: the score stays 100, not 107.
    scores.AddScore(7, false); // the song is lost

    // A win in practice goes through the same calls as a real one, yet its 1000 points must
    // neither move the run past b nor raise its score.
    songRun.StartPractice();
    win(1000);
    ASSERT_EQ(ComingPlay::ins->practisedFor, GameMode::StoryMode);
    EXPECT_EQ(songCatalog.GetCurrentSong()->id, "b");
    EXPECT_EQ(start(GameMode::StoryMode), "b 100");
    win(20);
    EXPECT_EQ(start(GameMode::StoryMode), "c 120");
    EXPECT_EQ(scores.weekScore, 120);
    // Song c is the last one of w0, so this win ends the week and its run; the next start is at a
    // with no points.
    win(3);
    EXPECT_EQ(start(GameMode::StoryMode), "a 0") << "a finished week must start from its beginning";

    // The run now points to b with 50 points. The list is copied before b is erased, so the
    // catalog still holds the old list until PrepareListSong replaces it, as when new data arrives
    // during a run.
    win(50);
    auto newer = std::make_shared<SongData>(*songCatalog.songData);
    std::erase(newer->listSong, songCatalog.GetSong("b"));
    songCatalog.PrepareListSong(newer);
    EXPECT_EQ(start(GameMode::StoryMode), "c 50")
        << "without song b in a newer list, the week must continue at the next song";
}

TEST_F(Runs, NextGoesThroughTheListOfTheChoice)
{
    Make({"a:w0", "b:w0", "c:w0", "d:w1"});
    SongRun& songRun = *SongRun::ins;
    // The entry "text_notice" is no song of the catalog and must be skipped, so a leads to d. The
    // last entry leads back to the first, so b leads to a. Song c isn't in this list and goes on
    // in the order of the mode, to d.
    ComingPlay::ins->songsInTurn = {"a", "text_notice", "d", "b"};
    const std::pair<const char*, const char*> next[] = {{"a", "d"}, {"d", "b"}, {"b", "a"}, {"c", "d"}};
    for (const auto& [song, other] : next) {
        songRun.StartGame(GameMode::FreePlay, song, false);
        EXPECT_EQ(songRun.NextSong()->id, other) << song;
    }
    ComingPlay::ins->songsInTurn = {"b"};
    songRun.StartGame(GameMode::FreePlay, "b", false);
    EXPECT_EQ(songRun.NextSong()->id, "c") << "if the list has only this song, the next one of the mode must follow";
    songRun.StartGame(GameMode::StoryMode, "a", false);
    EXPECT_EQ(songRun.NextSong()->id, "b") << "a story must keep its own order";
}

// Going on with NextSong and StartGame must also work when the next song is a web game. Data of
// another game is already present, so the test fails if StartGame keeps it instead of naming b.
TEST_F(Runs, NextOpensTheWebGameThatIsNamed)
{
    Make({"a:w0", "b:w1"});
    SongCatalog::ins->GetSong("b")->gameType = SongGameType::TUVO_HTML;
    ComingPlay::ins->html5GameData = std::make_shared<Html5GameData>(); // of a web game that was played before
    SongRun::ins->StartGame(GameMode::FreePlay, "a", false);
    SongRun::ins->StartGame(GameMode::FreePlay, SongRun::ins->NextSong()->id, false);
    EXPECT_EQ(ComingPlay::ins->html5GameData->bannerId, "b");
}

TEST_F(Runs, HowHardIsRemembered)
{
    const std::vector<std::string> songs = {"a:w0", "b:w0", "c:w1"};
    // Imitates a restart of the game: the controller is destroyed and built again while the stored
    // settings stay. It must be gone before Make runs, and a ModeChoice from before a restart must
    // not be used afterwards.
    auto start = [&]() -> ModeChoice& {
        if (LevelController::ins)
            DestroyNow(&LevelController::ins->GetObject());
        Make(songs);
        SongCatalog::ins->SetGameMode(GameMode::StoryMode);
        return *ModeChoice::ins;
    };
    EXPECT_EQ(start().gameDifficultMode, Difficulty::normal);
    ModeChoice::ins->ChooseDifficulty(Difficulty::hard);
    ModeChoice::ins->SetDifficultyForNextPlay(Difficulty::hell);
    EXPECT_EQ(start().gameDifficultMode, Difficulty::hard)
        << "a difficulty that was set for one play must not be stored";

    // Starts a run of w0 on hard and stores it before easy is chosen. After the restart b belongs
    // to that run and stays hard, while c is in w1, which has no run, and takes the new choice.
    SongRun::ins->StartGame(GameMode::StoryMode, "a", false);
    SongRun::ins->KeepRun(SongCatalog::ins->GetNextSong());
    ModeChoice::ins->ChooseDifficulty(Difficulty::easy);
    start();
    auto difficulty = [](const char* song) { return SongRun::ins->DifficultyOf(*SongCatalog::ins->GetSong(song)); };
    EXPECT_EQ(difficulty("b"), Difficulty::hard) << "a week must continue with the difficulty with which it began";
    EXPECT_EQ(difficulty("c"), Difficulty::easy);
    // Gives the run of the first week the difficulty chosen now, which is the way to change a week
    // that has already begun.
    SongRun::ins->ChangeDifficultyOfRun(0);
    EXPECT_EQ(difficulty("b"), Difficulty::easy);
    StoredSettings().SetText("week-run-StoryMode-w0", "10,10,b");
    EXPECT_EQ(SongRun::ins->SongToStart(0)->id, "b") << "runs that earlier versions stored must be read";
}

TEST_F(Runs, TheNextWeekGoesOnWhereItWasLeft)
{
    Make({"a:w0", "b:w1", "c:w1"});
    Weeks::ins->UnlockToWeek(1);
    Scores& scores = *Scores::ins;
    SongRun& songRun = *SongRun::ins;
    auto win = [&](const char* song, int points) {
        songRun.StartGame(GameMode::StoryMode, song, false);
        scores.AddScore(points, false);
        songRun.KeepRun(SongCatalog::ins->GetNextSong());
    };
    // The run of w1 is stored first, with 5 points and c as its next song. Winning a then ends w0,
    // and NextSong must lead to c, not to b, the first song of w1.
    win("b", 5);
    win("a", 100);
    ASSERT_EQ(songRun.NextSong()->id, "c");
    songRun.ContinueGame(GameMode::StoryMode, "c", false);
    // The totals come from the stored run of w1; the 100 points won in w0 must not be added to
    // them.
    EXPECT_EQ(scores.currentScore, 5);
    EXPECT_EQ(scores.weekScore, 5);
}

TEST_F(Runs, GoesOnAndBack)
{
    Make({"a:w0", "b:w1", "c:w2"});
    SongRun& songRun = *SongRun::ins;
    songRun.StartGame(GameMode::FreePlay, "a", false);
    // Before the first song there is nothing, so the result is null; after the last one, below,
    // NextSong returns that last song itself.
    EXPECT_FALSE(songRun.PreviousSong());
    EXPECT_EQ(songRun.NextSong()->id, "b");
    SongCatalog& songCatalog = *SongCatalog::ins;
    EXPECT_EQ(songCatalog.GetCurrentSong()->id, "a") << "NextSong must not change the current song";
    songRun.StartGame(GameMode::FreePlay, "c", false);
    EXPECT_EQ(songRun.NextSong()->id, "c");
    EXPECT_EQ(songRun.PreviousSong()->id, "b");
    // PreviousSong has made b the current song. With the number of shown weeks limited to 1,
    // nothing follows it, and NextSong returns null instead of repeating a song.
    Set(GameConfig::MAX_WEEK_SHOW_IN_GAME, 1);
    EXPECT_FALSE(songRun.NextSong());

    songRun.ChangeWeek(1);
    EXPECT_EQ(songCatalog.GetCurrentSong()->id, "b");
    // An unknown id falls back to the first song of the list, index 0.
    songRun.ChangeLevelId("nobody");
    EXPECT_EQ(songCatalog.currentSongId, 0);
}

TEST_F(Runs, AnyScreenLeadsToASong)
{
    // The world advances only through Frames here, so the test decides when a pending change of
    // song takes place. This is switched off again at the end because the world is shared with
    // other tests.
    World::Get().SetStepped(true);
    Make({"a:w0", "b:w1"});
    SongCatalog& songCatalog = *SongCatalog::ins;
    songCatalog.SetGameMode(GameMode(99)); // this mode has no scene, so the scene doesn't change
    SongRun::ins->GoToLevel("b");          // starts no song, because there is no SceneController
    Frames(60);
    EXPECT_EQ(songCatalog.GetCurrentSong()->id, "a");
    // The order matters: after the first pass b is the current song, so the second one shows that
    // an unknown id selects the first song and doesn't just leave the current one.
    for (auto [id, song] : {std::pair("b", "b"), std::pair("nobody", "a")}) {
        Ref<SceneController> screen = CreateObject("Screen")->Add<SceneController>();
        SongRun::ins->GoToLevel(id);
        Frames(60);
        EXPECT_EQ(songCatalog.GetCurrentSong()->id, song);
        DestroyNow(&screen->GetObject());
    }
    World::Get().SetStepped(false);
}

TEST_F(Runs, SongsOfAWeekAreExchanged)
{
    Make({"a:w0", "b:w1", "c:w1", "d:w2"});
    // The cases build on each other. The first replaces b and c, the songs of w1, by d and a,
    // which gives "a d a d": a song may stand in two weeks, and unknown ids are skipped. The next
    // three must change nothing. The last replaces the whole list, skips empty names, and finds b
    // and c although the list no longer contains them.
    const std::pair<const char*, const char*> cases[] = {
        {"w1:d,nobody,a", "a d a d"}, {"w9:a", "a d a d"}, // there is no such week
        {"nonsense", "a d a d"},      {"", "a d a d"},     {"all:c,,b,", "c b"},
    };
    for (auto [text, songs] : cases) {
        SongCatalog::ins->ChangeListSongWeek(text);
        EXPECT_EQ(Ids(SongCatalog::ins->listSong), songs) << text;
    }
}

TEST_F(ScoresTest, AddUpAndAreKept)
{
    struct Case {
        GameMode mode;
        const char* event;
        bool isBot, isCustom;
        std::string stored; ///< best scores of the run, of week w1, and of song b in the mode that lists it
    };
    // The scores are 10 for a, 30 for b and 20 for c. The run therefore has 60, week w1 has 30 +
    // 20 = 50, and song b has 30. Custom songs, the bot and practice store nothing.
    const Case cases[] = {
        {GameMode::FreePlay, "", false, false, "60 50 30"},
        {GameMode::StoryMode, "", false, false, "60 50 30"},
        {GameMode::StoryModeNoteUp, "", false, false, "60 50 30"},
        {GameMode::FreePlayNoteUp, "e-", false, false, "60 50 30"},
        {GameMode::Food, "", false, false, "60 50 0"}, // plays only parts of songs
        {GameMode::FreePlay, "", false, true, "0 0 0"},
        {GameMode::FreePlay, "", true, false, "0 0 0"},
        {GameMode::PracticeFreePlay, "", false, false, "0 0 0"},
    };
    for (const Case& play : cases) {
        // Without this, the bests of an earlier case would still be there and hide that a later
        // one stores nothing.
        StoredSettings().EraseAll();
        LevelController& levels = Make({"a:w0", "b:w1", "c:w1"});
        Scores& scores = *Scores::ins;
        ModeChoice::ins->eventId = play.event;
        SongRun::ins->StartGame(play.mode, "a", false);
        // Must follow StartGame, which clears the bot for a new play.
        ComingPlay::ins->isBotPlay = play.isBot;
        for (auto [index, score] : {std::pair(0, 10), std::pair(1, 30), std::pair(2, 20)}) {
            // Sets the index directly, because another StartGame would reset the totals that are
            // to add up over the three songs.
            SongCatalog::ins->currentSongId = index;
            scores.AddScore(score, play.isCustom);
        }
        std::string event = play.event;
        // Bests of songs are kept under the mode that lists the song, so a song played in a story
        // is looked up there, while the totals of run and week stay under the played mode.
        const GameMode songMode = ListedMode(play.mode);
        EXPECT_EQ(std::to_string(PlayerDataPrefs::GetHighScore(play.mode, event + "mode-story")) + " " +
                      std::to_string(PlayerDataPrefs::GetHighScore(play.mode, event + "week-w1")) + " " +
                      std::to_string(PlayerDataPrefs::GetHighScore(songMode, event + "b")),
                  play.stored)
            << NameOf(play.mode);
        // A custom song still counts in the running totals, although nothing of it is stored; the
        // bot and practice don't even count there.
        bool isCounted = !play.isBot && play.mode != GameMode::PracticeFreePlay;
        EXPECT_EQ(scores.currentScore, isCounted ? 60 : 0);
        EXPECT_EQ(scores.weekScore, isCounted ? 50 : 0);
        // The last number is the best of song b. It is 0 for Food as well, although that mode
        // stores its totals.
        const bool isKept = !play.stored.ends_with(" 0");
        // In a story GetHighScore gives the best total of the run, 60; elsewhere it gives the best
        // of the song, 30.
        EXPECT_EQ(scores.GetHighScore(0, "b"), !isKept ? 0 : ModeChoice::ins->IsStoryMode() ? 60 : 30);
        DestroyNow(&levels.GetObject());
    }
}

TEST_F(ScoresTest, OnlyAPlayThatRaisedTheBestHasANewOne)
{
    struct Case {
        GameMode mode;
        std::vector<std::pair<int, bool>> plays; ///< points, and whether they are a new best
    };
    // The settings aren't erased between the cases, so their order matters: the story leaves 100
    // as the best of song a, which is why 90 isn't a new best in free play but 101 is. In the
    // story, 30 points are one because the total rises from 100 to 130.
    const Case cases[] = {
        {GameMode::StoryMode, {{100, true}, {0, false}, {30, true}}}, // the total score of the run counts
        // The best score of the song counts, also if it was reached in the story.
        {GameMode::FreePlay, {{90, false}, {0, false}, {101, true}, {30, false}}},
        {GameMode::PracticeFreePlay, {{100, false}}},
    };
    for (const Case& play : cases) {
        SCOPED_TRACE(NameOf(play.mode));
        LevelController& levels = Make({"a:w0"});
        SongRun::ins->StartGame(play.mode, "a", false);
        for (const auto& [points, isBest] : play.plays) {
            Scores::ins->AddScore(points, false);
            // The flag must be set anew by each AddScore; otherwise the true of the first play
            // would remain after the one with 0 points.
            EXPECT_EQ(DataTransaction::Instance().hasNewBest, isBest) << points << " points";
        }
        DestroyNow(&levels.GetObject());
    }
}

TEST_F(ScoresTest, AReplayTakesTheSongsScoreBack)
{
    Make({"a:w0", "b:w0"});
    SongRun& songRun = *SongRun::ins;
    songRun.StartGame(GameMode::StoryMode, "a", false);
    Scores& scores = *Scores::ins;
    scores.AddScore(100, false);
    songRun.ContinueGame(GameMode::StoryMode, "b", false);
    scores.AddScore(30, false);
    // The totals stand at 130 here. Replaying b takes back its 30 points and leaves the 100 that
    // were won with a.
    EXPECT_EQ(songRun.ReplaySong()->id, "b");
    EXPECT_EQ(scores.currentScore, 100);
    EXPECT_EQ(scores.weekScore, 100);
    // With no points for the current song there is nothing to take back, so a second replay must
    // not lower the total again.
    DataTransaction::Instance().songScore = 0; // as if the player starts the song again and leaves it
    songRun.ReplaySong();
    EXPECT_EQ(scores.currentScore, 100);

    // In free play no earlier song counts towards the play, so a replay starts from zero.
    SongCatalog::ins->SetGameMode(GameMode::FreePlay);
    songRun.ReplaySong();
    EXPECT_EQ(scores.currentScore + scores.weekScore, 0);
}

TEST_F(ScoresTest, AClearedWeekPaysCoins)
{
    // These are the amounts per song for normal, easy, hard and hell. They differ in their number
    // of digits, so a sum shows which of them went into it.
    Set(GameConfig::NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR, 20);
    Set(GameConfig::NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR_EASY, 1);
    Set(GameConfig::NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR_HARD, 300);
    Set(GameConfig::NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR_HELL, 4000);
    Set(GameConfig::IS_COIN_SYSTEM_ENABLED, 1);
    Make({"a:w0", "b:w1", "c:w1", "d:w1"});
    SongCatalog& songCatalog = *SongCatalog::ins;
    // A song can have its own bonus, which replaces the general one for that difficulty. A bonus
    // of 0 counts as set, so d pays nothing on hell.
    songCatalog.GetSong("b")->numCoinBonusNormal = 10;
    songCatalog.GetSong("d")->numCoinBonusNormal = 5;
    songCatalog.GetSong("d")->numCoinBonusHell = 0;
    Weeks::ins->currentWeek = 1;
    // Week w1 has three songs: easy gives 3 * 1 = 3, normal 10 + 20 + 5 = 35, hard 3 * 300 = 900,
    // and hell 4000 + 4000 + 0 = 8000.
    const int coins[] = {3, 35, 900, 8000};
    Scores& scores = *Scores::ins;
    for (int difficulty = 0; difficulty < 4; ++difficulty) {
        ModeChoice::ins->gameDifficultMode = Difficulty(difficulty);
        EXPECT_EQ(scores.GetCoinBonusWhenClearWeek(), coins[difficulty]);
    }
    ModeChoice::ins->gameDifficultMode = Difficulty::normal;
    scores.weekScore = 9;
    scores.ClearWeek();
    EXPECT_EQ(scores.weekScore, 0);
    GameConfig::IS_COIN_SYSTEM_ENABLED = 0;
    EXPECT_EQ(scores.GetCoinBonusWhenClearWeek(), 0);
}

TEST_F(ScoresTest, OfEarlierVersionsAreFoundAgain)
{
    // The old key holds the index of the week, the new one its id. It is stored before Make, which
    // does the conversion; index 1 is the week "other".
    PlayerDataPrefs::TrySetHighScore(GameMode::StoryMode, "week-1", 70);
    Make({"a:w0", "b:other"});
    EXPECT_EQ(PlayerDataPrefs::GetHighScore(GameMode::StoryMode, "week-other"), 70);
    // A higher score under the old key would win if the conversion ran again, so the unchanged 70
    // shows that it runs only once.
    PlayerDataPrefs::TrySetHighScore(GameMode::StoryMode, "week-1", 80);
    Scores::ins->ConvertHighScoreOldToNew();
    EXPECT_EQ(PlayerDataPrefs::GetHighScore(GameMode::StoryMode, "week-other"), 70);
}

TEST_F(ScoresTest, WhatIsWonInAnEventStandsInTheLists)
{
    // The key joins the event id "encore" and the song id "a".
    PlayerDataPrefs::TrySetHighScore(GameMode::EventMode, "encorea", 70); // stored by an earlier version
    PlayerDataPrefs::TrySetRating("a", Difficulty::hard, 4, GameMode::EventMode);
    StoredSettings().SetInt("IsConvertHighScoreOldToNew", 1);
    auto data = std::make_shared<SongData>();
    data->AddSong("a", "", "", "a");
    data->eventDataMasters.push_back(std::make_shared<EventDataMaster>());
    data->eventDataMasters.back()->eventId = "encore";
    Make(data);
    EXPECT_EQ(PlayerDataPrefs::GetHighScore(GameMode::FreePlay, "a"), 70);
    EXPECT_EQ(PlayerDataPrefs::GetRating("a", Difficulty::hard, GameMode::FreePlay), 4);
    EXPECT_TRUE(PlayerDataPrefs::IsHighScoreConverted());

    ModeChoice::ins->gameMode = GameMode::EventMode;
    ModeChoice::ins->eventId = "encore";
    // The 70 taken over from the event is the best to beat, so 60 isn't a new one. Afterwards the
    // list has 90, not 150: the points of one play count for a song, not the sum of the plays.
    for (const auto& [points, isBest] : {std::pair(60, false), {90, true}}) {
        Scores::ins->AddScore(points, false);
        EXPECT_EQ(DataTransaction::Instance().hasNewBest, isBest);
    }
    EXPECT_EQ(PlayerDataPrefs::GetHighScore(GameMode::FreePlay, "a"), 90);
}

TEST_F(ScoresTest, BestsOfModesWithoutAListAreMovedToTheList)
{
    Settings& settings = StoredSettings();
    settings.SetInt("IsConvertHighScoreOldToNew", 2);
    // When both modes have a best, the higher one must remain: 777 replaces 500, but 60 doesn't
    // replace 90. The song "from-a-server" isn't in the list given to Make, so the conversion has
    // to go by the stored keys and not by the catalog.
    settings.SetInt("high_score_FreePlayNoteUp_from-a-server", 777);
    settings.SetInt("high_score_FreePlay_from-a-server", 500);
    settings.SetInt("high_score_FreePlayNoteUpLandscape_a", 60);
    settings.SetInt("high_score_FreePlayLandscape_a", 90);
    settings.SetInt("high_score_FreePlayNoteUp_mode-story", 9000);
    settings.SetInt("Rating_FreePlayNoteUp_from-a-server_hell", 5);
    settings.SetInt("Rating_StoryMode_a_easy", 3);
    Make({"a:w0"});
    EXPECT_EQ(PlayerDataPrefs::GetHighScore(GameMode::FreePlay, "from-a-server"), 777);
    EXPECT_EQ(PlayerDataPrefs::GetHighScore(GameMode::FreePlayLandscape, "a"), 90);
    EXPECT_EQ(PlayerDataPrefs::GetHighScore(GameMode::FreePlay, "mode-story"), 0)
        << "a total of the story must not become a song's best score";
    EXPECT_EQ(PlayerDataPrefs::GetRating("from-a-server", Difficulty::hell, GameMode::FreePlay), 5);
    EXPECT_EQ(PlayerDataPrefs::GetRating("a", Difficulty::easy, GameMode::FreePlay), 3);
}

TEST_F(ScoresTest, ABestOneIsPostedUntilItIsTaken)
{
    struct Post {
        std::string song;
        float score;
        std::function<void(bool)> answer;
    };
    std::vector<Post> posts;
    // Stands in for the server: it records each post and keeps the answer function, so the test
    // chooses when a post succeeds or fails.
    Set(Scores::postSongScore, [&](SongRef song, GameMode mode, float score, std::function<void(bool)> answer) {
        posts.push_back({song->id + "/" + std::string(NameOf(mode)), score, answer});
    });
    Set(GameConfig::IS_ENABLE_SONG_LEADERBOARD, 1);
    Set(GameConfig::IS_CALL_API_REQUEST, 1);
    Make({"tutorial:w0", "b:w0"});
    // Returns the number of all posts so far, not only those of this play, so an unchanged number
    // means that nothing was sent.
    auto play = [&](GameMode mode, const char* song, int score) {
        SongRun::ins->StartGame(mode, song, false);
        Scores::ins->AddScore(score, false);
        return posts.size();
    };
    EXPECT_EQ(play(GameMode::FreePlay, "b", 10), 0u) << "must not be sent for a player without a name";
    ApplicationStorageFactory::Instance().PlayerSettingStorage.SetPlayerName("Pip");
    EXPECT_EQ(play(GameMode::FreePlay, "tutorial", 10), 0u) << "must not be sent for the tutorial";
    EXPECT_EQ(play(GameMode::Food, "b", 90), 0u) << "must not be sent for this mode";
    // This play has only 5 points, but the best of 10 from the play without a name was never sent.
    // It is that best which goes out, under the mode that lists the song.
    ASSERT_EQ(play(GameMode::StoryMode, "b", 5), 1u);
    EXPECT_EQ(posts[0].song, "b/FreePlay");
    EXPECT_EQ(posts[0].score, 10);
    // After a refusal the best still counts as unsent, so even a play with 1 point sends it again.
    // Once it is taken, equalling it with 10 sends nothing, and only 11 leads to a third post.
    posts[0].answer(false);
    ASSERT_EQ(play(GameMode::FreePlay, "b", 1), 2u);
    posts[1].answer(true);
    EXPECT_EQ(play(GameMode::FreePlay, "b", 10), 2u);
    EXPECT_EQ(play(GameMode::FreePlay, "b", 11), 3u);
}
