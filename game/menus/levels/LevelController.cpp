/*
 * Holds the chosen mode, difficulty and song data in one controller that outlives scenes, and
 * derives from them what a play allows and which scene it opens. The first controller sets itself
 * up; a later one passes on its data and destroys its object. When a remote configuration arrives,
 * the song list is prepared anew at once, or marked for later if a play is open. The scene follows
 * from the mode, in some modes also from the current song, and in a challenge from the mode inside
 * it.
 */
#include "game/menus/levels/LevelController.h"

#include "engine/app/Analytics.h"
#include "engine/object/Describe.h"
#include "engine/scene/Resources.h"
#include "game/core/CommonUtils.h"
#include "game/data/GameConfig.h"
#include "game/data/RemoteConfig.h"
#include "game/data/RemoteKeys.h"
#include "game/data/SettingController.h"
#include "game/webgames/Html5GameData.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(LevelController)
{
    FIELDS(songData, songDataAds, eventSongData)
    RUNTIME(gameMode, gameModeChallenge, gameDifficultMode, listAllSongs, listSong, listSongsHtml5, currentSongId)
    RUNTIME(needUpdateListSong, weeksInfo, listWeekRelationships, currentWeek, isTryWeek, keepSongIndex)
    RUNTIME(currentScore, weekScore, weekScoreWeek, eventId, isSwapCharacter, isSelectTapArea1, tapAreaControlMode)
    RUNTIME(numRevival, isSelectPlayer1, currentCharacterIndex, isBotPlay, startTimeCustom, endTimeCustom, isCustomSong)
    RUNTIME(screenId, screenName, mapPreloadId)
    CALLABLE(SetGameMode, ResetDifficulty, ResetCustomSong, UpdateListSong, NextLevel, ChangeLevel, ChangeLevelId)
    CALLABLE(ChangeWeek, ChangeListSongWeek, EnterEventMode, QuitEventMode, UnlockToWeek, ClearWeek)
}

void LevelController::OnCreated()
{
    // Only a controller that finds no other gets past this line, so set-up and the registration
    // for the remote configuration aren't repeated by later copies.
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
    // Event songs of the new copy replace those of the live controller, while the other two only
    // fill gaps.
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
    // The built-in data is the fallback if songData is still null after the cached data was tried.
    // It must be settled before PrepareListSong uses it.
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
        // The list in use stays untouched during a play; the flags record that the work is still
        // due.
        isPreparingPostponed = needUpdateListSong = true;
    } else {
        PrepareListSong(songData);
        // Only a difficulty that equals the old default follows the new one. If the default goes
        // from 1 to 2, a player at 1 moves to 2, but a player at 3 stays there.
        if (gameDifficultMode == defaultDifficulty)
            ResetDifficulty();
    }
    SettingController::ApplySetting();
}

// Modes

void LevelController::SetGameMode(GameMode mode)
{
    // Choosing the current mode again doesn't rebuild the list.
    if (mode == gameMode)
        return;
    gameMode = mode;
    UpdateListSong();
}

void LevelController::ResetDifficulty()
{
    // The configured number is limited before the cast: 7 becomes 3 and -1 becomes 0. Both fields
    // are set, so that OnRemoteConfigLoaded can later tell whether the difficulty was changed.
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

// Named by exclusion, so a newly added mode can be customised unless it is listed here.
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
    // In a challenge, the mode inside it decides. CharacterTestV2 counts only as the outer mode,
    // which is why it isn't in the shared list.
    return gameMode == GameMode::Challenge ? IsOneOf(gameModeChallenge, ownHealth)
                                           : gameMode == GameMode::CharacterTestV2 || IsOneOf(gameMode, ownHealth);
}

bool LevelController::HasGhostTappingItem() const
{
    // As with health, a challenge is judged by the mode inside it.
    return !IsOneOf(gameMode == GameMode::Challenge ? gameModeChallenge : gameMode,
                    {GameMode::BrindleFreePlay, GameMode::FreePlayShottingGame});
}

