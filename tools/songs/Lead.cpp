/*
 * Computes the figures of the lead from the score. The first line on the player's side is the
 * lead, and its notes are gathered for the verses and the choruses. The bar in which the first
 * chorus note starts becomes the hook, and the bars of all singers are compared with it. Without a
 * lead or its notes, the figures keep their defaults.
 */
#include "tools/songs/Lead.h"

#include "tools/songs/Charts.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <set>

namespace rvx::songs {

namespace {

constexpr double chatter = 0.19; // seconds; syllables that follow sooner can't be sung clearly
constexpr double breath = 1;     // seconds; longer gaps don't count for the pace

using Notes = std::vector<const SungNote*>;

/// The features of a bar that listeners remember: its rhythm and the steps between its notes.
struct Shape {
    std::vector<Ticks> rhythm;
    std::vector<int> steps;
    bool operator==(const Shape&) const = default;
};

// Groups the notes by the bar in which they start. Bars without such a note have no entry. Pitches
// are kept only as steps, so a tune still matches when it is moved up or down: 60, 62, 59 becomes
// 2, -3.
std::map<int, Shape> Bars(const SungLine& line)
{
    std::map<int, Shape> bars;
    const SungNote* before = nullptr;
    for (const SungNote& note : line.notes) {
        Shape& bar = bars[note.start / ticksPerBar];
        // The step into a bar from the one before doesn't count. This also ensures that there is a
        // note before when it is read.
        if (!bar.rhythm.empty())
            bar.steps.push_back(note.pitch - before->pitch);
        bar.rhythm.push_back(note.start % ticksPerBar);
        before = &note;
    }
    return bars;
}

/// Returns the lead's notes in all sections whose names begin with `name`.
Notes In(const Score& score, const SungLine& lead, std::string_view name)
{
    Notes notes;
    for (const SungNote& note : lead.notes)
        if (score.SectionAt(note.start).name.starts_with(name))
            notes.push_back(&note);
    return notes;
}

// Notes at 0, 0.5, 1 and 3 seconds have two gaps that count, together 1 second long, so the pace
// is 2.
double Pace(const Score& score, const Notes& notes)
{
    int gaps = 0;
    double seconds = 0;
    for (size_t i = 1; i < notes.size(); i++)
        if (double gap = score.Seconds(notes[i]->start) - score.Seconds(notes[i - 1]->start); gap < breath) {
            seconds += gap;
            gaps++;
        }
    return gaps > 0 ? gaps / seconds : 0;
}

// Sorts its own copy, because the caller still needs the notes in their order to find the hook.
// For 60, 62, 64 and 67 the result is 63.
double MiddlePitch(Notes notes)
{
    if (notes.empty())
        return 0;
    std::ranges::sort(notes, {}, &SungNote::pitch);
    return (notes[(notes.size() - 1) / 2]->pitch + notes[notes.size() / 2]->pitch) / 2.0;
}

int LongestRun(const Score& score, const Notes& notes, const std::map<int, Shape>& bars, const Shape& hook)
{
    int longest = 0, run = 0;
    double before = -breath;
    for (const SungNote* note : notes) {
        const double start = score.Seconds(note->start);
        run = start - before < chatter ? run + 1 : 1;
        before = start;
        // Notes in bars with the hook's rhythm still lengthen the run, but the maximum is only
        // taken at notes outside them.
        if (bars.at(note->start / ticksPerBar).rhythm != hook.rhythm)
            longest = std::max(longest, run);
    }
    return longest;
}

double ShareKept(const Score& score, const SungLine& lead)
{
    std::set<int> asked;
    for (const ChartNote& note : MakeChart(score, Level::Normal))
        if (note.side == lead.side)
            asked.insert(note.start);
    const auto kept = std::ranges::count_if(lead.notes, [&](const SungNote& note) {
        // The chart's times are compared as whole milliseconds, so both sides must be rounded
        // alike.
        return asked.contains(static_cast<int>(std::lround(score.Seconds(note.start) * 1000)));
    });
    return static_cast<double>(kept) / static_cast<double>(lead.notes.size());
}

} // namespace

LeadFigures MeasureLead(const Score& score)
{
    LeadFigures f;
    const auto lead = std::ranges::find(score.voices, Side::Player, &SungLine::side);
    if (lead == score.voices.end() || lead->notes.empty())
        return f;
    const Notes verse = In(score, *lead, "Verse"), chorus = In(score, *lead, "Chorus");
    f.verse = Pace(score, verse);
    f.chorus = Pace(score, chorus);
    if (!verse.empty() && !chorus.empty())
        f.lift = MiddlePitch(chorus) - MiddlePitch(verse);
    f.kept = ShareKept(score, *lead);

    const std::map<int, Shape> bars = Bars(*lead);
    // Without a chorus the hook is empty and equals no bar, since bars in the map have at least
    // one note.
    const Shape hook = chorus.empty() ? Shape{} : bars.at(chorus.front()->start / ticksPerBar);
    f.run = std::max(LongestRun(score, verse, bars, hook), LongestRun(score, chorus, bars, hook));
    f.hook = static_cast<int>(hook.rhythm.size());
    for (const SungLine& line : score.voices)
        for (const auto& [bar, shape] : Bars(line))
            f.returns += shape == hook;
    return f;
}

} // namespace rvx::songs
