/*
 * Tests the objects that choose and run a level: mode, song list, weeks, scores and the run
 * itself. They belong to one level controller that survives scene changes and are reached through
 * static pointers, so a test builds a catalogue with Make, changes one of them and asks another.
 * The first tests cover the scene and the rules of each mode. The later ones cover what must stay
 * the same when a configuration or a new song list arrives in the middle of a play and is only
 * taken over in a menu.
 */
#include "engine/app/RemoteValues.h"
#include "game/content/Html5GameData.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/RemoteConfig.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SceneController.h"
#include "game/levels/Scores.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/levels/WeekStage.h"
#include "game/levels/Weeks.h"
#include "tests/game/levels/TestLevels.h"

#include <map>

using namespace engine;
using namespace rvx;
using namespace test;

using Levels = LevelTest;

TEST_F(Levels, EachModeHasItsScene)
{
    Make({"a:w0"});
    // Only modes with a scene of their own are listed; for the others the loop expects "Game".
    const std::map<GameMode, std::string> scenes = {
        {GameMode::Challenge, "GameChallenge"},
        {GameMode::BrindleFreePlay, "BrindleGame"},
        {GameMode::FreePlayShottingGame, "ShottingGame"},
        {GameMode::CharacterTest, "GameCharTestSimulator"},
        {GameMode::FreePlayNoteUp, "GameDownToUp"},
        {GameMode::StoryModeNoteUp, "GameDownToUp"},
        {GameMode::TwoJivler, "GameTwoJivler"},
        {GameMode::Food, "GameFood"},
        {GameMode::CharacterTestV2, "GameCharTestSimulatorV2"},
        {GameMode::FreePlayLandscape, "GameLandscape"},
        {GameMode::FreePlayNoteUpLandscape, "GameDownToUpLandscape"},
    };
    ModeChoice& modeChoice = *ModeChoice::ins;
    SongRun& songRun = *SongRun::ins;
    for (int mode = 0; mode < GameModeCount; ++mode) {
        modeChoice.gameMode = GameMode(mode);
        const auto own = scenes.find(modeChoice.gameMode);
        EXPECT_EQ(songRun.GetSceneGameName(), own == scenes.end() ? "Game" : own->second)
            << NameOf(modeChoice.gameMode);
    }
    // A number outside the enumeration has no scene name, so the number itself is appended.
    modeChoice.gameMode = GameMode(99);
    EXPECT_EQ(songRun.GetSceneGameName(), "Game99");

    // In a challenge the second mode field chooses the scene.
    modeChoice.gameMode = GameMode::Challenge;
    modeChoice.gameModeChallenge = GameMode::FreePlayNoteUp;
    EXPECT_EQ(songRun.GetSceneGameName(), "GameChallengeDownToUp");
    modeChoice.gameModeChallenge = GameMode::Food;
    EXPECT_EQ(songRun.GetSceneGameName(), "GameChallengeFood");
    // Free play and story share the plain challenge scene, so they add nothing to its name.
    const std::pair<GameMode, const char*> challenges[] = {
        {GameMode::FreePlay, "GameChallenge"},
        {GameMode::StoryMode, "GameChallenge"},
        {GameMode::EventMode, "GameChallengeEventMode"},
        {GameMode::BrindleFreePlay, "GameChallengeBrindle"},
        {GameMode::FreePlayShottingGame, "GameChallengeShooting"},
        {GameMode::StoryModeNoteUp, "GameChallengeStoryModeNoteUp"},
    };
    for (auto [mode, scene] : challenges) {
        modeChoice.gameModeChallenge = mode;
        EXPECT_EQ(songRun.GetSceneGameName(), scene);
    }

    modeChoice.gameMode = GameMode::FreePlay;
    SongCatalog& songCatalog = *SongCatalog::ins;
    // With a single song in the list, index 0 is the current one, and its type now decides over
    // the scene.
    songCatalog.listSong[0]->gameType = SongGameType::TUVO;
    EXPECT_EQ(songRun.GetSceneGameName(), "GameContainer");
    songCatalog.listSong[0]->gameType = SongGameType::TUVO_HTML;
    EXPECT_EQ(songRun.GetSceneGameName(), "GameMusicLoopHtml");
    // The data alone changes nothing; only its web shell flag leads to the other scene.
    ComingPlay::ins->html5GameData = std::make_shared<Html5GameData>();
    EXPECT_EQ(songRun.GetSceneGameName(), "GameMusicLoopHtml");
    ComingPlay::ins->html5GameData->useWebShell = true;
    EXPECT_EQ(songRun.GetSceneGameName(), "GameWebShell");
    // Landscape comes before the web shell: the song's type and the flag are still set, yet the
    // container is chosen.
    modeChoice.gameMode = GameMode::FreePlayLandscape;
    EXPECT_EQ(songRun.GetSceneGameName(), "GameContainerLandscape");
    // Without a song there is no type to look at, and the mode alone decides again.
    songCatalog.listSong.clear();
    EXPECT_EQ(songRun.GetSceneGameName(), "GameLandscape");
}

