#include "game/levels/LevelController.h"

#include "engine/app/Analytics.h"
#include "engine/object/Describe.h"
#include "engine/scene/Resources.h"
#include "game/content/Html5GameData.h"
#include "game/core/Features.h"
#include "game/data/GameConfig.h"
#include "game/data/ListedMode.h"
#include "game/data/RemoteConfig.h"
#include "game/data/SettingController.h"
#include "game/levels/SceneController.h"
#include "game/levels/Scores.h"
#include "game/levels/Weeks.h"

#include <algorithm>
#include <utility>

namespace rvx {

using namespace engine;

DESCRIBE(LevelController)
{
    FIELDS(songData, songDataAds, eventSongData)
    RUNTIME(gameMode, gameModeChallenge, gameDifficultMode, listAllSongs, listSong, listSongsHtml5, currentSongId)
    RUNTIME(needUpdateListSong, isTryWeek)
    RUNTIME(weeksJustOpened)
    RUNTIME(eventId, isSwapCharacter, isSelectTapArea1, tapAreaControlMode)
    RUNTIME(numRevival, isSelectPlayer1, currentCharacterIndex, isBotPlay, startTimeCustom, endTimeCustom, isCustomSong)
    RUNTIME(screenId, screenName, mapPreloadId)
    CALLABLE(SetGameMode, ResetDifficulty, ForgetChoices, UpdateListSong, NextLevel, ChangeLevel, ChangeLevelId)
    CALLABLE(ChangeWeek, ChangeListSongWeek, EnterEventMode, QuitEventMode)
}

void LevelController::OnCreated()
{
    if (ins)
        return HandOverTo(*ins);
    KeepAcrossScenes(&GetObject());
    ins = this;
    current = this;
    GetObject().Add<Scores>();
    GetObject().Add<Weeks>();
    SetUp();
}

/// However the scene was reached.
void LevelController::OnSceneLoaded(View scene) { SceneController::SetScreenOrientation(scene); }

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
    Scores::ins->ConvertHighScoreOldToNew();
    if (RemoteConfig::ins)
        RemoteConfig::ins->onRemoteConfigLoad.Add(this, [this] { OnRemoteConfigLoaded(); });
}

/// All scenes of plays and of their results have this word in their names, and no other has.
static bool IsPlayScene(std::string_view scene) { return scene.find("Game") != scene.npos; }
bool LevelController::IsPlayOpen() { return IsPlayScene(World::Get().ActiveScene()); }

/// They would lead to other songs and weeks than they show.
static bool AreSongsListed(std::string_view scene)
{
    return scene == SceneNames::SCENE_MODE_SELECT() || scene == SceneNames::SCENE_EVENT_REGULAR;
}

void LevelController::TakeNewSongs(AssetRef<SongData> songs)
{
    newSongs = std::move(songs);
    needUpdateListSong = IsPlayOpen() || AreSongsListed(World::Get().ActiveScene());
    if (!needUpdateListSong)
        UpdateListSong();
}

/// May come at any moment: what is being played, and how hard, stays as it is. So does what is chosen for a song.
void LevelController::OnRemoteConfigLoaded()
{
    TakeNewSongs(newSongs ? newSongs : songData);
    if (!IsPlayOpen() && !ownDifficulty && gameDifficultMode == defaultDifficulty)
        ResetDifficulty();
    SettingController::ApplySetting();
}

// Modes

void LevelController::SetGameMode(GameMode mode)
{
    if (mode == gameMode && mode == listedMode)
        return;
    gameMode = mode;
    UpdateListSong();
}

void LevelController::LendDifficulty(Difficulty difficulty)
{
    if (!ownDifficulty)
        ownDifficulty = gameDifficultMode;
    gameDifficultMode = difficulty;
}

void LevelController::GiveBackDifficulty()
{
    if (ownDifficulty)
        gameDifficultMode = *std::exchange(ownDifficulty, {});
}

Difficulty LevelController::DifficultyOfNextSong() const
{
    const bool isChosenBySong = Rules().kind == ModeKind::Songs || Rules().kind == ModeKind::Practice;
    return isChosenBySong ? ownDifficulty.value_or(gameDifficultMode) : gameDifficultMode;
}

void LevelController::ResetDifficulty()
{
    ownDifficulty.reset();
    gameDifficultMode = defaultDifficulty = Difficulty(std::clamp(GameConfig::DEFAULT_GAME_DIFFICULT_MODE, 0, 3));
}

