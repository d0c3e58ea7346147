#include "engine/app/RemoteValues.h"
#include "game/content/Html5GameData.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/RemoteConfig.h"
#include "game/levels/SceneController.h"
#include "game/levels/Scores.h"
#include "game/levels/Weeks.h"
#include "tests/game/levels/TestLevels.h"

#include <map>

using namespace engine;
using namespace rvx;
using namespace test;

using Levels = LevelTest;

TEST_F(Levels, EachModeHasItsScene)
{
    LevelController& levels = Make({"a:w0"});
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
    for (int mode = 0; mode < GameModeCount; ++mode) {
        levels.gameMode = GameMode(mode);
        const auto own = scenes.find(levels.gameMode);
        EXPECT_EQ(levels.GetSceneGameName(), own == scenes.end() ? "Game" : own->second) << NameOf(levels.gameMode);
    }
    levels.gameMode = GameMode(99);
    EXPECT_EQ(levels.GetSceneGameName(), "Game99");

    levels.gameMode = GameMode::Challenge;
    levels.gameModeChallenge = GameMode::FreePlayNoteUp;
    EXPECT_EQ(levels.GetSceneGameName(), "GameChallengeDownToUp");
    levels.gameModeChallenge = GameMode::Food;
    EXPECT_EQ(levels.GetSceneGameName(), "GameChallengeFood");
    const std::pair<GameMode, const char*> challenges[] = {
        {GameMode::FreePlay, "GameChallenge"},
        {GameMode::StoryMode, "GameChallenge"},
        {GameMode::EventMode, "GameChallengeEventMode"},
        {GameMode::BrindleFreePlay, "GameChallengeBrindle"},
        {GameMode::FreePlayShottingGame, "GameChallengeShooting"},
        {GameMode::StoryModeNoteUp, "GameChallengeStoryModeNoteUp"},
    };
    for (auto [mode, scene] : challenges) {
        levels.gameModeChallenge = mode;
        EXPECT_EQ(levels.GetSceneGameName(), scene);
    }

    levels.gameMode = GameMode::FreePlay;
    levels.listSong[0]->gameType = SongGameType::TUVO;
    EXPECT_EQ(levels.GetSceneGameName(), "GameContainer");
    levels.listSong[0]->gameType = SongGameType::TUVO_HTML;
    EXPECT_EQ(levels.GetSceneGameName(), "GameMusicLoopHtml");
    levels.html5GameData = std::make_shared<Html5GameData>();
    EXPECT_EQ(levels.GetSceneGameName(), "GameMusicLoopHtml");
    levels.html5GameData->useWebShell = true;
    EXPECT_EQ(levels.GetSceneGameName(), "GameWebShell");
    levels.gameMode = GameMode::FreePlayLandscape;
    EXPECT_EQ(levels.GetSceneGameName(), "GameContainerLandscape");
    levels.listSong.clear();
    EXPECT_EQ(levels.GetSceneGameName(), "GameLandscape");
}

TEST_F(Levels, QuestionsAboutTheMode)
{
    struct Case {
        const char* name;
        bool (LevelController::*ask)() const;
        std::string modes; ///< in which it is another than in free play
    };
    const Case cases[] = {
        {"story", &LevelController::IsStoryMode, "StoryMode StoryModeNoteUp"},
        {"landscape", &LevelController::IsPCMode, "FreePlayLandscape FreePlayNoteUpLandscape"},
        {"own music", &LevelController::CanCustomMusicSong, "StoryMode Challenge CharacterTest StoryModeNoteUp Food"},
        {"recommended songs", &LevelController::CanShowListSongRecommend,
         "StoryMode EventMode Challenge BrindleFreePlay CharacterTest StoryModeNoteUp TwoJivler Food CharacterTestV2 "
         "FreePlayNoteUpLandscape PracticeFreePlay FreePlayHtml5"},
        {"latency", &LevelController::CanShowRecommendAdjustLatencyAudioDialog,
         "Food FreePlayLandscape FreePlayNoteUpLandscape"},
        {"own health", &LevelController::IsIgnoreHealthChangeFromTool,
         "BrindleFreePlay FreePlayShottingGame CharacterTest TwoJivler Food CharacterTestV2"},
        {"ghost tapping", &LevelController::HasGhostTappingItem,
         "BrindleFreePlay FreePlayShottingGame TwoJivler PracticeFreePlay"},
        {"boost", &LevelController::HasDuzorAvozBoostItem, "BrindleFreePlay TwoJivler PracticeFreePlay"},
        {"practice", &LevelController::IsPracticeMode, "PracticeFreePlay"},
        {"no other singers", &LevelController::IsIgnnoreSubCharacterInMap, "Food"},
    };
    LevelController& levels = Make({"a:w0"});
    for (const Case& question : cases)
        EXPECT_EQ(ModesUnlikeFreePlay([&](GameMode mode) {
                      levels.gameMode = mode;
                      return (levels.*question.ask)();
                  }),
                  question.modes)
            << question.name;
    EXPECT_EQ(
        ModesUnlikeFreePlay(LevelController::GameModeHasSongOption),
        "StoryMode EventMode Challenge BrindleFreePlay FreePlayShottingGame CharacterTest StoryModeNoteUp TwoJivler "
        "Food CharacterTestV2 FreePlayLandscape FreePlayNoteUpLandscape PracticeFreePlay FreePlayHtml5");

    levels.gameMode = GameMode::Challenge;
    levels.gameModeChallenge = GameMode::BrindleFreePlay;
    EXPECT_FALSE(levels.HasGhostTappingItem());
    EXPECT_TRUE(levels.IsIgnoreHealthChangeFromTool());
    levels.gameModeChallenge = GameMode::CharacterTestV2;
    EXPECT_FALSE(levels.IsIgnoreHealthChangeFromTool());
}