bool LevelController::HasDuzorAvozBoostItem() const
{
    std::string_view key = CommonUtils::GetEnumDescription(RemoteFeatureKey::LUCKY_STAR_BOOST_ITEM);
    // A remote value of 0 turns the item off in all modes.
    return gameMode != GameMode::BrindleFreePlay && RemoteConfig::GetRemoteInt(key, 1) >= 1;
}

// Scenes

static std::string TextOf(GameMode mode)
{
    std::string_view name = NameOf(mode);
    // A value without a name gives its number, so an unnamed 42 leads to "Game42" in
    // GetSceneGameName.
    return name.empty() ? std::to_string(int(mode)) : std::string(name);
}

std::string LevelController::SceneOfSong() const
{
    SongRef song = GetCurrentSong();
    // Without a current song, the type counts as RVX, which leads to "Game".
    SongGameType type = song ? song->gameType : SongGameType::RVX;
    // The web shell needs both the game's data and its flag; with no data, the other HTML scene is
    // used.
    if (type == SongGameType::TUVO_HTML)
        return html5GameData && html5GameData->useWebShell ? "GameWebShell" : "GameMusicLoopHtml";
    return type == SongGameType::RVX ? "Game" : "GameContainer";
}

// Each name returned here must contain "Game", because IsPlayOpen recognises a play by that word.
// A mode without a case of its own gets "Game" and its name, so adding a mode also needs a scene
// called that or a new case.
std::string LevelController::GetSceneGameName() const
{
    switch (gameMode) {
    case GameMode::FreePlay:
    case GameMode::StoryMode:
    case GameMode::EventMode:
    case GameMode::PracticeFreePlay:
    case GameMode::FreePlayHtml5:
        return SceneOfSong();
    case GameMode::Challenge:
        return GetSceneGameChallengeName();
    case GameMode::BrindleFreePlay:
        return "BrindleGame";
    case GameMode::FreePlayShottingGame:
        return "ShottingGame";
    case GameMode::CharacterTest:
        return "GameCharTestSimulator";
    case GameMode::CharacterTestV2:
        return "GameCharTestSimulatorV2";
    case GameMode::FreePlayNoteUp:
    case GameMode::StoryModeNoteUp:
        return "GameDownToUp";
    case GameMode::TwoJivler:
        return "GameTwoJivler";
    case GameMode::FreePlayLandscape: {
        SongRef song = GetCurrentSong();
        // No song, or one of type RVX, opens "GameLandscape".
        return song && song->gameType != SongGameType::RVX ? "GameContainerLandscape" : "GameLandscape";
    }
    case GameMode::FreePlayNoteUpLandscape:
        return "GameDownToUpLandscape";
    default:
        return "Game" + TextOf(gameMode);
    }
}

std::string LevelController::GetSceneGameChallengeName() const
{
    switch (gameModeChallenge) {
    case GameMode::FreePlay:
    case GameMode::StoryMode:
        return "GameChallenge";
    case GameMode::BrindleFreePlay:
        return "GameChallengeBrindle";
    case GameMode::FreePlayShottingGame:
        return "GameChallengeShooting";
    case GameMode::FreePlayNoteUp:
        return "GameChallengeDownToUp";
    default:
        // The same fallback as for plain modes, with the longer prefix.
        return "GameChallenge" + TextOf(gameModeChallenge);
    }
}

bool LevelController::CanUpdateListSongInScene(View scene) const
{
    // The first three names are compared whole, so "GameDownToUpLandscape" isn't caught by
    // "GameDownToUp", while each name that begins with "GameResult" is. Without a pending update,
    // the answer is false in all scenes.
    return needUpdateListSong && scene != "Game" && scene != "GameDownToUp" && scene != "GameContainer" &&
           !scene.starts_with("GameResult");
}

std::vector<ILevelState::SongIds> LevelController::ListedSongs() const
{
    // Keeps the order of listSong, whose entries must not be null; an empty list gives an empty
    // result.
    std::vector<SongIds> ids;
    for (const SongRef& song : listSong)
        ids.push_back({song->id, song->weekId});
    return ids;
}

} // namespace rvx
