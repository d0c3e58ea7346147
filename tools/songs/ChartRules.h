/// The limits of what two thumbs can play, and how much harder the charts get from the game's first song to its last.
#pragma once

#include <algorithm>

namespace rvx::songs {

enum class Level { Easy, Normal, Hard };

struct Shares {
    double least = 0, most = 0;
    double Middle() const { return (least + most) / 2; }
};

struct ChartRules {
    double firstRate, lastRate; ///< notes a second during a turn, in the game's first and last song
    double densest;             ///< notes a second in the densest two seconds
    double gap;                 ///< least seconds between two notes
    Shares chords, holds;       ///< shares of all notes
    /// Most notes in a row with less than `quick` seconds between them; `lastRun` is for the game's last song.
    int run, lastRun;

    /// `place` is the song's place in the game: 0 the first, 1 the last, below 0 a lesson.
    double Rate(double place) const { return firstRate + (lastRate - firstRate) * place; }
    int Run(double place) const { return place < 1 ? run : lastRun; }
    /// A lesson has no chords, because it waits for each missed note separately.
    Shares ChordsAt(double place) const { return place < 0 ? Shares{} : chords; }
};

constexpr double quick = 0.25;          // seconds; notes that follow sooner belong to a run
constexpr double sameLaneGap = 0.19;    // seconds; faster notes on one lane are too hard to play
constexpr double denseWindow = 2;       // seconds
constexpr double quietShare = 0.6;      // share of the usual notes a second in sections with quiet=yes
constexpr double shortestHold = 0.4;    // seconds; shorter syllables are taps
constexpr double breathAfterHold = 0.1; // seconds to lift the finger

constexpr ChartRules chartRules[] = {
    {1.2, 1.8, 2.5, 0.400, {0, 0}, {0.15, 0.25}, 1, 1},
    {2.0, 3.2, 4.5, 0.220, {0.02, 0.05}, {0.12, 0.20}, 8, 8},
    {3.5, 5.5, 7.5, 0.105, {0.08, 0.12}, {0.10, 0.15}, 16, 32},
};
constexpr const ChartRules& RulesFor(Level level) { return chartRules[static_cast<int>(level)]; }

} // namespace rvx::songs