TEST_F(Levels, QuestionsAboutTheMode)
{
    struct Case {
        const char* name;
        // A pointer to the member function lets one loop ask all questions.
        bool (ModeChoice::*ask)() const;
        std::string modes; ///< the modes in which the answer differs from free play
    };
    const Case cases[] = {
        {"story", &ModeChoice::IsStoryMode, "StoryMode StoryModeNoteUp"},
        {"landscape", &ModeChoice::IsPCMode, "FreePlayLandscape FreePlayNoteUpLandscape"},
        {"own music", &ModeChoice::CanCustomMusicSong, "StoryMode Challenge CharacterTest StoryModeNoteUp Food"},
        {"recommended songs", &ModeChoice::CanShowListSongRecommend,
         "StoryMode EventMode Challenge BrindleFreePlay CharacterTest StoryModeNoteUp TwoJivler Food CharacterTestV2 "
         "FreePlayNoteUpLandscape PracticeFreePlay FreePlayHtml5"},
        {"latency", &ModeChoice::CanShowRecommendAdjustLatencyAudioDialog,
         "Food FreePlayLandscape FreePlayNoteUpLandscape"},
        {"own health", &ModeChoice::IsIgnoreHealthChangeFromTool,
         "BrindleFreePlay FreePlayShottingGame CharacterTest TwoJivler Food CharacterTestV2"},
        {"ghost tapping", &ModeChoice::HasGhostTappingItem,
         "BrindleFreePlay FreePlayShottingGame TwoJivler PracticeFreePlay"},
        {"boost", &ModeChoice::HasDuzorAvozBoostItem, "BrindleFreePlay TwoJivler PracticeFreePlay"},
        {"practice", &ModeChoice::IsPracticeMode, "PracticeFreePlay"},
        {"no other singers", &ModeChoice::IsIgnnoreSubCharacterInMap, "Food"},
    };
    Make({"a:w0"});
    ModeChoice& modeChoice = *ModeChoice::ins;
    for (const Case& question : cases)
        EXPECT_EQ(ModesUnlikeFreePlay([&](GameMode mode) {
                      // The question reads the mode from the object, so it has to be set before
                      // each call.
                      modeChoice.gameMode = mode;
                      return (modeChoice.*question.ask)();
                  }),
                  question.modes)
            << question.name;
    // This function takes the mode as an argument and needs no state, so it is passed on directly.
    EXPECT_EQ(
        ModesUnlikeFreePlay(ModeChoice::GameModeHasSongOption),
        "StoryMode EventMode Challenge BrindleFreePlay FreePlayShottingGame CharacterTest StoryModeNoteUp TwoJivler "
        "Food CharacterTestV2 FreePlayLandscape FreePlayNoteUpLandscape PracticeFreePlay FreePlayHtml5");

    // In a challenge these questions look at the inner mode, but with their own rules:
    // CharacterTestV2 ignores such changes when played alone, and not as a challenge.
    modeChoice.gameMode = GameMode::Challenge;
    modeChoice.gameModeChallenge = GameMode::BrindleFreePlay;
    EXPECT_FALSE(modeChoice.HasGhostTappingItem());
    EXPECT_TRUE(modeChoice.IsIgnoreHealthChangeFromTool());
    modeChoice.gameModeChallenge = GameMode::CharacterTestV2;
    EXPECT_FALSE(modeChoice.IsIgnoreHealthChangeFromTool());
}

