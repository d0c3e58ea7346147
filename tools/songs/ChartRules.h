/// What two thumbs can play, and how the difficulties rise from the game's first song to its last.
#pragma once

#include <algorithm>

namespace rvx::songs {

enum class Level { Easy, Normal, Hard };

struct Shares {
    double least = 0, most = 0;
    double Middle() const { return (least + most) / 2; }
};

struct ChartRules {
    double firstRate, lastRate; ///< notes a second in one's turn, in the first song and the last
    double densest;             ///< notes a second in the densest two seconds
    double gap;                 ///< seconds between two notes, at least
    Shares chords, holds;       ///< of all notes
    int run, lastRun;           ///< notes in a row that follow each other within `quick`, the last song apart

    /// `place` is the song's: 0 the first, 1 the last, below 0 a lesson.
    double Rate(double place) const { return firstRate + (lastRate - firstRate) * place; }
    int Run(double place) const { return place < 1 ? run : lastRun; }
    /// A lesson asks for one note after the other: each that is missed is waited for.
    Shares ChordsAt(double place) const { return place < 0 ? Shares{} : chords; }
};

constexpr double quick = 0.25;          // seconds; what follows sooner belongs to a run
constexpr double sameLaneGap = 0.19;    // seconds; quicker on one lane is a cramp, not a rhythm
constexpr double denseWindow = 2;       // seconds
constexpr double quietShare = 0.6;      // of the notes a second, where a section says that it is quiet
constexpr double shortestHold = 0.4;    // seconds; shorter syllables are taps
constexpr double breathAfterHold = 0.1; // seconds to lift the finger

constexpr ChartRules chartRules[] = {
    {1.2, 1.8, 2.5, 0.400, {0, 0}, {0.15, 0.25}, 1, 1},
    {2.0, 3.2, 4.5, 0.220, {0.02, 0.05}, {0.12, 0.20}, 8, 8},
    {3.5, 5.5, 7.5, 0.105, {0.08, 0.12}, {0.10, 0.15}, 16, 32},
};
constexpr const ChartRules& RulesFor(Level level) { return chartRules[static_cast<int>(level)]; }

} // namespace rvx::songs