void LevelController::EndPlay()
{
    if (IsPlayOpen())
        return;
    GiveBackDifficulty();
    ForgetChoices();
}

bool LevelController::GameModeHasSongOption(GameMode mode)
{
    const GameModeRules& rules = RulesOf(mode);
    return rules.kind == ModeKind::Songs && !rules.Has(GameModeRules::NoSongOptions);
}

bool LevelController::CanShowListSongRecommend() const
{
    return Rules().kind == ModeKind::Songs && !Rules().Has(GameModeRules::NoRecommendations);
}

/// On the stage of the song itself, where practice takes place.
bool LevelController::CanPracticeSong() const
{
    const ModeKind kind = Rules().kind;
    const SongRef song = GetCurrentSong();
    return (kind == ModeKind::Songs || kind == ModeKind::Weeks) && Rules().scene.empty() && !IsPCMode() && song &&
           song->IsGameModeAvailable(GameMode::PracticeFreePlay);
}

GameMode LevelController::PlayedMode() const { return gameMode == GameMode::Challenge ? gameModeChallenge : gameMode; }

bool LevelController::IsIgnoreHealthChangeFromTool() const
{
    const bool isTestInChallenge = gameMode == GameMode::Challenge && gameModeChallenge == GameMode::CharacterTestV2;
    return RulesOf(PlayedMode()).Has(GameModeRules::OwnHealth) && !isTestInChallenge;
}

bool LevelController::HasGhostTappingItem() const { return !RulesOf(PlayedMode()).Has(GameModeRules::NoGhostTapping); }

bool LevelController::HasDuzorAvozBoostItem() const
{
    return !Rules().Has(GameModeRules::NoLuckyStar) && IsOffered(RemoteFeatureKey::LUCKY_STAR_BOOST_ITEM);
}

/// In which the best scores of songs are kept.
GameMode LevelController::SongMode() const { return ListedMode(gameMode); }

void LevelController::SetCurrentScore(int score) { Scores::ins->currentScore = score; }

// Scenes

using Scenes = SceneController;
static constexpr std::pair<GameMode, std::string_view> ChallengeScenes[] = {
    {GameMode::FreePlay, Scenes::SCENE_GAME_CHALLENGE},
    {GameMode::StoryMode, Scenes::SCENE_GAME_CHALLENGE},
    {GameMode::BrindleFreePlay, Scenes::SCENE_GAME_CHALLENGE_BRINDLE},
    {GameMode::FreePlayShottingGame, Scenes::SCENE_GAME_CHALLENGE_SHOOTING_GAME},
    {GameMode::FreePlayNoteUp, Scenes::SCENE_GAME_CHALLENGE_NOTE_UP},
};

/// Also for a mode that this version doesn't know.
static std::string SceneNamedAfter(GameMode mode, const char* prefix)
{
    std::string_view name = NameOf(mode);
    return prefix + (name.empty() ? std::to_string(int(mode)) : std::string(name));
}

std::string_view LevelController::SceneOfSong() const
{
    SongRef song = GetCurrentSong();
    SongGameType type = song ? song->gameType : SongGameType::RVX;
    if (IsPCMode())
        return type == SongGameType::RVX ? Scenes::SCENE_GAME_LANDSCAPE : Scenes::SCENE_GAME_CONTAINER_LANDSCAPE;
    if (type == SongGameType::TUVO_HTML)
        return html5GameData && html5GameData->useWebShell ? Scenes::SCENE_GAME_WEB_SHELL : Scenes::SCENE_GAME_HTML5;
    return type == SongGameType::RVX ? Scenes::SCENE_GAME : Scenes::SCENE_GAME_CONTAINER;
}

std::string LevelController::GetSceneGameName() const
{
    if (gameMode == GameMode::Challenge)
        return GetSceneGameChallengeName();
    if (NameOf(gameMode).empty())
        return SceneNamedAfter(gameMode, "Game");
    return std::string(Rules().scene.empty() ? SceneOfSong() : Rules().scene);
}

std::string LevelController::GetSceneGameChallengeName() const
{
    for (auto [mode, scene] : ChallengeScenes)
        if (mode == gameModeChallenge)
            return std::string(scene);
    return SceneNamedAfter(gameModeChallenge, "GameChallenge");
}

bool LevelController::CanUpdateListSongInScene(View scene) const { return needUpdateListSong && !IsPlayScene(scene); }

} // namespace rvx
