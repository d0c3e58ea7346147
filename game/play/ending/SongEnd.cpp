// The end of a song: closing animations, coins and points, and the values for the result screen.
#include "game/play/ending/SongEnd.h"

#include "engine/base/Numbers.h"
#include "engine/base/Settings.h"
#include "engine/object/World.h"
#include "engine/scene/Resources.h"
#include "game/ads/AdsManager.h"
#include "game/core/AnalyticsHub.h"
#include "game/core/AppUtils.h"
#include "game/core/GameClock.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/ByDifficulty.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/ListedMode.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/GameModes.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/Scores.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongOwnership.h"
#include "game/levels/SongRun.h"
#include "game/levels/StoryWeeks.h"
#include "game/online/PlayPoints.h"
#include "game/online/PlayerPPManager.h"
#include "game/play/GameController.h"
#include "game/play/ending/Leaving.h"
#include "game/play/field/Spawning.h"
#include "game/play/flow/PlayState.h"
#include "game/play/hud/GameUI.h"
#include "game/play/hud/MusicTimeBar.h"
#include "game/play/music/MusicController.h"
#include "game/progress/GameActivityCenter.h"
#include "game/progress/PlayerInfoController.h"
#include "game/progress/gacha/SongItems.h"
#include "game/sound/AudioManager2.h"
#include "game/stage/MapData.h"
#include "game/ui/animation/TextAnimation.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace rvx {

using namespace engine;

// Does nothing if the play is already over. Otherwise it counts the score and then takes one of
// two ways: straight to the result if the stage has no closing animations, or through them, with
// the result recorded beforehand.
void GameController::EndSong()
{
    if (IsOver())
        return;
    // One save for everything. Otherwise a song could be paid twice: if the program was killed between two saves, the
    // story would continue with the same song.
    const Settings::Together oneSave(StoredSettings());
    DebugLog::Log("Song end. Start bonus time");
    state.End();
    Scores::ins->AddScore(score, isCustomSongPlay);
    if (songEnd.WasWholeSong())
        PlayerInfoController::CountTimePlaySong(songID);
    FocusCharacter({});
    songEnd.HideWords();
    // Must come before the check for an empty list, because it may add the only closing animation.
    songEnd.AddClosingDialog();
    if (mapData->listEndAnimation.empty())
        return FinishSongEnd();
    songEnd.RecordBeforeClosing();
    // Stays false until FinishSongEnd, which runs after the animations or after a skip.
    canStartGame = false;
    playingAnimations = mapData->listEndAnimation;
    animationRoutine = Start(this, PlayEndAnimations());
}

void SongEnd::HideWords()
{
    for (const Ref<TextAnimation>& line : play.mapData->GetObject().AllInChildren<TextAnimation>(true))
        line->ClearText();
}

/// After the very first song, adds a dialog to the closing animations. After other songs, adds the offer to measure the
/// audio delay, if it is due.
void SongEnd::AddClosingDialog()
{
    // Reads and clears the flag in one step, so the next song takes the other branch.
    if (std::exchange(PlayerDataPrefs::isFirstRunTutorial, false)) {
        AddStageDialog("maps/TutorialWinDialogCanvas", play.mapData->listEndAnimation);
        // From here on the play counts as the introduction: its result isn't recorded, and
        // GoToResultScreen goes to the home scene instead.
        endsWithTutorialDialog = true;
    } else {
        OfferToMeasureDelay(play.mapData->listEndAnimation);
    }
}

void SongEnd::OfferToMeasureDelay(Objects& animations)
{
    // The sound device is asked last, only when every other condition for the offer is met.
    if (GameConfig::ADJUST_LATENCY_ENABLE <= 0 || PlayerDataPrefs::IsLatencyDialogShown() ||
        play.songID == Song::TutorialId || !ModeChoice::ins->CanShowRecommendAdjustLatencyAudioDialog() ||
        !AppUtils::HasBluetoothSound())
        return;
    AddStageDialog("maps/TutorialAdjustLatencyAudioCanvas", animations);
    // Set when the offer is queued, not when the player answers it, so skipping the animations
    // doesn't bring it back after the next song.
    PlayerDataPrefs::SetLatencyDialogShown(1);
}

void SongEnd::AddStageDialog(std::string_view path, Objects& animations)
{
    // Without a template at this path, the list stays as it is and the closing goes on without the
    // dialog.
    if (const ObjectRef source = Resources::Template(path))
        animations.push_back(Instantiate(source, &play.mapData->GetObject()));
}

Routine GameController::PlayEndAnimations()
{
    co_await songEnd.PlayClosingAnimations(mapData->listEndAnimation, [this] { FinishSongEnd(); });
}

