#include "tools/songs/Charts.h"

#include "tools/songs/Lanes.h"
#include "tools/songs/Tune.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <iterator>

namespace rvx::songs {

namespace {

/// A note of the tune, and how it is played.
struct Played {
    TuneNote tune;
    double freeUntil = 0; ///< when the next note begins
    int lane = 0;
    bool held = false, chord = false;

    double HoldEnd(bool singsOn) const
    {
        return std::min(singsOn ? tune.sungOn : tune.end, freeUntil - breathAfterHold);
    }
};

/// Marks the notes with the highest values, until their share of all notes is reached. Notes with a value below 0 are
/// never marked.
void Mark(std::vector<Played>& notes, double share, bool Played::* mark, const std::function<double(size_t)>& value)
{
    std::vector<std::pair<double, size_t>> order;
    for (size_t i = 0; i < notes.size(); i++)
        if (double worth = value(i); worth >= 0)
            order.emplace_back(-worth, i);
    std::ranges::sort(order);
    size_t wanted = static_cast<size_t>(std::lround(share * static_cast<double>(notes.size())));
    for (size_t n = 0; n < std::min(wanted, order.size()); n++)
        notes[order[n].second].*mark = true;
}

/// The longest syllables become held notes, first those during which a second singer sings. If there are too few,
/// shorter notes are held if the voice continues after them without a breath.
void ChooseHolds(std::vector<Played>& notes, double share, const std::vector<TuneNote>& beside)
{
    Mark(notes, share, &Played::held, [&](size_t i) {
        const Played& p = notes[i];
        if (p.HoldEnd(true) - p.tune.start < shortestHold * 0.75)
            return -1.0;
        bool hasCompany = std::ranges::any_of(
            beside, [&](const TuneNote& other) { return other.start > p.tune.start && other.start < p.tune.end; });
        bool longEnough = p.tune.end - p.tune.start >= shortestHold;
        return (hasCompany ? 20 : 0) + (longEnough ? 10 : 0) + p.HoldEnd(!longEnough) - p.tune.start;
    });
}

/// Accents become chords first. There must be time for both thumbs before and after a chord. A song doesn't begin with
/// one, because players put down one thumb after the other.
void ChooseChords(std::vector<Played>& notes, double share)
{
    Mark(notes, share, &Played::chord, [&](size_t i) {
        if (i == 0 || notes[i].tune.start - notes[i - 1].tune.start < sameLaneGap ||
            notes[i].freeUntil - notes[i].tune.start < sameLaneGap || notes[i].tune.note->lanes.size() > 1)
            return -1.0;
        return notes[i].tune.weight + (notes[i].tune.note->accent ? 5 : 0) - (notes[i].held ? 3 : 0);
    });
}

void SetLanes(std::vector<Played>& notes)
{
    std::vector<LaneNote> phrase;
    for (size_t i = 0; i < notes.size(); i++) {
        const SungNote& sung = *notes[i].tune.note;
        phrase.push_back({notes[i].tune.start, sung.pitch, sung.lanes.empty() ? -1 : sung.lanes.front() - '0'});
        if (i + 1 < notes.size() && !notes[i + 1].tune.opensPhrase)
            continue;
        ChooseLanes(phrase);
        for (size_t n = 0; n < phrase.size(); n++)
            notes[i + 1 - phrase.size() + n].lane = phrase[n].lane;
        phrase.clear();
    }
}

/// Returns the lane of the other thumb that mirrors this one, for the second note of a chord.
int OtherThumbsLane(int lane) { return laneCount - 1 - lane; }

int Milliseconds(double seconds) { return static_cast<int>(std::lround(seconds * 1000)); }

/// Only one singer of the player's side stands in front. The others sing as the companion, who keeps the beat behind.
bool IsCompanions(const TuneNote& note, Side side)
{
    return side == Side::Player && note.isSecondSinger && note.isSung;
}

void Write(const Played& played, Side side, std::vector<ChartNote>& out)
{
    const SungNote& sung = *played.tune.note;
    ChartNote note{.start = Milliseconds(played.tune.start),
                   .lane = played.lane,
                   .pitch = sung.pitch,
                   .side = side,
                   .bar = sung.start / ticksPerBar,
                   .companion = IsCompanions(played.tune, side)};
    if (played.held) {
        bool longEnough = played.tune.end - played.tune.start >= shortestHold;
        note.length = Milliseconds(played.HoldEnd(!longEnough) - played.tune.start);
    }
    out.push_back(note);
    std::string others = sung.lanes.size() > 1 ? sung.lanes.substr(1) : "";
    if (played.chord)
        others = std::to_string(OtherThumbsLane(played.lane));
    for (char lane : others) {
        note.lane = lane - '0';
        out.push_back(note);
    }
}

/// Returns the lane of a note beside a held one. It is one of the other thumb's two lanes; the higher of two notes is
/// further right.
int LaneBeside(int heldLane, const TuneNote& tap, const TuneNote* before, int laneBefore)
{
    int left = ThumbOf(heldLane) == 0 ? 2 : 0;
    if (!before || tap.start - before->start > 1 || ThumbOf(laneBefore) != ThumbOf(left))
        return left;
    if (tap.start - before->start < sameLaneGap)
        return laneBefore == left ? left + 1 : left;
    if (tap.note->pitch == before->note->pitch)
        return laneBefore;
    return tap.note->pitch > before->note->pitch ? left + 1 : left;
}

/// Adds the second singer's notes during long held notes of the first one.
void WriteBeside(const std::vector<Played>& notes, const std::vector<TuneNote>& beside, Side side,
                 std::vector<ChartNote>& out)
{
    const TuneNote* before = nullptr;
    int lane = 0;
    for (const TuneNote& tap : beside) {
        auto held = std::ranges::find_if(notes, [&](const Played& p) {
            return p.held && !p.chord && tap.start > p.tune.start + sameLaneGap &&
                   tap.start < p.HoldEnd(false) - breathAfterHold;
        });
        if (held == notes.end())
            continue;
        lane = LaneBeside(held->lane, tap, before, lane);
        out.push_back({.start = Milliseconds(tap.start),
                       .lane = lane,
                       .pitch = tap.note->pitch,
                       .side = side,
                       .bar = tap.note->start / ticksPerBar,
                       .companion = IsCompanions(tap, side)});
        before = &tap;
    }
}

void WriteSide(const Score& score, Side side, Level level, std::vector<ChartNote>& out)
{
    std::vector<TuneNote> tune = ReadTune(score, side), beside;
    std::ranges::copy_if(tune, std::back_inserter(beside), &TuneNote::beside);
    std::erase_if(tune, &TuneNote::beside);
    std::erase_if(beside, [&](const TuneNote& tap) { return level != Level::Hard || tap.quiet; });
    const ChartRules& rules = RulesFor(level);
    std::vector<Played> notes;
    for (const TuneNote& kept : Thin(tune, rules, score.place)) {
        if (!notes.empty())
            notes.back().freeUntil = kept.start;
        notes.push_back({kept, kept.end + 1});
    }
    ChooseHolds(notes, rules.holds.Middle(), beside);
    ChooseChords(notes, rules.ChordsAt(score.place).Middle());
    SetLanes(notes);
    for (const Played& note : notes)
        Write(note, side, out);
    WriteBeside(notes, beside, side, out);
}

} // namespace

std::vector<ChartNote> MakeChart(const Score& score, Level level)
{
    std::vector<ChartNote> notes;
    for (Side side : {Side::Player, Side::Opponent, Side::Girlfriend})
        WriteSide(score, side, level, notes);
    std::ranges::stable_sort(notes, {}, &ChartNote::start);
    return notes;
}

} // namespace rvx::songs
