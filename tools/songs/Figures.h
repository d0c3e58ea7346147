/// Measures a song, and finds the figures that are outside the limits for good songs.
#pragma once

#include "tools/songs/Charts.h"
#include "tools/songs/Render.h"

#include <array>
#include <string>
#include <vector>

namespace rvx::songs {

struct ChartFigures {
    int notes = 0;      ///< times with at least one note
    double rate = 0;    ///< notes a second during turns
    double densest = 0; ///< notes a second in the densest two seconds
    int quickest = 0;   ///< shortest time between two notes, in milliseconds
    double chords = 0;  ///< share of `notes`
    double holds = 0;   ///< share of `notes`
    int run = 0;        ///< most notes in a row that follow each other quickly
    int company = 0;    ///< held notes with taps beside them
    std::array<int, 4> lanes{};
};
ChartFigures MeasureChart(const std::vector<ChartNote>& notes, Side side);

/// Returns a letter for each bar: `p` if the player's side has more notes, `o` if the others have, `=` if both have the
/// same number, `.` if nobody sings.
std::string SungBars(const Score& score);

/// How much the player has to do, and what both sides sing.
struct TurnFigures {
    double share = 0;       ///< share of the sung bars that belong to the player
    double first = 0;       ///< seconds until the player's first note
    double longest = 0;     ///< longest time without a note for the player, in seconds
    int apart = 0;          ///< semitones between the median pitches of the two sides
    double high = 0;        ///< share of the player's notes above a4, where vowels sound alike
    double steps = 0;       ///< share of the player's intervals of at most two semitones
    double othersSteps = 0; ///< the same for the opponent
};
TurnFigures MeasureTurns(const Score& score);

struct SectionFigures {
    const Section* section = nullptr;
    double loudness = 0; ///< LUFS of the band and the voices together
    double voices = 0;   ///< LU by which the voices are louder than the band while somebody sings
    bool sung = false;
};
std::vector<SectionFigures> MeasureSections(const Score& score, const Tracks& tracks);

struct OnsetFigures {
    int sung = 0;     ///< notes that begin while no other voice sounds
    int heard = 0;    ///< those whose beginning was found in the sound
    int off = 0;      ///< those that are more than ten milliseconds away from their chart notes
    double worst = 0; ///< greatest distance in seconds
};
OnsetFigures MeasureOnsets(const Score& score, const Stereo& voices);

/// Checks the rules for charts, turns and pitches. Returns a sentence for each problem.
std::vector<std::string> FindChartFaults(const Score& score);

/// Returns what makes it hard to sing the lead's tune back.
std::vector<std::string> FindLeadFaults(const Score& score);

/// Checks the loudness, balance, spectrum and silences of rendered tracks.
std::vector<std::string> FindMixFaults(const Score& score, const Tracks& tracks);

} // namespace rvx::songs