/// Calls `finish` at the end. If the player skips the animations, SkipAnimation calls it.
Routine SongEnd::PlayClosingAnimations(Objects animations, std::function<void()> finish)
{
    ShowBanner();
    play.gameUI->StartAnimation();
    // Set before the first wait, so that a skip at any moment finds the action it has to call.
    play.afterAnimationAction = finish;
    play.FocusCharacter({});
    if (play.mapData->backgroundMusicEnd)
        AudioManager2::Instance().PlayBGMusicTemp(play.mapData->backgroundMusicEnd, true);
    co_await Seconds(GameConfig::ANIM_TIME);
    // The items play one after another. Each is checked only at its turn, because it may have been
    // destroyed while earlier ones were playing.
    for (const ObjectRef& item : animations)
        if (item)
            co_await play.PlayAnimationObject(item);
    // Hidden before the call, so that a late press can't run the same action a second time.
    play.gameUI->HideSkipButton();
    finish();
}

void SongEnd::ShowBanner()
{
    if (AdsManager::ins)
        AdsManager::ins->showBannerView(false);
}

// Reached from EndSong directly, at the end of the closing animations, or by a skip. Stopping the
// music first ends what PlayClosingAnimations may have started, then the stage's own music takes
// over if it has any.
void GameController::FinishSongEnd()
{
    AudioManager2::Instance().StopBGM();
    canStartGame = true;
    if (mapData && mapData->musicInst)
        AudioManager2::Instance().PlayBGMusicTemp(mapData->musicInst, true);
    SongEnd::ShowBanner();
    GoToWinResult();
}

// The notes may belong to the tutorial even though another song was chosen, and then the
// tutorial's id is returned. Without a current song the result is empty.
std::string SongEnd::SongOfNotes() const
{
    const MusicController& music = *play.musicController;
    if (music.levelData && music.levelData->isTutorialInstead)
        return std::string(Song::TutorialId);
    return music.currentSong ? music.currentSong->id : "";
}

/// Returns true if the whole song was played with its own notes. Other plays don't count as plays of this song.
bool SongEnd::WasWholeSong() const
{
    return !play.isCustomSongPlay && !RulesOf(ModeChoice::ins->gameMode).Has(GameModeRules::SongsInPart);
}

// The result can still be a loss, because Outcome decides it by whether there was anything to
// sing.
void GameController::GoToWinResult() { GoToResultScreen(songEnd.Outcome()); }

PlayResult SongEnd::Outcome() const { return HadNothingToPlay() ? PlayResult::LOSE : PlayResult::WIN; }

/// Returns true if the player has no notes in the song, or in the chosen part of it. Such a play can't be won.
bool SongEnd::HadNothingToPlay() const { return CountNotes().sung == 0; }

// Counts only notes that the player has to hit. ofSong covers the whole list, sung just those
// within the bounds of the current song, so sung is never greater than ofSong.
SongEnd::NoteCount SongEnd::CountNotes() const
{
    const Song& part = *play.musicController->currentSong;
    NoteCount count;
    for (const BoxRef& note : play.spawning.NotesToPlay()) {
        if (!note->mustHitSection)
            continue;
        ++count.ofSong;
        // The comparison adds 0 or 1. Both bounds are exclusive: for a part from 30 to 60, a note
        // at 45 counts, but notes at 30 and 60 don't. An end of 0 or less means that the part has
        // no end.
        count.sung += note->start_time > part.startTime && (part.endTime <= 0 || note->start_time < part.endTime);
    }
    return count;
}

// One bound above zero is enough, since a part may start at the beginning or run to the end.
bool SongEnd::WasPart() const { return ComingPlay::ins->startTimeCustom > 0 || ComingPlay::ins->endTimeCustom > 0; }

int SongEnd::ShareOfPart(int coins) const
{
    if (!WasPart())
        return coins;
    const NoteCount count = CountNotes();
    // For 100 coins and 30 of 120 notes this gives 25; for 50 coins and 1 of 3 notes, 16.67 is
    // rounded to 17. The conversion to double prevents an integer division, and a song without
    // notes for the player gives 0 instead of dividing by zero.
    return count.ofSong ? int(std::lround(double(coins) * count.sung / count.ofSong)) : 0;
}

void GameController::GoToResultScreen(PlayResult result)
{
    // Only the first request to leave gets past this, so a second call neither records nor loads
    // anything.
    if (!leaving.BeginLeaving())
        return;
    if (songEnd.endsWithTutorialDialog)
        return LoadScene(std::string(SCENE_HOME));
    // Has to precede the loading, because the result screen shows the values stored here. After
    // closing animations the result is already recorded, and the call changes nothing.
    RecordGameResult(result);
    LoadScene(SCENE_GAME_RESULT());
}

