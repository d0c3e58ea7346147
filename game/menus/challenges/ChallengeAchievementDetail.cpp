/*
 * Presents one task of a challenge and takes the player from there into the play. Show binds the
 * task, fills the panel and selects the first playable mode; the tabs can then change
 * gameModeChallenge, from which the name of the scene is derived. A click on the play button
 * leads, after an advertisement if the task was passed by one, to PlayChallenge, which sets up the
 * run and starts a routine that fetches the song and loads the scene. Stay is the common way back
 * if a step fails, so that the player can try again.
 */
#include "game/menus/challenges/ChallengeAchievementDetail.h"

#include "engine/object/Describe.h"
#include "engine/scene/Scenes.h"
#include "game/ads/AdForDownload.h"
#include "game/core/AnalyticsHub.h"
#include "game/core/Features.h"
#include "game/data/GameConfig.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SceneController.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongEntry.h"
#include "game/levels/SongRun.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/dialogs/ToastManager.h"
#include "game/ui/loading/SceneLoading.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(ChallengeAchievementDetail)
{
    FIELDS(txtDescription, txtTitle, adsIcon, imgIcon, noteDownButton, noteUpButton, brindleButton, shootingGameButton)
    FIELDS(gameDificultModeEasy, gameDificultModeNormal, gameDificultModeHard, gameDificultModeHell)
    CALLABLE(OnPlayButtonClicked, SelectNoteDownMode, SelectNoteUpMode, SelectBrindleMode, SelectShootingGameMode)
}

void ChallengeAchievementDetail::Select(GameMode mode) { ModeChoice::ins->gameModeChallenge = mode; }

// Modes without an entry, such as FreePlay, can't be switched off.
static bool IsSwitchedOff(GameMode mode)
{
    using Feature = RemoteFeatureKey;
    static constexpr std::pair<GameMode, Feature> Switches[] = {
        {GameMode::FreePlayNoteUp, Feature::NOTE_UP_MODE},
        {GameMode::BrindleFreePlay, Feature::BRINDLE_MODE},
        {GameMode::FreePlayShottingGame, Feature::SHOOTING_GAME_MODE},
    };
    const auto* found = std::ranges::find(Switches, mode, &std::pair<GameMode, Feature>::first);
    return found != std::end(Switches) && !IsOffered(found->second);
}

/// Returns the game modes of the task that have a scene in this version and aren't switched off in the configuration.
/// If there are none, returns FreePlay. Changes `gameModeChallenge`.
static std::vector<GameMode> PlayableModes(const ChallengeAchievement& task)
{
    // The name of the scene depends on gameModeChallenge, so each mode has to be set before its
    // scene is checked. Afterwards the field holds whichever mode was tested last, and the caller
    // must select one again. The remaining modes keep the order of the task.
    std::vector<GameMode> modes = task.GameModes();
    std::erase_if(modes, [](GameMode mode) {
        ModeChoice::ins->gameModeChallenge = mode;
        return IsSwitchedOff(mode) || !SceneExists(SongRun::ins->GetSceneGameChallengeName());
    });
    // The result is never empty, so Show can use front(). Example: if a task allows only
    // BrindleFreePlay and that mode is switched off, the result is {FreePlay}.
    return modes.empty() ? std::vector{GameMode::FreePlay} : modes;
}

void ChallengeAchievementDetail::Show(ChallengeRef challenge, ChallengeAchievementRef achievement)
{
    boundChallenge = std::move(challenge);
    boundAchievement = std::move(achievement);
    txtTitle->SetText(boundAchievement->Title());
    txtDescription->SetText(boundAchievement->Description());
    adsIcon->SetActive(boundAchievement->IsGotOverByAds(boundChallenge->id));
    GetObject().SetActive(true);
    const SongRef song = SongCatalog::ins->GetSong(boundAchievement->SongId());
    // Without a song in the catalog, the picture is cleared, so that the one of the task shown
    // before doesn't remain.
    imgIcon->sprite = song ? song->opCharacterIcon : nullptr;

    const std::vector<GameMode> modes = PlayableModes(*boundAchievement);
    const std::pair<Ref<TabHeader>, GameMode> tabs[] = {{noteDownButton, GameMode::FreePlay},
                                                        {noteUpButton, GameMode::FreePlayNoteUp},
                                                        {brindleButton, GameMode::BrindleFreePlay},
                                                        {shootingGameButton, GameMode::FreePlayShottingGame}};
    // Replaces the value that PlayableModes left behind. The tab marked below must belong to the
    // same mode.
    Select(modes.front());
    for (const auto& [tab, mode] : tabs) {
        tab->GetObject().SetActive(std::ranges::count(modes, mode) > 0);
        tab->setActive(mode == modes.front());
    }
    // The index is converted to a Difficulty, so the order here must match the values of that
    // enum.
    const ObjectRef marks[] = {gameDificultModeEasy, gameDificultModeNormal, gameDificultModeHard,
                               gameDificultModeHell};
    for (size_t i = 0; i < std::size(marks); ++i)
        marks[i]->SetActive(Difficulty(i) == boundAchievement->difficultMode);
}

