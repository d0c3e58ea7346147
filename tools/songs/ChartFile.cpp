// Charts as the game reads them: bars, each with the side whose turn it is.
#include "tools/songs/Charts.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <fmt/format.h>

namespace rvx::songs {

namespace {

struct Bar {
    double tempo = 120;
    Side turn = Side::Opponent;
    bool changesTempo = false;
    std::vector<const ChartNote*> notes;
};

/// The side that sings most of a bar has it. Where two sing together, the other has each third bar at least.
void SetTurns(std::vector<Bar>& bars, const std::vector<ChartNote>& notes)
{
    std::vector<std::array<int, 3>> counts(bars.size());
    for (const ChartNote& note : notes)
        counts[note.bar][static_cast<int>(note.side)]++;
    std::array<int, 3> waiting{};
    size_t turn = static_cast<size_t>(Side::Opponent);
    for (size_t bar = 0; bar < bars.size(); bar++) {
        const std::array<int, 3>& count = counts[bar];
        if (std::ranges::max(count) > 0)
            turn = std::ranges::max_element(count) - count.begin();
        for (size_t side = 0; side < count.size(); side++)
            if (count[side] > 0 && waiting[side] >= 2)
                turn = side;
        for (size_t side = 0; side < count.size(); side++)
            waiting[side] = side != turn && count[side] > 0 ? waiting[side] + 1 : 0;
        bars[bar].turn = static_cast<Side>(turn);
    }
}

/// A section has one side only, but notes carry their own times: a guest's note goes into that side's nearest bar.
Bar& NearestBar(std::vector<Bar>& bars, const ChartNote& note)
{
    int count = static_cast<int>(bars.size());
    for (int distance = 0; distance < count; distance++)
        for (int bar : {note.bar - distance, note.bar + distance})
            if (bar >= 0 && bar < count && bars[bar].turn == note.side)
                return bars[bar];
    return bars[note.bar];
}

/// They are the player's.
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
                       bar.tempo, bar.changesTempo, bar.turn == Side::Player, bar.turn == Side::Girlfriend, notes);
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
            bars.push_back({section.tempo, Side::Opponent, changes, {}});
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