// The record

/// Records the result before the closing animations, because the player may close the program during them.
void SongEnd::RecordBeforeClosing()
{
    if (!endsWithTutorialDialog)
        play.RecordGameResult(Outcome());
}

// Leaves Passed alone, since this depends on the caller: RecordGameResult and
// RecordChallengeFailure set it afterwards.
void GameController::FillGameResult()
{
    FinishedGameActivity& record = *CurrentGameActivity();
    record.SetGameMode(ModeChoice::ins->gameMode);
    record.NotesOf = songEnd.SongOfNotes();
    record.ClearWeek = SongRun::ins->IsClearWeek();
    record.TryWeek = SongRun::ins->IsTryWeek();
    record.MissCount = missCount;
    record.Accuracy = GetAccuracy();
    record.Score = score;
    record.CoolCount = coolCount;
    record.GoodCount = goodCount;
    record.PerfectCount = perfectCount;
    record.TopPercent = GetTopPercent();
    record.Date = GameClock::Now();
}

// Fills the activity record, hands the numbers to the result screen through DataTransaction,
// grants coins, items and points, and saves at the end.
void GameController::RecordGameResult(PlayResult result)
{
    // EndSong may record before the closing animations and GoToResultScreen after them. Without
    // this flag, coins and items would be granted twice.
    if (std::exchange(songEnd.isRecorded, true))
        return;
    const bool isWon = result == PlayResult::WIN;
    FillGameResult();
    CurrentGameActivity()->Passed = isWon;

    DataTransaction& handed = DataTransaction::Instance();
    handed.perfectCount = perfectCount;
    handed.goodCount = goodCount;
    handed.coolCount = coolCount;
    handed.badCount = badCount;
    handed.missCount = missCount;
    handed.gameAccuracy = GetAccuracy();
    handed.topPercent = GetTopPercent();
    handed.matchRecorder = CurrentGameActivity();
    handed.ratingFC = GetRatingFC();
    // Needs ratingFC from the line above, and KeepRating below needs the level that is stored
    // here.
    handed.ratingLevel = Rating(SongEnd::GetRatingLevel(handed.ClearPercent(), handed.ratingFC, isWon,
                                                        ComingPlay::ins->isBotPlay, ModeChoice::ins->IsPracticeMode()));
    songEnd.KeepRating(handed);
    handed.gameResult = result;
    handed.reachedPercent = MusicTimeBar::ReachedPercent(musicController);
    songEnd.KeepSinger(handed);
    GrantSongCoins(result);
    SubmitPlayerPP(result);
    if (isWon) {
        // A song won by the bot doesn't get opened for free play.
        if (const SongRef song = SongCatalog::ins->GetCurrentSong();
            song && ModeChoice::ins->IsStoryMode() && !ComingPlay::ins->isBotPlay)
            OpenInFreePlay(*song);
        SongRun& songRun = *SongRun::ins;
        // Paid on top of the coins for the song, and decided before KeepRun and FinishWeek change
        // the run.
        if (songRun.IsClearWeek())
            PlayerDataPrefs::AddPlayerCoin(Scores::ins->GetCoinBonusWhenClearWeek());
        songRun.KeepRun(SongCatalog::ins->GetNextSong());
        songRun.FinishWeek();
        PushFinishedGameActivity();
    } else {
        GameActivityCenter::Instance().PushActivity(std::make_shared<LostGameActivity>(CurrentGameActivity()));
    }
    // Follows both branches, so that the activity of this play is already in the queue, and
    // precedes the save, so that stored changes it causes are included.
    GameActivityCenter::Instance().HandOut();
    StoredSettings().Save(); // saves everything at once, before the result is shown
}

/// Stores the icon for the result screen. If the singer has none, as some downloaded singers, uses the one that the
/// song names.
void SongEnd::KeepSinger(DataTransaction& handed) const
{
    const Ref<Character> singer = play.mapData->CurrentMyPlayer();
    const SongRef song = SongCatalog::ins->GetCurrentSong();
    // If the singer has no icon and there is no current song either, the icon is null.
    handed.singerIcon = singer && singer->icon ? singer->icon : song ? song->myCharacterIcon : nullptr;
}

