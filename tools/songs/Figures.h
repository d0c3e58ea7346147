/// The figures of a song, and which of them lie outside of what was found good.
#pragma once

#include "tools/songs/Charts.h"
#include "tools/songs/Render.h"

#include <array>
#include <string>
#include <vector>

namespace rvx::songs {

struct ChartFigures {
    int notes = 0;      ///< times at which something is to be done
    double rate = 0;    ///< a second, in one's turn
    double densest = 0; ///< a second, in the densest two seconds
    int quickest = 0;   ///< milliseconds between two of them
    double chords = 0;  ///< share of all
    double holds = 0;   ///< share of all
    int run = 0;        ///< most in a row that follow each other quickly
    int company = 0;    ///< held notes with taps beside them
    std::array<int, 4> lanes{};
};
ChartFigures MeasureChart(const std::vector<ChartNote>& notes, Side side);

/// Who sings in each bar: the side with more notes, `p` the player, `o` the opponent, `=` both alike, `.` nobody.
std::string SungBars(const Score& score);

/// How long the player sits and listens.
struct TurnFigures {
    double share = 0;       ///< of the bars in which anybody sings, those that belong to the player
    double first = 0;       ///< seconds until the first note
    double longest = 0;     ///< seconds between two notes, at most
    int apart = 0;          ///< semitones between the middle pitches of the two sides
    double high = 0;        ///< share of the player's notes above a4, where vowels lose their colour
    double steps = 0;       ///< share of the player's intervals that are a step or none
    double othersSteps = 0; ///< the same of the opponent's
};
TurnFigures MeasureTurns(const Score& score);

struct SectionFigures {
    const Section* section = nullptr;
    double loudness = 0; ///< LUFS of everything
    double voices = 0;   ///< LU against the band, while somebody sings
    bool sung = false;
};
std::vector<SectionFigures> MeasureSections(const Score& score, const Tracks& tracks);

struct OnsetFigures {
    int sung = 0;     ///< notes whose beginning no other voice covers
    int heard = 0;    ///< of these
    int off = 0;      ///< of these, more than ten milliseconds away from their chart notes
    double worst = 0; ///< seconds
};
OnsetFigures MeasureOnsets(const Score& score, const Stereo& voices);

/// The rules of the charts, of the turns and of the registers.
std::vector<std::string> FindChartFaults(const Score& score);

/// What keeps the lead's tune from being sung back.
std::vector<std::string> FindLeadFaults(const Score& score);

/// Loudness, balance, colour and silence of what was rendered.
std::vector<std::string> FindMixFaults(const Score& score, const Tracks& tracks);

} // namespace rvx::songs
