#include "game/levels/LevelController.h"

#include "engine/app/Analytics.h"
#include "engine/object/Describe.h"
#include "engine/scene/Resources.h"
#include "game/content/Html5GameData.h"
#include "game/core/CommonUtils.h"
#include "game/data/GameConfig.h"
#include "game/data/RemoteConfig.h"
#include "game/data/RemoteKeys.h"
#include "game/data/SettingController.h"
#include "game/levels/SceneController.h"

#include <algorithm>
#include <span>

namespace rvx {

using namespace engine;

DESCRIBE(LevelController)
{
    FIELDS(songData, songDataAds, eventSongData)
    RUNTIME(gameMode, gameModeChallenge, gameDifficultMode, listAllSongs, listSong, listSongsHtml5, currentSongId)
    RUNTIME(needUpdateListSong, weeksInfo, listWeekRelationships, currentWeek, isTryWeek, keepSongIndex)
    RUNTIME(weeksJustOpened)
    RUNTIME(currentScore, weekScore, weekScoreWeek, eventId, isSwapCharacter, isSelectTapArea1, tapAreaControlMode)
    RUNTIME(numRevival, isSelectPlayer1, currentCharacterIndex, isBotPlay, startTimeCustom, endTimeCustom, isCustomSong)
    RUNTIME(screenId, screenName, mapPreloadId)
    CALLABLE(SetGameMode, ResetDifficulty, ResetCustomSong, UpdateListSong, NextLevel, ChangeLevel, ChangeLevelId)
    CALLABLE(ChangeWeek, ChangeListSongWeek, EnterEventMode, QuitEventMode, UnlockToWeek, ClearWeek)
}

void LevelController::OnCreated()
{
    if (ins)
        return HandOverTo(*ins);
    KeepAcrossScenes(&GetObject());
    ins = this;
    current = this;
    SetUp();
}

/// The first scene comes again with another controller: only what stands in its file is of use.
void LevelController::HandOverTo(LevelController& live)
{
    if (eventSongData)
        live.eventSongData = eventSongData;
    if (!live.songData)
        live.songData = songData;
    if (!live.songDataAds)
        live.songDataAds = songDataAds;
    Destroy(&GetObject());
}

void LevelController::SetUp()
{
    songDataCharacterTest = Resources::Load<SongData>("SongDataCharacterTest");
    songDataAds = Resources::Load<SongData>("SongDataAds");
    LoadCachedSongData();
    if (!songData)
        songData = Resources::Load<SongData>("SongData");
    Analytics::Start();
    PrepareListSong(songData);
    ResetDifficulty();
    UnlockFirstWeek();
    ConvertHighScoreOldToNew();
    if (RemoteConfig::ins)
        RemoteConfig::ins->onRemoteConfigLoad.Add(this, [this] { OnRemoteConfigLoaded(); });
}

/// All scenes of plays and of their results have this word in their names, and no other has.
static bool IsPlayOpen() { return World::Get().ActiveScene().find("Game") != std::string::npos; }

/// May come at any moment: what is being played, and how hard, stays as it is.
void LevelController::OnRemoteConfigLoaded()
{
    if (IsPlayOpen()) {
        isPreparingPostponed = needUpdateListSong = true;
    } else {
        PrepareListSong(songData);
        if (gameDifficultMode == defaultDifficulty)
            ResetDifficulty();
    }
    SettingController::ApplySetting();
}

// Modes

void LevelController::SetGameMode(GameMode mode)
{
    if (mode == gameMode)
        return;
    gameMode = mode;
    UpdateListSong();
}

void LevelController::ResetDifficulty()
{
    gameDifficultMode = defaultDifficulty = Difficulty(std::clamp(GameConfig::DEFAULT_GAME_DIFFICULT_MODE, 0, 3));
}

void LevelController::ResetCustomSong()
{
    isBotPlay = isCustomSong = false;
    startTimeCustom = endTimeCustom = 0;
}

static bool IsOneOf(GameMode mode, std::initializer_list<GameMode> modes) { return std::ranges::count(modes, mode); }

bool LevelController::IsStoryMode() const
{
    return IsOneOf(gameMode, {GameMode::StoryMode, GameMode::StoryModeNoteUp});
}

bool LevelController::IsPCMode() const
{
    return IsOneOf(gameMode, {GameMode::FreePlayLandscape, GameMode::FreePlayNoteUpLandscape});
}

bool LevelController::GameModeHasSongOption(GameMode mode)
{
    return IsOneOf(mode, {GameMode::FreePlay, GameMode::FreePlayNoteUp});
}

bool LevelController::CanCustomMusicSong() const { return !IsStoryMode() && gameMode != GameMode::Challenge; }

bool LevelController::CanShowListSongRecommend() const
{
    return IsOneOf(gameMode, {GameMode::FreePlay, GameMode::FreePlayShottingGame, GameMode::FreePlayNoteUp,
                              GameMode::FreePlayLandscape});
}

bool LevelController::CanShowRecommendAdjustLatencyAudioDialog() const
{
    return !IsPCMode() && gameMode != GameMode::Food;
}

bool LevelController::IsIgnoreHealthChangeFromTool() const
{
    const auto ownHealth = {GameMode::BrindleFreePlay, GameMode::FreePlayShottingGame, GameMode::CharacterTest,
                            GameMode::TwoJivler, GameMode::Food};
    return gameMode == GameMode::Challenge ? IsOneOf(gameModeChallenge, ownHealth)
                                           : gameMode == GameMode::CharacterTestV2 || IsOneOf(gameMode, ownHealth);
}

bool LevelController::HasGhostTappingItem() const
{
    return !IsOneOf(gameMode == GameMode::Challenge ? gameModeChallenge : gameMode,
                    {GameMode::BrindleFreePlay, GameMode::FreePlayShottingGame});
}

bool LevelController::HasDuzorAvozBoostItem() const
{
    std::string_view key = CommonUtils::GetEnumDescription(RemoteFeatureKey::LUCKY_STAR_BOOST_ITEM);
    return gameMode != GameMode::BrindleFreePlay && RemoteConfig::GetRemoteInt(key, 1) >= 1;
}

// Scenes

using Scenes = SceneController;
using SceneTable = std::span<const std::pair<GameMode, std::string_view>>;

/// The scenes of the other modes depend on the song.
static constexpr std::pair<GameMode, std::string_view> OwnScenes[] = {
    {GameMode::BrindleFreePlay, Scenes::SCENE_GAME_BRINDLE},
    {GameMode::FreePlayShottingGame, Scenes::SCENE_GAME_SHOTTING_GAME},
    {GameMode::CharacterTest, Scenes::SCENE_GAME_CHARACTER_TEST},
    {GameMode::CharacterTestV2, Scenes::SCENE_GAME_CHARACTER_TEST_V2},
    {GameMode::FreePlayNoteUp, Scenes::SCENE_GAME_NOTE_UP},
    {GameMode::StoryModeNoteUp, Scenes::SCENE_GAME_NOTE_UP},
    {GameMode::TwoJivler, Scenes::SCENE_GAME_TWO_JIVLER},
    {GameMode::FreePlayNoteUpLandscape, Scenes::SCENE_GAME_NOTE_UP_LANDSCAPE},
};
static constexpr std::pair<GameMode, std::string_view> ChallengeScenes[] = {
    {GameMode::FreePlay, Scenes::SCENE_GAME_CHALLENGE},
    {GameMode::StoryMode, Scenes::SCENE_GAME_CHALLENGE},
    {GameMode::BrindleFreePlay, Scenes::SCENE_GAME_CHALLENGE_BRINDLE},
    {GameMode::FreePlayShottingGame, Scenes::SCENE_GAME_CHALLENGE_SHOOTING_GAME},
    {GameMode::FreePlayNoteUp, Scenes::SCENE_GAME_CHALLENGE_NOTE_UP},
};

/// Modes that are not in the table have their name in that of their scene.
static std::string FindScene(SceneTable table, GameMode mode, const char* prefix)
{
    for (auto [of, scene] : table)
        if (of == mode)
            return std::string(scene);
    std::string_view name = NameOf(mode);
    return prefix + (name.empty() ? std::to_string(int(mode)) : std::string(name));
}

std::string_view LevelController::SceneOfSong() const
{
    SongRef song = GetCurrentSong();
    SongGameType type = song ? song->gameType : SongGameType::RVX;
    if (gameMode == GameMode::FreePlayLandscape)
        return type == SongGameType::RVX ? Scenes::SCENE_GAME_LANDSCAPE : Scenes::SCENE_GAME_CONTAINER_LANDSCAPE;
    if (type == SongGameType::TUVO_HTML)
        return html5GameData && html5GameData->useWebShell ? Scenes::SCENE_GAME_WEB_SHELL : Scenes::SCENE_GAME_HTML5;
    return type == SongGameType::RVX ? Scenes::SCENE_GAME : Scenes::SCENE_GAME_CONTAINER;
}

std::string LevelController::GetSceneGameName() const
{
    if (gameMode == GameMode::Challenge)
        return GetSceneGameChallengeName();
    if (IsOneOf(gameMode, {GameMode::FreePlay, GameMode::StoryMode, GameMode::EventMode, GameMode::PracticeFreePlay,
                           GameMode::FreePlayHtml5, GameMode::FreePlayLandscape}))
        return std::string(SceneOfSong());
    return FindScene(OwnScenes, gameMode, "Game");
}

std::string LevelController::GetSceneGameChallengeName() const
{
    return FindScene(ChallengeScenes, gameModeChallenge, "GameChallenge");
}

bool LevelController::CanUpdateListSongInScene(View scene) const
{
    return needUpdateListSong && scene != Scenes::SCENE_GAME && scene != Scenes::SCENE_GAME_NOTE_UP &&
           scene != Scenes::SCENE_GAME_CONTAINER && scene != Scenes::SCENE_GAME_RESULT();
}

std::vector<ILevelState::SongIds> LevelController::ListedSongs() const
{
    std::vector<SongIds> ids;
    for (const SongRef& song : listSong)
        ids.push_back({song->id, song->weekId});
    return ids;
}

} // namespace rvx