/// Stores the rating if it is better than before. The list of songs then shows it as new.
void SongEnd::KeepRating(DataTransaction& handed)
{
    const Difficulty difficulty = ModeChoice::ins->gameDifficultMode;
    const GameMode mode = ListedMode(ModeChoice::ins->gameMode);
    // Must be read before TrySetRating, which replaces the stored value.
    const Rating before = Rating(PlayerDataPrefs::GetRating(play.songID, difficulty, mode));
    // The order matters: for a part of a song or a custom song, the first test returns before the
    // stored rating can be touched.
    if (!WasWholeSong() || !PlayerDataPrefs::TrySetRating(play.songID, difficulty, int(handed.ratingLevel), mode))
        return;
    handed.ratingLevelFreePlay = handed.ratingLevel;
    handed.ratingLevelFreeplayBefore = before;
    handed.difficultModeFreePlay = difficulty;
    handed.gameModeFreePlay = mode;
    handed.songIdNewRatingFreePlay = play.songID;
}

// Bot and practice plays get no rating, even when lost. For a won play, 100 percent gives Perfect,
// or PerfectGold with the combo SFC; 90 to 99 gives Excellent, 70 to 89 Great, 50 to 69 Good, and
// less is Bad.
int SongEnd::GetRatingLevel(int clearPercent, std::string_view fullCombo, bool won, bool isBotPlay, bool isPractice)
{
    if (isBotPlay || isPractice)
        return int(Rating::None);
    if (!won)
        return int(Rating::Bad);
    if (clearPercent > 99)
        return int(fullCombo == "SFC" ? Rating::PerfectGold : Rating::Perfect);
    // Sorted from high to low, because the loop returns at the first limit that is exceeded. In
    // the reverse order, 95 percent would already end at Good.
    constexpr std::pair<int, Rating> Above[] = {{89, Rating::Excellent}, {69, Rating::Great}, {49, Rating::Good}};
    for (const auto& [percent, rating] : Above)
        if (clearPercent > percent)
            return int(rating);
    return int(Rating::Bad);
}

// For modes with a different way to their results

void GameController::RecordFinishedGame()
{
    // Records the activity alone: no coins, points or rating, and isRecorded isn't set.
    FillGameResult();
    PushFinishedGameActivity();
}

// Expects the record to be filled already, because it is pushed as it is.
void GameController::PushFinishedGameActivity()
{
    DebugLog::Log("PushFinishedGameActivity: {}", CurrentGameActivity()->Text());
    GameActivityCenter::Instance().PushActivity(std::make_shared<FinishedSongActivity>(CurrentGameActivity()));
}

void GameController::RecordChallengeFailure()
{
    FillGameResult();
    CurrentGameActivity()->Passed = false;
    GameActivityCenter::Instance().PushActivity(std::make_shared<LostGameActivity>(CurrentGameActivity()));
}

// Coins, items and performance points

void GameController::GrantSongCoins(PlayResult result)
{
    DataTransaction& handed = DataTransaction::Instance();
    // DataTransaction outlives the play, so without this the result screen would show the coins of
    // an earlier song whenever the next line returns.
    handed.coinBonus = 0;
    // Returning here also leaves out the items, even if only the coin system is off.
    if (!GameConfig::IS_COIN_SYSTEM_ENABLED || ComingPlay::ins->isBotPlay || ModeChoice::ins->IsPracticeMode())
        return;
    // The share is taken after the multiplier: 100 coins doubled to 200, with 30 of 120 notes
    // sung, bring 50.
    handed.coinBonus = songEnd.ShareOfPart(GetSongCoinBonus(result));
    PlayerDataPrefs::AddPlayerCoin(handed.coinBonus);
    GrantSongItemRewards(result);
}

int SongEnd::CoinsOfSong() const
{
    const Difficulty difficulty = ModeChoice::ins->gameDifficultMode;
    const SongRef song = SongCatalog::ins->GetCurrentSong();
    const int ofSong = song ? song->GetCoinBonus(difficulty) : -1;
    // -1 means that the song sets no amount of its own, and a missing song is treated alike. An
    // amount of 0 is kept and doesn't fall back to the default.
    return ofSong == -1 ? play.GetDefaultCoinBonus(difficulty) : ofSong;
}

// Besides returning the coins, it stores the multiplier for the result screen. A lost song returns
// 0 and leaves the multiplier at 1.
int GameController::GetSongCoinBonus(PlayResult result)
{
    int& times = DataTransaction::Instance().xCoinTimes;
    times = 1;
    if (result != PlayResult::WIN)
        return 0;
    if (mapData && mapData->myPlayer && mapData->myPlayer->characterResource)
        times = mapData->myPlayer->characterResource->GetCoinMultiplier();
    return songEnd.CoinsOfSong() * times;
}

