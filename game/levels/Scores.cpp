#include "game/levels/Scores.h"

#include "engine/object/Describe.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/ByDifficulty.h"
#include "game/data/GameConfig.h"
#include "game/data/ListedMode.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/SongLeaderboards.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/LevelController.h"
#include "game/levels/StoryWeeks.h"
#include "game/levels/Weeks.h"

#include <algorithm>

namespace rvx {

DESCRIBE(Scores)
{
    RUNTIME(currentScore, weekScore, weekScoreWeek)
    CALLABLE(ClearWeek)
}

static constexpr const char* RunKey = "mode-story";

void Scores::AddScore(int score, bool isCustomRange)
{
    LevelController& levels = *LevelController::ins;
    SongRef song = levels.GetCurrentSong();
    DataTransaction& play = DataTransaction::Instance();
    play.hasNewBest = false;
    if (levels.isBotPlay || levels.IsPracticeMode() || !song)
        return;
    play.songScore = score; // a replay takes it back
    currentScore += score;
    weekScore = song->week == weekScoreWeek ? weekScore + score : score;
    weekScoreWeek = song->week;
    if (isCustomRange)
        return;
    const bool isBestRun = PlayerDataPrefs::TrySetHighScore(levels.gameMode, levels.eventId + RunKey, currentScore);
    PlayerDataPrefs::TrySetHighScore(levels.gameMode, levels.eventId + "week-" + song->weekId, weekScore);
    const bool isBestOfSong = PlayerDataPrefs::TrySetHighScore(levels.SongMode(), levels.eventId + song->id, score);
    play.hasNewBest = isBestOfSong || (levels.IsStoryMode() && isBestRun);
    PostBest(song, levels.eventId + song->id);
}

/// Once for each new best. Until the board has taken it, the next play of the song tries again.
void Scores::PostBest(const SongRef& song, const std::string& key)
{
    const GameMode mode = LevelController::ins->SongMode();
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

int Scores::GetHighScore(int score, View key) const
{
    LevelController& levels = *LevelController::ins;
    const int best = levels.IsStoryMode()
                         ? PlayerDataPrefs::GetHighScore(levels.gameMode, levels.eventId + RunKey)
                         : PlayerDataPrefs::GetHighScore(levels.SongMode(), levels.eventId + std::string(key));
    return std::max(score, best);
}

/// Earlier versions stored weeks by their numbers.
void Scores::ConvertHighScoreOldToNew()
{
    if (PlayerDataPrefs::IsHighScoreConverted())
        return;
    for (const WeekInfo& info : Weeks::ins->weeksInfo)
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

int Scores::GetCoinBonusWhenClearWeek() const
{
    if (GameConfig::IS_COIN_SYSTEM_ENABLED == 0)
        return 0;
    int coins = 0;
    LevelController& levels = *LevelController::ins;
    for (const SongRef& song : levels.GetWeekSong(Weeks::ins->currentWeek)) {
        int bonus = song->GetCoinBonus(levels.gameDifficultMode);
        coins += bonus == -1 ? ConfiguredBonus(levels.gameDifficultMode) : bonus;
    }
    return coins;
}

void Scores::ClearWeek()
{
    weekScore = 0;
    weekScoreWeek = Weeks::NoWeek;
}

} // namespace rvx
