// The scores of the level controller: of the run, of the week, and the best ones, which are stored.

#include "game/data/ApplicationStorageFactory.h"
#include "game/data/ByDifficulty.h"
#include "game/data/GameConfig.h"
#include "game/data/ListedMode.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/SongLeaderboards.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/LevelController.h"
#include "game/levels/StoryWeeks.h"

#include <algorithm>

namespace rvx {

static constexpr const char* RunKey = "mode-story";

/// In which the best scores of songs are kept.
GameMode LevelController::SongMode() const { return ListedMode(gameMode); }

void LevelController::AddScore(int score, bool isCustomRange)
{
    SongRef song = GetCurrentSong();
    DataTransaction& play = DataTransaction::Instance();
    play.hasNewBest = false;
    if (isBotPlay || IsPracticeMode() || !song)
        return;
    play.songScore = score; // a replay takes it back
    currentScore += score;
    weekScore = song->week == weekScoreWeek ? weekScore + score : score;
    weekScoreWeek = song->week;
    if (isCustomRange)
        return;
    const bool isBestRun = PlayerDataPrefs::TrySetHighScore(gameMode, eventId + RunKey, currentScore);
    PlayerDataPrefs::TrySetHighScore(gameMode, eventId + "week-" + song->weekId, weekScore);
    const bool isBestOfSong = PlayerDataPrefs::TrySetHighScore(SongMode(), eventId + song->id, score);
    play.hasNewBest = isBestOfSong || (IsStoryMode() && isBestRun);
    PostBest(song, eventId + song->id);
}

/// Once for each new best. Until the board has taken it, the next play of the song tries again.
void LevelController::PostBest(const SongRef& song, const std::string& key)
{
    const GameMode mode = SongMode();
    const int best = PlayerDataPrefs::GetHighScore(mode, key);
    if (!postSongScore || !SongLeaderboards::HasBoards(mode) || song->id == Song::TutorialId ||
        PlayerDataPrefs::IsHighScorePosted(mode, key, best) ||
        !ApplicationStorageFactory::Instance().PlayerSettingStorage.HasPlayerName())
        return;
    postSongScore(song, mode, float(best), [mode, key, best](bool isTaken) {
        if (isTaken)
            PlayerDataPrefs::SetPostedHighScore(mode, key, best);
    });
}

int LevelController::GetHighScore(int score, View key) const
{
    const int best = IsStoryMode() ? PlayerDataPrefs::GetHighScore(gameMode, eventId + RunKey)
                                   : PlayerDataPrefs::GetHighScore(SongMode(), eventId + std::string(key));
    return std::max(score, best);
}

/// Earlier versions stored weeks by their numbers.
void LevelController::ConvertHighScoreOldToNew()
{
    if (PlayerDataPrefs::IsHighScoreConverted())
        return;
    for (const WeekInfo& info : weeksInfo)
        for (GameMode mode : StoryModes) {
            int best = PlayerDataPrefs::GetHighScore(mode, "week-" + std::to_string(info.week));
            PlayerDataPrefs::TrySetHighScore(mode, "week-" + info.weekId, best);
        }
    PlayerDataPrefs::SetHighScoreConverted(1);
}

static int ConfiguredBonus(Difficulty difficulty)
{
    using Config = GameConfig;
    return ByDifficulty(difficulty, Config::NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR_EASY,
                        Config::NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR, Config::NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR_HARD,
                        Config::NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR_HELL);
}

int LevelController::GetCoinBonusWhenClearWeek() const
{
    if (GameConfig::IS_COIN_SYSTEM_ENABLED == 0)
        return 0;
    int coins = 0;
    for (const SongRef& song : GetWeekSong(currentWeek)) {
        int bonus = song->GetCoinBonus(gameDifficultMode);
        coins += bonus == -1 ? ConfiguredBonus(gameDifficultMode) : bonus;
    }
    return coins;
}

void LevelController::ClearWeek()
{
    weekScore = 0;
    weekScoreWeek = NoWeek;
}

bool LevelController::CanUnlockSong() const
{
    return !isTryWeek && IsStoryMode() && GameConfig::CAN_UNLOCK_SONG_WHEN_PLAY_STORY_MODE > 0;
}

} // namespace rvx
