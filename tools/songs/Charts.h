/// Makes charts from sung lines: chooses the notes of each difficulty and writes them in the game's format.
#pragma once

#include "tools/songs/ChartRules.h"
#include "tools/songs/Score.h"

#include <string>
#include <vector>

namespace rvx::songs {

struct ChartNote {
    int start = 0;  ///< milliseconds from the first sample
    int length = 0; ///< milliseconds held, 0 for a tap
    int lane = 0;   ///< 0 to 3
    int pitch = 60;
    Side side = Side::Player;
    int bar = 0;
    std::string tag;        ///< only for notes that control the stage
    bool companion = false; ///< the player plays it, but the character who keeps the beat sings it
};

/// Returns the notes in order of time. Each is at the beginning of a sung syllable.
std::vector<ChartNote> MakeChart(const Score& score, Level level);

/// Returns the changes of tempo after which the cast would dance off the beat. The cast counts the beats from the
/// song's start at the new tempo, so the time before the change must be a whole number of bars at this tempo.
std::vector<std::string> FindLostBeats(const Score& score);

/// Returns a chart with one section for each bar, with the side whose turn it is, and with the score's notes for the
/// stage.
std::string ChartJson(const Score& score, const std::vector<ChartNote>& notes, const std::string& songId);
/// Returns a chart of the tune for one singer. In each bar, it keeps the side with the most notes. Long rests are
/// shortened.
std::string SoloJson(Score score, const std::vector<ChartNote>& notes, const std::string& songId);

} // namespace rvx::songs
