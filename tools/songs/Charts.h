/// Charts out of sung lines: what each difficulty keeps of them, and how it is written down.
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
    std::string tag;        ///< of a note for the stage
    bool companion = false; ///< played by the player, but sung by the one who keeps the beat
};

/// In order of time. Each note stands where a syllable is sung.
std::vector<ChartNote> MakeChart(const Score& score, Level level);

/// Changes of tempo after which the cast would dance off the beat: it counts from the song's start at the new tempo, so
/// that count has to be whole bars there.
std::vector<std::string> FindLostBeats(const Score& score);

/// One section for each bar, with the side whose turn it is, and the score's notes for the stage.
std::string ChartJson(const Score& score, const std::vector<ChartNote>& notes, const std::string& songId);
/// The tune alone, for one singer: of those who sing together it keeps the one with the most notes, and nobody waits
/// long for the next.
std::string SoloJson(Score score, const std::vector<ChartNote>& notes, const std::string& songId);

} // namespace rvx::songs
