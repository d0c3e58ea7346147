#include "game/levels/Scores.h"

#include "engine/base/Settings.h"
#include "engine/object/Describe.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/ByDifficulty.h"
#include "game/data/GameConfig.h"
#include "game/data/Ledger.h"
#include "game/data/ListedMode.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/SongLeaderboards.h"
#include "game/data/StoredKey.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/FormerWeeks.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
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

void Scores::OnCreated()
{
    ins = this;
    SongCatalog::ins->onWeeksCounted.Add(
        this, [this](const FormerWeeks& former) { weekScoreWeek = former.Now(weekScoreWeek, Weeks::NoWeek); });
}

/// Returns the key of a best score. Songs of events use the same key as in the song lists, so that both share one best
/// score.
static std::string KeyOfSong(std::string_view songId)
{
    const ModeChoice& mode = *ModeChoice::ins;
    return (mode.gameMode == GameMode::EventMode ? "" : mode.eventId) + std::string(songId);
}

void Scores::AddScore(int score, bool isCustomSong)
{
    SongRef song = SongCatalog::ins->GetCurrentSong();
    DataTransaction& play = DataTransaction::Instance();
    play.hasNewBest = false;
    ModeChoice& modeChoice = *ModeChoice::ins;
    if (ComingPlay::ins->isBotPlay || modeChoice.IsPracticeMode() || !song)
        return;
    play.songScore = score; // a replay subtracts it again
    currentScore += score;
    weekScore = song->week == weekScoreWeek ? weekScore + score : score;
    weekScoreWeek = song->week;
    if (isCustomSong)
        return;
    const bool isBestRun =
        PlayerDataPrefs::TrySetHighScore(modeChoice.gameMode, modeChoice.eventId + RunKey, currentScore);
    PlayerDataPrefs::TrySetHighScore(modeChoice.gameMode, modeChoice.eventId + "week-" + song->weekId, weekScore);
    if (modeChoice.Rules().Has(GameModeRules::SongsInPart)) // no list shows the best scores of these songs
        return;
    const bool isBestOfSong = PlayerDataPrefs::TrySetHighScore(modeChoice.SongMode(), KeyOfSong(song->id), score);
    play.hasNewBest = isBestOfSong || (modeChoice.IsStoryMode() && isBestRun);
    PostBest(song, KeyOfSong(song->id));
}

/// Posts a best score to the song's leaderboard, once. If the leaderboard doesn't accept it, the next play of the song
/// tries again.
void Scores::PostBest(const SongRef& song, const std::string& key)
{
    const GameMode mode = ModeChoice::ins->SongMode();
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
    ModeChoice& modeChoice = *ModeChoice::ins;
    const int best = modeChoice.IsStoryMode()
                         ? PlayerDataPrefs::GetHighScore(modeChoice.gameMode, modeChoice.eventId + RunKey)
                         : PlayerDataPrefs::GetHighScore(modeChoice.SongMode(), KeyOfSong(key));
    return std::max(score, best);
}

/// Moves values of songs to the keys of the list that shows them. Where both keys have a value, keeps the larger one.
static void MoveToList(std::string_view kind, GameMode mode)
{
    const std::string former(StoredKey(kind, mode, "_"));
    for (const std::string& key : engine::StoredSettings().Keys()) {
        if (!key.starts_with(former))
            continue;
        const std::string_view id = std::string_view(key).substr(former.size());
        if (id == RunKey || id.starts_with("week-")) // the totals of runs and weeks stay with their mode
            continue;
        const StoredKey listed(kind, ListedMode(mode), "_", id);
        Store(listed, std::max(StoredInt(listed), StoredInt(key)));
        engine::StoredSettings().Erase(key);
    }
}

/// Moves the best scores and ratings of songs to the song lists. Earlier versions stored them separately for the story,
/// events and rising notes.
static void ListBestOfSongs()
{
    for (int number = 0; number < GameModeCount; ++number) {
        const GameMode mode = GameMode(number);
        if (ListedMode(mode) == mode)
            continue;
        MoveToList("Rating_", mode);
        if (mode != GameMode::EventMode) // its keys also contain the event
            MoveToList("high_score_", mode);
    }
    const engine::AssetRef<SongData>& data = SongCatalog::ins->songData;
    for (const SongRef& song : data ? data->listSong : SongCatalog::Songs())
        for (const auto& event : data->eventDataMasters)
            if (event)
                PlayerDataPrefs::TrySetHighScore(
                    GameMode::FreePlay, song->id,
                    PlayerDataPrefs::GetHighScore(GameMode::EventMode, event->eventId + song->id));
}

/// Brings progress of earlier versions into the current format. They used a week's number instead of its id in the keys
/// of best scores.
void Scores::ConvertHighScoreOldToNew()
{
    if (PlayerDataPrefs::IsHighScoreConverted())
        return;
    ListBestOfSongs();
    for (const WeekInfo& info : Weeks::ins->weeksInfo)
        for (GameMode mode : StoryModes) {
            int best = PlayerDataPrefs::GetHighScore(mode, "week-" + std::to_string(info.week));
            PlayerDataPrefs::TrySetHighScore(mode, "week-" + info.weekId, best);
        }
    if (!HasLedger(engine::StoredSettings()))
        WriteLedger(engine::StoredSettings(), BeforeLedger);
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
    for (const SongRef& song : SongCatalog::ins->GetWeekSong(Weeks::ins->currentWeek)) {
        int bonus = song->GetCoinBonus(ModeChoice::ins->gameDifficultMode);
        coins += bonus == -1 ? ConfiguredBonus(ModeChoice::ins->gameDifficultMode) : bonus;
    }
    return coins;
}

void Scores::ClearWeek()
{
    weekScore = 0;
    weekScoreWeek = Weeks::NoWeek;
}

} // namespace rvx
