// Weeks that the player left half way: stores the song at which they continue, and the points so far.
#include "game/levels/KeptRun.h"

#include "engine/base/Numbers.h"
#include "engine/base/Settings.h"
#include "engine/base/Unicode.h"
#include "engine/object/Describe.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/StoredKey.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/Scores.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/levels/StoryWeeks.h"

#include <algorithm>
#include <fmt/format.h>
#include <optional>

namespace rvx {

namespace {

// An empty songId means that there is no run.
struct KeptRun {
    int score = 0, weekScore = 0;
    std::string songId;
    std::optional<Difficulty> difficulty;
};

/// Returns the key of a stored run. `eventId` is empty for stories.
std::string KeyOf(GameMode mode, std::string_view eventId, std::string_view weekId)
{
    // The mode comes before the event and the week, so all story runs of a mode share one
    // beginning. IsWeekOfRunFinished relies on that.
    return std::string(std::string_view(StoredKey("week-run-", mode, "-", eventId, weekId)));
}

/// Stored as "1200,800,song,hard". Earlier versions wrote no difficulty.
KeptRun ParseRun(std::string_view text)
{
    const std::vector<std::string> parts = engine::Split(text, ",");
    if (parts.size() != 3 && parts.size() != 4)
        return {};
    // A number that can't be read counts as 0, while a wrong count of parts discards the whole
    // run.
    KeptRun run{engine::ParseInt(parts[0]).value_or(0), engine::ParseInt(parts[1]).value_or(0), parts[2], {}};
    // With three parts the last one is the song's id. The check of the size keeps a song named
    // "hard" from being taken for a difficulty.
    if (const auto* difficulty = engine::EnumOf<Difficulty>().Find(parts.back()); difficulty && parts.size() == 4)
        run.difficulty = Difficulty(difficulty->value);
    return run;
}

KeptRun ReadRun(std::string_view key) { return ParseRun(StoredText(key)); }

void StoreRun(std::string_view key, const KeptRun& run)
{
    // Brings its own comma, so a run without a difficulty is stored in three parts, which ParseRun
    // accepts.
    const std::string difficulty = run.difficulty ? "," + std::string(NameOf(*run.difficulty)) : "";
    Store(key, fmt::format("{},{},{}{}", run.score, run.weekScore, run.songId, difficulty));
}

} // namespace

// Looks in the old list, because only there the lost song still has its place. If a week had songs
// a, b, c, its run stops at b, and b is gone, the run moves on to c with its points unchanged.
// Runs of events aren't touched.
void FollowKeptRuns(const std::vector<SongRef>& before, const std::vector<SongRef>& now)
{
    auto isThere = [&](const SongRef& song) { return std::ranges::count(now, song->id, &Song::id) > 0; };
    for (GameMode mode : StoryModes)
        for (auto song = before.begin(); song != before.end(); ++song) {
            const std::string key = KeyOf(mode, "", (*song)->weekId);
            KeptRun run = ReadRun(key);
            if (run.songId != (*song)->id || isThere(*song))
                continue;
            const auto next = std::find_if(song, before.end(), [&](const SongRef& other) {
                return other->weekId == (*song)->weekId && IsInStory(*other, mode) && isThere(other);
            });
            // No later song of the week is left. The run stays as it is, and SongToStart falls
            // back to the week's first song.
            if (next == before.end())
                continue;
            run.songId = (*next)->id;
            StoreRun(key, run);
        }
}

bool IsKeptRun(std::string_view key) { return key.starts_with("week-run-"); }

bool IsFurther(std::string_view run, std::string_view other)
{
    // Pairs compare the place in the list first and the points second: place 5 with 100 points
    // beats place 4 with 9000. An unknown song gets -1 and so ranks behind every listed one.
    const auto placeOf = [](const KeptRun& kept) {
        const std::vector<SongRef>& songs = SongCatalog::ins->listSong;
        const auto song = std::ranges::find(songs, kept.songId, &Song::id);
        return std::pair(song == songs.end() ? -1 : song - songs.begin(), kept.weekScore);
    };
    return placeOf(ParseRun(run)) > placeOf(ParseRun(other));
}

bool IsWeekOfRunFinished(std::string_view key, const engine::Settings& progress)
{
    // What follows the beginning is the week's id. The dash at its end keeps a mode from matching
    // another one whose text merely starts the same. Keys of other modes give false.
    for (const GameMode mode : StoryModes)
        if (const std::string beginning = KeyOf(mode, "", ""); key.starts_with(beginning))
            return progress.GetInt(StoredKey("WeekComplete-", key.substr(beginning.size()), "-", mode)) > 0;
    return false;
}

std::string SongRun::WeekRunKey(View weekId) const
{
    return KeyOf(ModeChoice::ins->gameMode, ModeChoice::ins->eventId, weekId);
}

// Stores the run under the week of the current song if `next` belongs to that week. A null `next`
// or one from another week ends the run and erases it. Tried weeks and bot plays leave a stored
// run alone.
void SongRun::KeepRun(const SongRef& next)
{
    const SongRef song = SongCatalog::ins->GetCurrentSong();
    if (!song || !ModeChoice::ins->HasRunOfWeek() || isTryWeek || ComingPlay::ins->isBotPlay)
        return;
    const std::string key = WeekRunKey(song->weekId);
    if (next && next->week == song->week)
        StoreRun(key,
                 {Scores::ins->currentScore, Scores::ins->weekScore, next->id, ModeChoice::ins->gameDifficultMode});
    else
        engine::StoredSettings().Erase(key);
}

// Returns null for a week without songs, and its first song if no run is stored or the stored song
// isn't in the week.
SongRef SongRun::SongToStart(int week) const
{
    const SongCatalog::Songs songs = SongCatalog::ins->GetWeekSong(week);
    if (songs.empty())
        return nullptr;
    const auto kept = std::ranges::find(songs, ReadRun(WeekRunKey(songs.front()->weekId)).songId, &Song::id);
    return kept == songs.end() ? songs.front() : *kept;
}

Difficulty SongRun::DifficultyOf(const Song& next) const
{
    const KeptRun kept = ReadRun(WeekRunKey(next.weekId));
    const bool goesOn = ModeChoice::ins->IsStoryMode() && kept.songId == next.id;
    // The stored difficulty counts only for the very song at which the run continues. Runs stored
    // without one use the usual choice.
    return goesOn && kept.difficulty ? *kept.difficulty : ModeChoice::ins->DifficultyOfNextSong();
}

// Rewrites only the difficulty; song and points stay. Without a stored run nothing is written, so
// a change of difficulty never creates one.
void SongRun::ChangeDifficultyOfRun(int week)
{
    const SongRef song = SongToStart(week);
    const std::string key = song ? WeekRunKey(song->weekId) : "";
    KeptRun run = ReadRun(key);
    if (run.songId.empty())
        return;
    run.difficulty = ModeChoice::ins->gameDifficultMode;
    StoreRun(key, run);
}

void SongRun::TakeKeptScores()
{
    const SongRef song = SongCatalog::ins->GetCurrentSong();
    if (!song || !ModeChoice::ins->IsStoryMode() || isTryWeek) // in events each song is scored by itself
        return;
    const KeptRun kept = ReadRun(WeekRunKey(song->weekId));
    // The points belong to the song at which the run stopped. Starting the week at another song
    // must not take them over.
    if (kept.songId != song->id)
        return;
    Scores& scores = *Scores::ins;
    scores.currentScore = kept.score;
    scores.weekScore = kept.weekScore;
    scores.weekScoreWeek = song->week;
}

} // namespace rvx
