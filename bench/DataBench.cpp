/*
 * Measures the lookups of player data behind a long list of songs: unlocks, favorites, ratings and
 * high scores. Scores are first written to the stored settings that the whole process shares,
 * under keys made from the mode and the song's name. The measured loop then asks for the same
 * values again in each run.
 */
#include "engine/base/Numbers.h"
#include "engine/base/Settings.h"
#include "game/data/PlayerDataPrefs.h"

#include <benchmark/benchmark.h>

using namespace rvx;

namespace {

/// Reads everything that a list of 1,250 songs needs in one frame. The player has scores for 600 of them.
void ReadPlayerData(benchmark::State& state)
{
    std::vector<std::string> songs;
    // Ten songs share a week: the last one is week-124_song-1249.
    for (int i = 0; i < 1250; i++)
        songs.push_back(engine::Format("week-{0}_song-{1}", i / 10, i));
    // Scores exist only for the first 600 songs and only in free play, so many lookups have no
    // stored value to find.
    for (int i = 0; i < 600; i++)
        engine::StoredSettings().SetInt(engine::Format("high_score_FreePlay_{0}", songs[i]), i);
    for (auto _ : state) {
        int64_t sum = 0;
        // Each song takes 4 single calls, 4 ratings and 4 modes with 2 calls each, 16 in all. For
        // 1,250 songs this makes the 20,000 reads of the label.
        for (const std::string& song : songs) {
            sum += PlayerDataPrefs::IsSongUnlocked(GameMode::FreePlay, song, 2);
            sum += PlayerDataPrefs::GetSongAdsUnlock(GameMode::FreePlay, song);
            sum += PlayerDataPrefs::IsFavoriteSong(song);
            sum += PlayerDataPrefs::IsSongOptionUnlocked(GameMode::FreePlay, song);
            for (int hard = 0; hard < 4; hard++)
                sum += PlayerDataPrefs::GetRating(song, Difficulty(hard), GameMode::FreePlay);
            for (GameMode mode :
                 {GameMode::FreePlay, GameMode::StoryMode, GameMode::TwoJivler, GameMode::FreePlayNoteUp})
                sum += PlayerDataPrefs::GetHighScore(mode, song) + PlayerDataPrefs::IsWeekUnlocked(mode, song);
        }
        benchmark::DoNotOptimize(sum);
    }
    state.SetLabel("20,000 reads");
}
BENCHMARK(ReadPlayerData)->Unit(benchmark::kMillisecond);

} // namespace