// Starting the play

void ChallengeAchievementDetail::OnPlayButtonClicked()
{
    if (isEntering)
        return;
    if (!boundAchievement->IsGotOverByAds(boundChallenge->id))
        return PlayChallenge();
    // The same key, made of both ids, is passed to EndPaidDownload once the song has been fetched.
    // Change both together.
    WatchForDownload(this, boundChallenge->id + boundAchievement->id, [this] { PlayChallenge(); });
    AnalyticsHub::Instance().ChallengeEvents->OnWatchAdsToPlay(boundChallenge->id, boundAchievement->id);
}

void ChallengeAchievementDetail::PlayChallenge()
{
    const SongRef song = SongCatalog::ins->GetSong(boundAchievement->SongId());
    // OnPlayButtonClicked only reads the flag; it is set here. The check is repeated because the
    // callback of the advertisement comes here directly, when another call may already have
    // started the play.
    if (std::exchange(isEntering, true))
        return;
    // The flag is already set, so Stay must reset it, or later clicks on the play button would be
    // ignored.
    if (!song) {
        Stay();
        return SceneController::DownloadSongFailPopup(boundAchievement->songFilter->songId);
    }
    ModeChoice::ins->SetDifficultyForNextPlay(boundAchievement->difficultMode);
    SongRun::ins->StartGame(GameMode::Challenge, song->id, false);
    // The result scene reads these two to learn which task was played, and returns home if one is
    // null. The map of challenges scrolls back to its old place only if a challenge is set.
    BaseChallenge::PlayingChallenge = boundChallenge;
    BaseChallenge::PlayingChallengeAchievement = boundAchievement;
    AudioManager2::Instance().StopBGM();
    AudioManager2::Instance().PlaySFX("confirmMenu");
    SceneLoading::Instance()->StartLoading();
    Start(this, PrepareAndLoadRoutine(song));
    AnalyticsHub::Instance().ChallengeEvents->OnStartedChallenge(boundChallenge->id, boundAchievement->id);
}

Routine ChallengeAchievementDetail::PrepareAndLoadRoutine(SongRef song)
{
    co_await Seconds(GameConfig::ANIM_TIME);
    // The result is shared between this routine and the fetch, and is read after the wait.
    auto fetch = std::make_shared<SongFetch>();
    co_await FetchSong(song, fetch);
    if (!fetch->isThere) {
        Stay();
        co_return;
    }
    EndPaidDownload(boundChallenge->id + boundAchievement->id);
    auto load = [this] { Start(this, LoadChallengeScene()); };
    // A player whose task was passed by an advertisement has already been sent through one before
    // this play. For other tasks, the loading goes through LoadAfterAd.
    if (boundAchievement->IsGotOverByAds(boundChallenge->id))
        load();
    else
        LoadAfterAd(this, load);
}

/// Loads the play, which closes the loading screen. If its scene doesn't exist, the player stays on this screen.
Routine ChallengeAchievementDetail::LoadChallengeScene()
{
    co_await LoadSceneAsync(SongRun::ins->GetSceneGameChallengeName());
    Stay();
}

void ChallengeAchievementDetail::Stay()
{
    // Allows clicks again and takes back the difficulty, the loading screen and the stopped music.
    // The bound task remains, so the next click starts the same one.
    isEntering = false;
    ModeChoice::ins->RestoreDifficulty();
    SceneLoading::Instance()->EndLoading();
    AudioManager2::Instance().ResumeDefaultBGM();
}

} // namespace rvx