TEST_F(Levels, TheDifficultyOfAModeLastsUntilTheNextMenu)
{
    Make({"a:w0"});
    auto open = [](const char* scene) {
        // The controller is created within the switch, so that it belongs to the new scene and
        // reacts to that scene's name.
        World::Get().SwitchScene(scene, [] { CreateObject("Screen")->Add<SceneController>(); });
        Frames();
    };
    open("ModeSelect5");
    // Easy is the player's own choice. The first call below remembers it, and the menu brings it
    // back.
    ModeChoice::ins->gameDifficultMode = Difficulty::easy;
    ModeChoice::ins->SetDifficultyForNextPlay(Difficulty::hard);
    ModeChoice::ins->SetDifficultyForNextPlay(
        Difficulty::hell); // setting it twice must not replace the player's own difficulty
    // The result screen keeps the difficulty too; only a menu ends it.
    for (const char* scene : {"GameFood", "GameResult"}) {
        open(scene);
        EXPECT_EQ(ModeChoice::ins->gameDifficultMode, Difficulty::hell) << scene;
    }
    open("ModeSelect5");
    EXPECT_EQ(ModeChoice::ins->gameDifficultMode, Difficulty::easy);
    ModeChoice::ins->gameDifficultMode = Difficulty::normal;
    open("Home");
    EXPECT_EQ(ModeChoice::ins->gameDifficultMode, Difficulty::normal)
        << "the player's own difficulty must only be restored once";
}

TEST_F(Levels, TheFirstOneStays)
{
    LevelController& levels = Make({"a:w0", "b:w0"});
    // Index 1 is song "b"; the end of the test looks for it after the scene change.
    SongCatalog::ins->currentSongId = 1;
    auto events = std::make_shared<SongData>();
    Ref<Object> again = CreateObject("Again");
    // The object stays inactive until both components and the event songs are in place, so that
    // nothing starts half built.
    again->SetActive(false);
    again->Add<SongCatalog>()->eventSongData = events;
    again->Add<LevelController>();
    again->SetActive(true);
    // A second controller gives way and is destroyed on activation, which empties the reference.
    EXPECT_FALSE(again);
    EXPECT_EQ(LevelController::ins.Get(), &levels);
    // The first one still takes over the event songs that the second brought along.
    EXPECT_EQ(SongCatalog::ins->eventSongData, events);

    World::Get().SwitchScene("Next", [] {});
    Frames();
    ASSERT_TRUE(SongCatalog::ins);
    EXPECT_EQ(SongCatalog::ins->GetCurrentSong()->id, "b");
}

TEST_F(Levels, WithoutSongsNothingBreaks)
{
    // The catalogue exists but is empty, and the list for the character test is missing
    // altogether.
    Make(std::make_shared<SongData>());
    SongCatalog& songCatalog = *SongCatalog::ins;
    songCatalog.songDataCharacterTest = nullptr;
    // Every mode is started, since each may choose its songs in another way. The calls must return
    // null or false, or simply come back.
    for (int mode = 0; mode < GameModeCount; ++mode) {
        SongRun& songRun = *SongRun::ins;
        songRun.StartGame(GameMode(mode), "", false);
        Scores::ins->AddScore(10, false);
        EXPECT_FALSE(songRun.ReplaySong());
        EXPECT_FALSE(songRun.NextSong());
        EXPECT_FALSE(songRun.PreviousSong());
        EXPECT_FALSE(songCatalog.GetSongByIndex(3));
        EXPECT_FALSE(songCatalog.SetRandomSong());
        EXPECT_FALSE(songRun.IsClearWeek());
        // Without songs there are no weeks, and the highest week is 0 rather than negative.
        EXPECT_EQ(Weeks::ins->GetMaxWeek(), 0);
        songRun.ChangeWeek(0);
        songRun.NextLevel();
    }
    bool isDone = false;
    // With nothing to load, the callback must still come, and before the call returns, or a caller
    // would wait forever.
    WeekStage::ins->LoadMapData({}, [&](bool done) { isDone = done; });
    EXPECT_TRUE(isDone);
}