TEST_F(Levels, TheDifficultyOfAModeLastsUntilTheNextMenu)
{
    LevelController& levels = Make({"a:w0"});
    auto open = [](const char* scene) {
        World::Get().SwitchScene(scene, [] { CreateObject("Screen")->Add<SceneController>(); });
        Frames();
    };
    open("ModeSelect5");
    levels.gameDifficultMode = Difficulty::easy;
    levels.LendDifficulty(Difficulty::hard);
    levels.LendDifficulty(Difficulty::hell); // the next plate, or week
    for (const char* scene : {"GameFood", "GameResult"}) {
        open(scene);
        EXPECT_EQ(levels.gameDifficultMode, Difficulty::hell) << scene;
    }
    open("ModeSelect5");
    EXPECT_EQ(levels.gameDifficultMode, Difficulty::easy);
    levels.gameDifficultMode = Difficulty::normal;
    open("Home");
    EXPECT_EQ(levels.gameDifficultMode, Difficulty::normal) << "given back once";
}

TEST_F(Levels, TheFirstOneStays)
{
    LevelController& levels = Make({"a:w0", "b:w0"});
    levels.currentSongId = 1;
    auto events = std::make_shared<SongData>();
    Ref<Object> again = CreateObject("Again");
    again->SetActive(false);
    again->Add<LevelController>()->eventSongData = events;
    again->SetActive(true);
    EXPECT_FALSE(again);
    EXPECT_EQ(LevelController::ins.Get(), &levels);
    EXPECT_EQ(levels.eventSongData, events);

    World::Get().SwitchScene("Next", [] {});
    Frames();
    ASSERT_TRUE(LevelController::ins);
    EXPECT_EQ(levels.GetCurrentSong()->id, "b");
}

TEST_F(Levels, WithoutSongsNothingBreaks)
{
    LevelController& levels = Make(std::make_shared<SongData>());
    levels.songDataCharacterTest = nullptr;
    for (int mode = 0; mode < GameModeCount; ++mode) {
        levels.StartGame(GameMode(mode), "", false);
        Scores::ins->AddScore(10, false);
        EXPECT_FALSE(levels.ReplaySong());
        EXPECT_FALSE(levels.NextSong());
        EXPECT_FALSE(levels.PreviousSong());
        EXPECT_FALSE(levels.GetSongByIndex(3));
        EXPECT_FALSE(levels.SetRandomSong());
        EXPECT_FALSE(levels.IsClearWeek());
        EXPECT_EQ(Weeks::ins->GetMaxWeek(), 0);
        levels.ChangeWeek(0);
        levels.NextLevel();
    }
    bool isDone = false;
    levels.LoadMapData({}, [&](bool done) { isDone = done; });
    EXPECT_TRUE(isDone);
}