int GameController::GetDefaultCoinBonus(Difficulty difficulty)
{
    return ByDifficulty(difficulty, GameConfig::NUM_COIN_BONUS_EACH_SONG_EASY, GameConfig::NUM_COIN_BONUS_EACH_SONG,
                        GameConfig::NUM_COIN_BONUS_EACH_SONG_HARD, GameConfig::NUM_COIN_BONUS_EACH_SONG_HELL);
}

/// Gives the items for a won song. A part of a song brings none, and neither does the lesson, because it can't be lost.
void GameController::GrantSongItemRewards(PlayResult result)
{
    DataTransaction& handed = DataTransaction::Instance();
    // Cleared first, so that a play without items doesn't show those of an earlier one.
    handed.listGachaItemRewards.clear();
    if (result == PlayResult::WIN && GameConfig::GACHA_SYSTEM_ENABLE >= 1 && !songEnd.WasPart() &&
        !IsLessonOfStory(songID))
        handed.listGachaItemRewards = GrantSongItems();
}

/// Calculates the performance points of a won song. All of them count for the player's profile, but only those of good
/// plays for the ranking.
void GameController::SubmitPlayerPP(PlayResult result)
{
    DataTransaction& handed = DataTransaction::Instance();
    // Stays 0 unless the play is good enough for the ranking, even if its points are kept for the
    // profile.
    handed.playerPP = 0;
    const SongRef song = SongCatalog::ins->GetCurrentSong();
    ModeChoice& modeChoice = *ModeChoice::ins;
    // The test for a song has to stand before its id is read.
    const bool counts = result == PlayResult::WIN && PlayerPPManager::IsPPGameMode(modeChoice.gameMode) &&
                        !ComingPlay::ins->isBotPlay && !modeChoice.IsPracticeMode() && song &&
                        song->id != Song::TutorialId && !isCustomSongPlay;
    if (!counts)
        return;
    const Difficulty difficulty = modeChoice.gameDifficultMode;
    constexpr float Base = 3;
    // A nonzero value set for the song wins. Otherwise the maximum is calculated from its length,
    // its highest speed and the average time between notes.
    const int maxPP =
        song->maxPP
            ? song->maxPP
            : PlayerPPManager::CalculateMaxPP(musicController->musicPlayer->GetLength(), songEnd.GetMaxSpeedRatio(),
                                              Base, musicController->levelData->CalculateAvarageTimeBetweenTwoNote(),
                                              float(song->specialMaxPPBonus));
    // The difficulty enters only here: with a maximum of 155 and a ratio of 0.5, the cap is 77,
    // because 77.5 is rounded down.
    const int cap = ToInt(std::floor(PlayerPPManager::GetMaxPPRatio(difficulty) * float(maxPP)));
    const int points = playerPPSystem->CalculatePlayPP(GetAccuracy(), cap);
    const bool isGood =
        PlayerPPManager::IsPPRankingEnabled() && GetTopPercent() <= GameConfig::TOP_PERCENT_PLAYER_CAN_SUBMIT_PP;
    // A lower top percent is better, so plays above the limit end here, with their points kept
    // only as a best result of the song.
    if (!isGood)
        return PlayerPPManager::SetBestSongPP(song->id, points);
    handed.playerPP = points;
    PlayPoints::Keep({song->id, points, cap, difficulty, GetSpeedRate()});
}

// Always takes the speed of the hell difficulty, not the chosen one, so the maximum of a song is
// the same for each difficulty. The current song must exist; SubmitPlayerPP has checked this.
float SongEnd::GetMaxSpeedRatio()
{
    const float usual = GameConfig::DEFAULT_BOX_SPEED;
    const SongRef song = SongCatalog::ins->GetCurrentSong();
    const float fastest = (usual + play.musicController->levelData->offsetSpeed) *
                          song->GetSpeedMultiple(Difficulty::hell) * GameConfig::BOOST_SPEED_UP_RATE;
    // Cuts the ratio to one decimal without rounding up. With a usual speed of 10, a minimum
    // factor of 2 and a fastest speed of 23.7, the ratio 2.37 becomes 2.3; a fastest speed of 15
    // would be raised to 20 and give 2.
    return std::trunc(std::max(fastest, usual * float(GameConfig::HELL_MODE_MIN_SPEED)) / usual * 10) / 10;
}

// A loss is reported under the same id in PreGameOver, so changing the format here changes both
// events.
std::string SongEnd::ProgressionId()
{
    return fmt::format("{}_song_index_{}", NameOf(ModeChoice::ins->gameMode), SongCatalog::ins->currentSongId);
}

void SongEnd::LogSongCompleteEvent()
{
    AnalyticsHub::Instance().CustomGameEvents->ProgressionComplete(ProgressionId(), play.score);
}

} // namespace rvx