namespace {

/// Configuration values that arrive when the test sets `isReady`.
struct LateValues : RemoteValues {
    // A reference, because the test changes its flag after this object has been handed over.
    bool& isReady;
    explicit LateValues(bool& isReady) : isReady(isReady) {}
    bool IsReady() const override { return isReady; }
    std::optional<std::string> Value(std::string_view key) const override
    {
        // Week w2 goes before w1, and w0 isn't named at all.
        if (key == "LMODIS")
            return "w2,w1";
        if (key == "DGDMODE")
            return "0";
        // An empty result means that there is no value for this key.
        return {};
    }
};

class LateConfiguration : public LevelTest {
protected:
    LateConfiguration()
    {
        // The state before the arrival: no order of weeks, and 1, which is the normal difficulty.
        Set(GameConfig::LIST_MOD_ID_SORTED, "");
        Set(GameConfig::DEFAULT_GAME_DIFFICULT_MODE, 1);
        World::Get().SetStepped(true);
        // The source must be started before the component that reads from it is created.
        RemoteValues::Start(std::make_unique<LateValues>(isReady));
        config = CreateObject("RemoteConfig")->Add<RemoteConfig>();
    }
    ~LateConfiguration() override
    {
        World::Get().SetStepped(false);
        DestroyNow(&config->GetObject());
        // The current source refers to a member that is about to go. Once its reader is destroyed,
        // it is replaced by one whose flag is static and stays valid.
        static bool never = false;
        RemoteValues::Start(std::make_unique<LateValues>(never));
    }
    void OpenScene(const std::string& name)
    {
        World::Get().SwitchScene(name, [] {});
        Frames();
    }
    void Arrive()
    {
        isReady = true;
        Frames(2);
    }

    bool isReady = false;
    Ref<RemoteConfig> config;
};

} // namespace

TEST_F(LateConfiguration, LeavesAPlayAlone)
{
    Make({"a:w0", "b:w1", "c:w1", "d:w2"});
    Weeks& weeks = *Weeks::ins;
    // Week 1 is w1 with the songs b and c.
    weeks.currentWeek = 1;
    SongRun::ins->StartGame(GameMode::StoryMode, "b", false);
    SongCatalog& songCatalog = *SongCatalog::ins;
    // The values arrive while the play runs. The result screen must keep everything too, since the
    // play isn't over for the player.
    for (const char* scene : {"GameLandscape", "GameResult"}) {
        OpenScene(scene);
        Arrive();
        EXPECT_EQ(songCatalog.GetCurrentSong()->id, "b");
        EXPECT_EQ(ModeChoice::ins->gameDifficultMode, Difficulty::normal);
        EXPECT_EQ(weeks.currentWeek, 1);
        EXPECT_EQ(Ids(songCatalog.listSong), "a b c d");
    }
    Scores::ins->AddScore(100, false);
    // The score is stored under the id of the week and not its number, so a new order can't move
    // it to another week.
    EXPECT_EQ(PlayerDataPrefs::GetHighScore(GameMode::StoryMode, "week-w1"), 100);

    // The next menu shows the new order, with the same song and week.
    ASSERT_TRUE(songCatalog.CanUpdateListSongInScene("ModeSelect5"));
    // A game scene must refuse the update that the menu allows.
    EXPECT_FALSE(songCatalog.CanUpdateListSongInScene("GameLandscape"));
    OpenScene("ModeSelect5");
    songCatalog.UpdateListSong();
    // d is from w2, b and c are from w1, and a comes last because its week isn't named in the
    // order.
    EXPECT_EQ(Ids(songCatalog.listSong), "d b c a");
    EXPECT_EQ(songCatalog.GetCurrentSong()->id, "b");
    EXPECT_EQ(weeks.GetWeekIdByWeek(weeks.currentWeek), "w1");
    // The week score remembers its week by number, so it must follow when the numbers change.
    EXPECT_EQ(Scores::ins->weekScoreWeek, weeks.currentWeek);
    // The default 0 has arrived as well, but this update doesn't change the difficulty.
    EXPECT_EQ(ModeChoice::ins->gameDifficultMode, Difficulty::normal);
}

