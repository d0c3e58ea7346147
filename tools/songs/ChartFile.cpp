// Writes charts in the game's format: bars, each with the side whose turn it is.
#include "tools/songs/Charts.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <fmt/format.h>

namespace rvx::songs {

namespace {

/// The two flags of a bar: whether the player plays its notes, and whether the companion is seen to sing them.
struct Turn {
    bool ofPlayer = false, ofCompanion = false;

    bool operator==(const Turn&) const = default;
};
constexpr std::array<Turn, 4> turns{{{true, false}, {false, false}, {false, true}, {true, true}}};

Turn TurnOf(const ChartNote& note)
{
    return {note.side == Side::Player, note.side == Side::Girlfriend || note.companion};
}

struct Bar {
    double tempo = 120;
    Turn turn;
    bool changesTempo = false;
    std::vector<const ChartNote*> notes;
};

/// Gives each bar to the singers with the most notes in it. If several sing in a bar, each gets the first such bar, and
/// later at least every third.
void SetTurns(std::vector<Bar>& bars, const std::vector<ChartNote>& notes)
{
    std::vector<std::array<int, turns.size()>> counts(bars.size());
    for (const ChartNote& note : notes)
        counts[note.bar][std::ranges::find(turns, TurnOf(note)) - turns.begin()]++;
    std::array<int, turns.size()> waiting;
    waiting.fill(2);
    size_t turn = 1;
    for (size_t bar = 0; bar < bars.size(); bar++) {
        const auto& count = counts[bar];
        if (std::ranges::max(count) > 0)
            turn = std::ranges::max_element(count) - count.begin();
        for (size_t i = 0; i < turns.size(); i++)
            if (count[i] > 0 && waiting[i] >= 2)
                turn = i;
        for (size_t i = 0; i < turns.size(); i++)
            waiting[i] = i == turn ? 0 : waiting[i] + (count[i] > 0);
        bars[bar].turn = turns[turn];
    }
}

/// Returns the nearest bar that belongs to the note's singer. Notes have their own times, so they may be in another
/// bar. Only looks at bars of the same tempo, because the first note of a bar brings its change of tempo.
Bar& NearestBar(std::vector<Bar>& bars, const ChartNote& note)
{
    int count = static_cast<int>(bars.size());
    for (int distance = 0; distance < count; distance++)
        for (int bar : {note.bar - distance, note.bar + distance})
            if (bar >= 0 && bar < count && bars[bar].turn == TurnOf(note) && bars[bar].tempo == bars[note.bar].tempo)
                return bars[bar];
    return bars[note.bar];
}

/// Adds the notes for the stage. They belong to the player.
std::vector<ChartNote> WithStageNotes(const Score& score, std::vector<ChartNote> notes)
{
    for (const StageNote& note : score.stageNotes)
        notes.push_back({.start = int(std::lround(score.Seconds(note.start) * 1000)),
                         .lane = note.lane,
                         .bar = int(note.start / ticksPerBar),
                         .tag = note.tag});
    std::ranges::stable_sort(notes, {}, &ChartNote::start);
    return notes;
}

std::string SectionJson(const Bar& bar)
{
    std::string notes;
    for (const ChartNote* note : bar.notes)
        notes += fmt::format("{}[{},{},{},\"{}\",{}]", notes.empty() ? "" : ",", note->start, note->lane, note->length,
                             note->tag, note->pitch);
    return fmt::format("{{\"lengthInSteps\":16,\"sectionBeats\":4,\"bpm\":{},\"changeBPM\":{},\"mustHitSection\":{},"
                       "\"gfSection\":{},\"typeOfSection\":0,\"sectionNotes\":[{}]}}",
                       bar.tempo, bar.changesTempo, bar.turn.ofPlayer, bar.turn.ofCompanion, notes);
}

} // namespace

std::vector<std::string> FindLostBeats(const Score& score)
{
    std::vector<std::string> lost;
    for (size_t i = 1; i < score.sections.size(); i++) {
        const Section& section = score.sections[i];
        double bars = score.Seconds(section.firstBar * ticksPerBar) * section.tempo / 240;
        if (section.tempo != score.sections[i - 1].tempo && std::abs(bars - std::round(bars)) > 0.001)
            lost.push_back(fmt::format("{} begins after {:.2f} bars of its tempo {}: the cast loses the beat",
                                       section.name, bars, section.tempo));
    }
    return lost;
}

std::string ChartJson(const Score& score, const std::vector<ChartNote>& notes, const std::string& songId)
{
    std::vector<Bar> bars;
    for (const Section& section : score.sections)
        for (int i = 0; i < section.bars; i++) {
            bool changes = !bars.empty() && bars.back().tempo != section.tempo;
            bars.push_back({.tempo = section.tempo, .changesTempo = changes});
        }
    SetTurns(bars, notes);
    const std::vector<ChartNote> all = WithStageNotes(score, notes);
    for (const ChartNote& note : all)
        NearestBar(bars, note).notes.push_back(&note);

    std::string sections;
    for (const Bar& bar : bars)
        sections += (sections.empty() ? "" : ",\n") + SectionJson(bar);
    std::string opponent = "op";
    for (const SungLine& voice : score.voices)
        if (voice.side == Side::Opponent)
            opponent = voice.singer;
    return fmt::format("{{\"song\":{{\"song\":\"{}\",\"player1\":\"bf\",\"player2\":\"{}\",\"gfVersion\":\"gf\","
                       "\"stage\":\"{}\",\"needsVoices\":true,\"bpm\":{},\"speed\":1,\"notes\":[\n{}\n]}}}}\n",
                       score.title, opponent, songId, bars.front().tempo, sections);
}

} // namespace rvx::songs