namespace {

/// Answers when the test says so.
struct LateValues : RemoteValues {
    bool& isReady;
    explicit LateValues(bool& isReady) : isReady(isReady) {}
    bool IsReady() const override { return isReady; }
    std::optional<std::string> Value(std::string_view key) const override
    {
        if (key == "LMODIS")
            return "w2,w1";
        if (key == "DGDMODE")
            return "0";
        return {};
    }
};

class LateConfiguration : public LevelTest {
protected:
    LateConfiguration()
    {
        Set(GameConfig::LIST_MOD_ID_SORTED, "");
        Set(GameConfig::DEFAULT_GAME_DIFFICULT_MODE, 1);
        World::Get().SetStepped(true);
        RemoteValues::Start(std::make_unique<LateValues>(isReady));
        config = CreateObject("RemoteConfig")->Add<RemoteConfig>();
    }
    ~LateConfiguration() override
    {
        World::Get().SetStepped(false);
        DestroyNow(&config->GetObject());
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
    LevelController& levels = Make({"a:w0", "b:w1", "c:w1", "d:w2"});
    Weeks& weeks = *Weeks::ins;
    weeks.currentWeek = 1;
    levels.StartGame(GameMode::StoryMode, "b", false);
    for (const char* scene : {"GameLandscape", "GameResult"}) {
        OpenScene(scene);
        Arrive();
        EXPECT_EQ(levels.GetCurrentSong()->id, "b");
        EXPECT_EQ(levels.gameDifficultMode, Difficulty::normal);
        EXPECT_EQ(weeks.currentWeek, 1);
        EXPECT_EQ(Ids(levels.listSong), "a b c d");
    }
    Scores::ins->AddScore(100, false);
    EXPECT_EQ(PlayerDataPrefs::GetHighScore(GameMode::StoryMode, "week-w1"), 100);

    // The next menu shows the new order, with the same song and week.
    ASSERT_TRUE(levels.CanUpdateListSongInScene("ModeSelect5"));
    EXPECT_FALSE(levels.CanUpdateListSongInScene("GameLandscape"));
    OpenScene("ModeSelect5");
    levels.UpdateListSong();
    EXPECT_EQ(Ids(levels.listSong), "d b c a");
    EXPECT_EQ(levels.GetCurrentSong()->id, "b");
    EXPECT_EQ(weeks.GetWeekIdByWeek(weeks.currentWeek), "w1");
    EXPECT_EQ(Scores::ins->weekScoreWeek, weeks.currentWeek);
    EXPECT_EQ(levels.gameDifficultMode, Difficulty::normal);
}

TEST_F(LateConfiguration, ANewListOfSongsWaitsForTheEndOfAPlay)
{
    LevelController& levels = Make({"a:w0", "b:w1", "c:w1"});
    levels.StartGame(GameMode::FreePlay, "b", false);
    auto arrived = std::make_shared<SongData>(*levels.songData);
    arrived->listSong.erase(arrived->listSong.begin() + 1);
    OpenScene("Game");
    levels.TakeNewSongs(arrived);
    config->onRemoteConfigLoad.Raise();
    levels.SetGameMode(GameMode::PracticeFreePlay); // from the result
    EXPECT_EQ(levels.GetCurrentSong()->id, "b");
    EXPECT_EQ(levels.NextSong()->id, "c");
    OpenScene("ModeSelect5");
    levels.UpdateListSong();
    EXPECT_EQ(Ids(levels.listAllSongs), "a c");

    // A menu goes on with the songs that it shows.
    for (const char* scene : {"EventRegular", "ModeSelect5"}) {
        OpenScene(scene);
        levels.TakeNewSongs(std::make_shared<SongData>());
        EXPECT_EQ(Ids(levels.listAllSongs), "a c");
    }
    levels.StartGame(GameMode::FreePlayNoteUp, "c", false);
    EXPECT_EQ(levels.GetCurrentSong()->id, "c");
    OpenScene("Home");
    levels.UpdateListSong();
    EXPECT_TRUE(levels.listAllSongs.empty());
    levels.TakeNewSongs(arrived);
    EXPECT_EQ(Ids(levels.listAllSongs), "a c") << "nobody sees songs";
}

TEST_F(LateConfiguration, SetsTheDifficultyThatNobodyHasChosen)
{
    OpenScene("Home");
    for (Difficulty chosen : {Difficulty::hard, Difficulty::normal}) {
        LevelController& levels = Make({"a:w0", "b:w1", "d:w2"});
        levels.currentSongId = levels.GetCurrentSongIndex("b");
        levels.gameDifficultMode = chosen;
        config->onRemoteConfigLoad.Raise();
        GameConfig::DEFAULT_GAME_DIFFICULT_MODE = 0;
        GameConfig::LIST_MOD_ID_SORTED = "w2";
        config->onRemoteConfigLoad.Raise();
        EXPECT_EQ(levels.gameDifficultMode, chosen == Difficulty::hard ? Difficulty::hard : Difficulty::easy);
        EXPECT_EQ(Ids(levels.listSong), "d a b");
        EXPECT_EQ(levels.GetCurrentSong()->id, "b");
        DestroyNow(&levels.GetObject());
        GameConfig::DEFAULT_GAME_DIFFICULT_MODE = 1;
    }
}

TEST_F(LateConfiguration, LeavesTheDifficultyBehindTheOptionsOfASong)
{
    OpenScene("ModeSelect5");
    LevelController& levels = Make({"a:w0"});
    levels.gameDifficultMode = Difficulty::hard;
    levels.LendDifficulty(Difficulty::normal);
    config->onRemoteConfigLoad.Raise();
    levels.GiveBackDifficulty();
    EXPECT_EQ(levels.gameDifficultMode, Difficulty::hard);
}