TEST_F(LateConfiguration, ANewListOfSongsWaitsForTheEndOfAPlay)
{
    Make({"a:w0", "b:w1", "c:w1"});
    SongRun& songRun = *SongRun::ins;
    songRun.StartGame(GameMode::FreePlay, "b", false);
    SongCatalog& songCatalog = *SongCatalog::ins;
    // A copy of the list, so that removing "b" below doesn't touch the catalogue in use.
    auto arrived = std::make_shared<SongData>(*songCatalog.songData);
    // The removed song is the very one that is being played.
    arrived->listSong.erase(arrived->listSong.begin() + 1);
    OpenScene("Game");
    songCatalog.TakeNewSongs(arrived);
    // Neither the event nor the change of mode may bring in the waiting list, or the current song
    // would vanish.
    config->onRemoteConfigLoad.Raise();
    songCatalog.SetGameMode(GameMode::PracticeFreePlay); // as the result screen does
    EXPECT_EQ(songCatalog.GetCurrentSong()->id, "b");
    // The old list a, b, c is still in use, so c follows b.
    EXPECT_EQ(songRun.NextSong()->id, "c");
    OpenScene("ModeSelect5");
    songCatalog.UpdateListSong();
    EXPECT_EQ(Ids(songCatalog.listAllSongs), "a c");

    // An open menu keeps the songs that it shows.
    for (const char* scene : {"EventRegular", "ModeSelect5"}) {
        OpenScene(scene);
        songCatalog.TakeNewSongs(std::make_shared<SongData>());
        EXPECT_EQ(Ids(songCatalog.listAllSongs), "a c");
    }
    // The player can still start a song that the open menu offered.
    songRun.StartGame(GameMode::FreePlayNoteUp, "c", false);
    EXPECT_EQ(songCatalog.GetCurrentSong()->id, "c");
    OpenScene("Home");
    // The empty list that has waited since then is taken over now.
    songCatalog.UpdateListSong();
    EXPECT_TRUE(songCatalog.listAllSongs.empty());
    // In Home no update call is needed.
    songCatalog.TakeNewSongs(arrived);
    EXPECT_EQ(Ids(songCatalog.listAllSongs), "a c")
        << "a new list must be used at once if no screen with songs is open";
}

TEST_F(LateConfiguration, SetsTheDifficultyThatNobodyHasChosen)
{
    OpenScene("Home");
    // Hard is a choice of the player and must stay. Normal equals the default 1, so it counts as
    // not chosen and follows the new default 0 to easy.
    for (Difficulty chosen : {Difficulty::hard, Difficulty::normal}) {
        LevelController& levels = Make({"a:w0", "b:w1", "d:w2"});
        SongCatalog& songCatalog = *SongCatalog::ins;
        songCatalog.currentSongId = songCatalog.GetCurrentSongIndex("b");
        ModeChoice::ins->gameDifficultMode = chosen;
        // The first load runs with the old values, so that the second one brings a real change.
        config->onRemoteConfigLoad.Raise();
        GameConfig::DEFAULT_GAME_DIFFICULT_MODE = 0;
        GameConfig::LIST_MOD_ID_SORTED = "w2";
        config->onRemoteConfigLoad.Raise();
        EXPECT_EQ(ModeChoice::ins->gameDifficultMode, chosen == Difficulty::hard ? Difficulty::hard : Difficulty::easy);
        // Only w2 is named, so d moves to the front and the others keep their order.
        EXPECT_EQ(Ids(songCatalog.listSong), "d a b");
        // "b" moves from index 1 to 2, so the index must be corrected to keep the song.
        EXPECT_EQ(songCatalog.GetCurrentSong()->id, "b");
        // The next round needs a controller of its own, and a second one would give way to this.
        DestroyNow(&levels.GetObject());
        GameConfig::DEFAULT_GAME_DIFFICULT_MODE = 1;
    }
}

TEST_F(LateConfiguration, LeavesTheDifficultyBehindTheOptionsOfASong)
{
    OpenScene("ModeSelect5");
    Make({"a:w0"});
    ModeChoice& modeChoice = *ModeChoice::ins;
    modeChoice.gameDifficultMode = Difficulty::hard;
    // Normal covers the player's hard for one play, and it equals the default. The arrival must
    // not take it for an unchosen difficulty and forget the hard one behind it.
    modeChoice.SetDifficultyForNextPlay(Difficulty::normal);
    config->onRemoteConfigLoad.Raise();
    modeChoice.RestoreDifficulty();
    EXPECT_EQ(modeChoice.gameDifficultMode, Difficulty::hard);
}
