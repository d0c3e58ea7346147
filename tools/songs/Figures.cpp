/*
 * Measures a song's charts, turns, sections and note onsets, and compares the figures with fixed
 * limits. The functions that look for faults gather one sentence for each missed limit and go on,
 * so an empty list means that all limits are met. Chart and lead faults need only the score, while
 * mix faults also need the rendered tracks. The functions share no state, and each builds the
 * charts and sums that it needs.
 */
#include "tools/songs/Figures.h"

#include "tools/songs/Lead.h"
#include "tools/songs/Measure.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>
#include <map>
#include <optional>
#include <set>

namespace rvx::songs {

namespace {

constexpr std::pair<Level, const char*> levels[] = {
    {Level::Easy, "easy"}, {Level::Normal, "normal"}, {Level::Hard, "hard"}};

/// Collects a sentence for each figure outside its limits.
class Faults {
public:
    // Only the formatting is skipped when `good` is true. The values are evaluated in any case, so
    // an optional needs a fallback such as value_or in the call.
    template<class... Values> void Expect(bool good, fmt::format_string<Values...> text, Values&&... values)
    {
        if (!good)
            list.push_back(fmt::format(text, std::forward<Values>(values)...));
    }
    std::vector<std::string> list;
};

/// Returns the share of intervals of at most two semitones within the bars of a side's singers. Tunes with many wider
/// intervals are hard to hum.
double ShareOfSteps(const Score& score, Side side)
{
    int steps = 0, all = 0;
    for (const SungLine& voice : score.voices)
        if (voice.side == side && voice.sound.empty())
            for (size_t i = 1; i < voice.notes.size(); i++) {
                const SungNote &before = voice.notes[i - 1], &note = voice.notes[i];
                // The jump from one bar to the next is not counted. The pitches 60, 62 and 65 in
                // one bar give intervals of 2 and 3, so the share is one half.
                if (before.start / ticksPerBar != note.start / ticksPerBar)
                    continue;
                steps += std::abs(note.pitch - before.pitch) <= 2;
                all++;
            }
    // A side without intervals gets 1, so it can't miss the lower limit in FindChartFaults.
    return all > 0 ? static_cast<double>(steps) / all : 1;
}

int MiddlePitch(const Score& score, Side side)
{
    std::vector<int> pitches;
    for (const SungLine& voice : score.voices)
        if (voice.side == side)
            for (const SungNote& note : voice.notes)
                pitches.push_back(note.pitch);
    if (pitches.empty())
        return 0;
    // Sorts only as far as the median needs. With an even count this is the upper of the two
    // middle pitches: 60, 62, 64 and 67 give 64.
    std::ranges::nth_element(pitches, pitches.begin() + static_cast<ptrdiff_t>(pitches.size() / 2));
    return pitches[pitches.size() / 2];
}

void CheckLevel(const Score& score, Level level, const std::string& name, Faults& faults)
{
    const ChartRules& rules = RulesFor(level);
    std::vector<ChartNote> notes = MakeChart(score, level);
    // These figures cover the whole chart, so they must be taken before the notes of quiet
    // sections are erased. Only the rate is measured again without those notes, because a quiet
    // section would pull it down.
    ChartFigures f = MeasureChart(notes, Side::Player);
    std::erase_if(notes, [&](const ChartNote& note) { return score.SectionAt(note.bar * ticksPerBar).quiet; });
    const double rate = MeasureChart(notes, Side::Player).rate, expected = rules.Rate(score.place);
    constexpr double rounding = 0.005; // for shares, because a chart can't have a part of a note
    constexpr double tolerance = 0.15; // a lesson may be slower, but not faster than the first song
    // A negative place marks a lesson, which has only an upper limit. Other songs must lie within
    // 15 % on both sides: if 2 notes a second are expected, anything between 1.7 and 2.3 fits.
    bool fits = score.place < 0 ? rate < rules.firstRate * (1 + tolerance) : std::abs(rate / expected - 1) < tolerance;
    faults.Expect(fits, "{}: {:.2f} notes a second, but {:.2f} fit the song's place", name, rate, expected);
    faults.Expect(f.densest <= rules.densest, "{}: {:.1f} notes a second in the densest two seconds", name, f.densest);
    // Start times are whole milliseconds, so a gap may come out one millisecond short.
    faults.Expect(f.quickest >= rules.gap * 1000 - 1, "{}: two notes are only {} ms apart", name, f.quickest);
    // A single note already is a run of 1, so a limit of 0 would reject every chart that has
    // notes.
    faults.Expect(f.run <= std::max(1, rules.Run(score.place)), "{}: {} quick notes in a row", name, f.run);
    const Shares chords = rules.ChordsAt(score.place);
    faults.Expect(f.chords >= chords.least - rounding && f.chords <= chords.most + rounding, "{}: {:.0f} % chords",
                  name, f.chords * 100);
    faults.Expect(f.holds >= rules.holds.least - rounding && f.holds <= rules.holds.most + rounding,
                  "{}: {:.0f} % held notes", name, f.holds * 100);
    if (level == Level::Hard && score.place >= 0)
        faults.Expect(f.company >= 3 && f.company <= 9, "{}: {} held notes have taps beside them", name, f.company);
}

/// Fits a straight line to the levels. Returns its slope in dB an octave.
double Slope(const std::vector<BandLevel>& levels, double from, double to)
{
    // Sums for a least-squares fit over octaves. Levels of 0, -2 and -4 dB at 1, 2 and 4 kHz give
    // -2. At least two different frequencies must lie within the limits, or the division below is
    // 0 / 0.
    double n = 0, x = 0, y = 0, xx = 0, xy = 0;
    for (const BandLevel& band : levels)
        if (band.hertz >= from && band.hertz <= to) {
            double octave = std::log2(band.hertz);
            n++;
            x += octave;
            y += band.level;
            xx += octave * octave;
            xy += octave * band.level;
        }
    return (n * xy - x * y) / (n * xx - x * x);
}

/// Returns the mean loudness of the sections whose names begin with `name`, or 0 if there are none.
double MeanLoudness(const std::vector<SectionFigures>& sections, std::string_view name)
{
    // Each section has the same weight, however long it is. Callers take 0 as a sign that there is
    // no such section.
    double sum = 0;
    int count = 0;
    for (const SectionFigures& s : sections)
        if (s.section->name.starts_with(name)) {
            sum += s.loudness;
            count++;
        }
    return count ? sum / count : 0;
}

/// Returns the loudness of the quietest section that has at least four bars, voices and a band, and is neither a verse
/// nor a chorus. Returns 0 if there is none.
double QuietestPart(const Score& score, const std::vector<SectionFigures>& sections)
{
    // Starting from 0 works because loudness in LUFS is normally negative, so the first section
    // that fits replaces it.
    double quietest = 0;
    for (const SectionFigures& s : sections)
        if (s.section->bars >= 4 && s.sung && score.BandPlays(*s.section) && !s.section->name.starts_with("Verse") &&
            !s.section->name.starts_with("Chorus"))
            quietest = std::min(quietest, s.loudness);
    return quietest;
}

/// Returns by how many LU the last chorus is louder than the first. Returns nothing if there is only one.
std::optional<double> Growth(const std::vector<SectionFigures>& sections)
{
    // The first chorus fills `first`, and each later one overwrites `last`. With three choruses
    // the third is compared with the first, and with one `last` stays null.
    const SectionFigures *first = nullptr, *last = nullptr;
    for (const SectionFigures& s : sections)
        if (s.section->name.starts_with("Chorus"))
            (first ? last : first) = &s;
    return last ? std::optional(last->loudness - first->loudness) : std::nullopt;
}

/// Returns whether no other voice sounds at this time, because it would hide the beginning of the note.
bool SingsAlone(const Score& score, const SungLine& line, Ticks at)
{
    // Another note is in the way if it begins less than a quarter of a beat after `at` and ends
    // less than half a beat before it, or later. The line itself is recognized by its address, so
    // `line` must be an element of score.voices and not a copy.
    return std::ranges::none_of(score.voices, [&](const SungLine& other) {
        return &other != &line && std::ranges::any_of(other.notes, [&](const SungNote& note) {
            return note.start < at + ticksPerBeat / 4 && note.start + note.length > at - ticksPerBeat / 2;
        });
    });
}

} // namespace

ChartFigures MeasureChart(const std::vector<ChartNote>& notes, Side side)
{
    ChartFigures f;
    // Notes with the same start share an entry, so a chord counts once in all figures except
    // `lanes`. The map also puts the times in order, which the gaps and runs below depend on.
    std::map<int, std::vector<const ChartNote*>> times;
    for (const ChartNote& note : notes)
        if (note.side == side) {
            times[note.start].push_back(&note);
            f.lanes[note.lane]++;
        }
    f.notes = static_cast<int>(times.size());
    f.quickest = 100000;
    // Half a second stands for the time after the last note. It also keeps the rate at 0 instead
    // of 0 / 0 when the side has no notes.
    double turns = 0.5;
    int before = -100000, run = 0, chords = 0, holds = 0, heldUntil = 0;
    std::set<int> company;
    for (const auto& [start, together] : times) {
        int gap = start - before;
        f.quickest = std::min(f.quickest, gap);
        // A gap of 1.6 s or more is a pause between turns and counts as only half a second. Starts
        // at 0, 500, 1000 and 5000 ms give 0.5 + 0.5 + 0.5 + 0.5 = 2 s, so four notes make a rate
        // of 2. The first note has no gap before it.
        turns += before < 0 ? 0 : gap < 1600 ? gap / 1000.0 : 0.5;
        run = gap < quick * 1000 - 1 ? run + 1 : 1;
        f.run = std::max(f.run, run);
        chords += together.size() > 1;
        holds += together.front()->length > 0;
        // A held note is known by its end, so several taps beside it count once, and holds that
        // end together count as one. The test must come before `heldUntil` is updated, or each
        // held note would be its own company.
        if (start < heldUntil)
            company.insert(heldUntil);
        heldUntil = std::max(heldUntil, start + together.front()->length);
        // Counts the times from `start` up to, but not including, 1999 ms later. Trying only
        // windows that begin at a note is enough, because moving a window on to its first note
        // loses none.
        double window = static_cast<double>(std::distance(times.find(start), times.lower_bound(start + 1999)));
        f.densest = std::max(f.densest, window / denseWindow);
        before = start;
    }
    f.company = static_cast<int>(company.size());
    f.rate = f.notes / turns;
    f.chords = static_cast<double>(chords) / std::max(f.notes, 1);
    f.holds = static_cast<double>(holds) / std::max(f.notes, 1);
    return f;
}

std::string SungBars(const Score& score)
{
    // A bar whose notes balance out keeps an entry with 0 and becomes `=`. A bar without an entry
    // stays `.`. Notes count in the bar where they start.
    std::map<int, int> notes; // notes of the player's side minus those of all others
    for (const SungLine& voice : score.voices)
        for (const SungNote& note : voice.notes)
            notes[note.start / ticksPerBar] += voice.side == Side::Player ? 1 : -1;
    std::string bars(score.End() / ticksPerBar, '.');
    for (auto [bar, more] : notes)
        bars.at(bar) = more > 0 ? 'p' : more < 0 ? 'o' : '=';
    return bars;
}

TurnFigures MeasureTurns(const Score& score)
{
    TurnFigures f;
    // The latest end of the player's notes so far. It is a maximum because a long held note can
    // outlast a tap that starts after it. The wait before the first note goes into `first` and not
    // into `longest`.
    double last = 0;
    int high = 0, all = 0;
    for (const ChartNote& note : MakeChart(score, Level::Normal))
        if (note.side == Side::Player) {
            double start = note.start / 1000.0;
            if (all++ == 0)
                f.first = start;
            else
                f.longest = std::max(f.longest, start - last);
            last = std::max(last, start + note.length / 1000.0);
            high += note.pitch > 69;
        }
    const std::string bars = SungBars(score);
    auto sung = static_cast<double>(bars.size()) - static_cast<double>(std::ranges::count(bars, '.'));
    // Bars with equal notes count as sung but not as the player's: `pp=o.` gives 2 / 4. The lower
    // bound of 1 avoids a division by zero if nobody sings.
    f.share = static_cast<double>(std::ranges::count(bars, 'p')) / std::max(sung, 1.0);
    f.high = static_cast<double>(high) / std::max(all, 1);
    f.steps = ShareOfSteps(score, Side::Player);
    f.othersSteps = ShareOfSteps(score, Side::Opponent);
    f.apart = std::abs(MiddlePitch(score, Side::Player) - MiddlePitch(score, Side::Opponent));
    return f;
}

std::vector<SectionFigures> MeasureSections(const Score& score, const Tracks& tracks)
{
    std::vector<SectionFigures> figures;
    Stereo together = Sum(tracks.band, tracks.voices);
    // The results point into score.sections, so the score must outlive them and its sections must
    // not move.
    for (const Section& section : score.sections) {
        double from = score.Seconds(section.firstBar * ticksPerBar);
        double to = score.Seconds((section.firstBar + section.bars) * ticksPerBar);
        // No value means that there was nothing to compare. It is kept apart from a true 0 by
        // `sung`, which callers must check before they use `voices`.
        std::optional<double> voices = VoicesAgainst(tracks.band, tracks.voices, from, to);
        figures.push_back({&section, LoudnessBetween(together, from, to), voices.value_or(0), voices.has_value()});
    }
    return figures;
}

OnsetFigures MeasureOnsets(const Score& score, const Stereo& voices)
{
    constexpr double reach = 0.03, allowed = 0.0105;
    OnsetFigures f;
    for (const SungLine& line : score.voices)
        for (const SungNote& note : line.notes) {
            // Slides, notes at the very start and notes that overlap other voices are left out,
            // even from `sung`, so they don't count as unheard.
            if (note.start == 0 || note.slide || !SingsAlone(score, line, note.start))
                continue;
            f.sung++;
            double expected = score.Seconds(note.start);
            if (std::optional<double> onset = FindOnset(voices, expected, reach)) {
                double away = std::abs(*onset - expected);
                f.heard++;
                // Only notes that were found can be off. One without an onset within `reach`
                // lowers `heard` instead.
                f.off += away > allowed;
                f.worst = std::max(f.worst, away);
            }
        }
    return f;
}

std::vector<std::string> FindChartFaults(const Score& score)
{
    Faults faults;
    for (auto [level, name] : levels)
        CheckLevel(score, level, name, faults);
    TurnFigures turns = MeasureTurns(score);
    faults.Expect(turns.share >= 0.57 && turns.share <= 0.78, "the player sings in {:.0f} % of the bars",
                  turns.share * 100);
    faults.Expect(turns.first <= 8, "the player's first note comes after {:.1f} s", turns.first);
    faults.Expect(turns.longest <= 6, "the player waits for {:.1f} s", turns.longest);
    faults.Expect(turns.apart >= 5, "the singers' middle pitches are {} semitones apart", turns.apart);
    // A share of 0.595 is where the sentence would begin to say 60 %, so a rejected share is never
    // printed as 60.
    for (auto [steps, whose] : {std::pair(turns.steps, "player"), {turns.othersSteps, "opponent"}})
        faults.Expect(steps >= 0.595, "only {:.0f} % of the {}'s tune are steps or the same note", steps * 100, whose);
    faults.Expect(turns.high <= 0.33, "{:.0f} % of the player's notes lie above a4", turns.high * 100);
    return faults.list;
}

std::vector<std::string> FindLeadFaults(const Score& score)
{
    Faults faults;
    const LeadFigures lead = MeasureLead(score);
    for (auto [pace, most, where] : {std::tuple(lead.verse, 5.0, "verses"), {lead.chorus, 4.5, "choruses"}})
        faults.Expect(pace <= most, "the {} have {:.1f} syllables a second, {:.1f} can be sung", where, pace, most);
    faults.Expect(lead.run <= 2, "{} syllables in a row leave no time to shape them", lead.run);
    faults.Expect(lead.hook <= 6, "the chorus begins with a bar of {} notes", lead.hook);
    // No opening bar, shown by a hook of 0, passes both checks of the hook. In the same way a
    // missing lift counts as 1 and passes.
    faults.Expect(lead.hook == 0 || lead.returns >= 4, "the bar that begins the chorus is sung {} times", lead.returns);
    faults.Expect(lead.lift.value_or(1) >= 1, "the choruses lie {:.1f} semitones above the verses",
                  lead.lift.value_or(1));
    faults.Expect(lead.kept >= 0.85, "the normal chart keeps {:.0f} % of the lead's notes", lead.kept * 100);
    return faults.list;
}

std::vector<std::string> FindMixFaults(const Score& score, const Tracks& tracks)
{
    Faults faults;
    Stereo together = Sum(tracks.band, tracks.voices);
    Loudness loudness = MeasureLoudness(together);
    faults.Expect(std::abs(loudness.integrated - score.loudness) < 0.5, "the loudness is {:.1f} LUFS",
                  loudness.integrated);
    faults.Expect(loudness.truePeak < -1, "peaks reach {:.1f} dB", loudness.truePeak);

    OnsetFigures onsets = MeasureOnsets(score, tracks.voices);
    // At least 98 % of the notes must be heard and at most 2 % may be off: of 100 notes, 98 and 2.
    // Multiplying instead of dividing keeps this exact and lets a song without such notes pass.
    faults.Expect(onsets.heard * 50 >= onsets.sung * 49 && onsets.off * 50 <= onsets.sung,
                  "of {} sung notes {} are heard, {} of them more than 10 ms away from the chart", onsets.sung,
                  onsets.heard, onsets.off);

    std::vector<SectionFigures> sections = MeasureSections(score, tracks);
    // The balance means something only where both voices and band sound. The target is the usual
    // distance plus the song's own offset, with less than 2 LU of room on either side.
    for (const SectionFigures& s : sections)
        faults.Expect(!s.sung || !score.BandPlays(*s.section) ||
                          std::abs(s.voices - voicesAboveBand - score.voicesLevel) < 2,
                      "{}: voices {:+.1f} LU against the band", s.section->name, s.voices);
    for (const SectionFigures& s : sections)
        faults.Expect(s.loudness > score.loudness - 8.5, "{}: {:.1f} LUFS are too quiet beside the other sections",
                      s.section->name, s.loudness);
    double verse = MeanLoudness(sections, "Verse"), chorus = MeanLoudness(sections, "Chorus");
    // A mean of 0 means that the song has no such section, so there is nothing to compare.
    if (verse != 0 && chorus != 0)
        faults.Expect(chorus - verse > 1.7 && chorus - verse < 3.8, "choruses are {:.1f} LU louder than verses",
                      chorus - verse);
    if (double quiet = QuietestPart(score, sections); verse != 0 && quiet != 0)
        faults.Expect(verse - quiet > 1.5, "the quiet part is {:.1f} LU softer than the verses", verse - quiet);
    if (std::optional<double> growth = Growth(sections))
        faults.Expect(*growth > 0.7, "the last chorus is {:.1f} LU louder than the first", *growth);

    std::vector<BandLevel> colour = ThirdLevels(together);
    double body = Slope(colour, 100, 4000), air = Slope(colour, 4000, 12500);
    // The slope has to lie between -2.8 and -1.2 dB an octave, and the one above 4 kHz has to be
    // steeper still. The sentences turn the sign round because they speak of a fall.
    faults.Expect(std::abs(body + 2) < 0.8, "the spectrum falls by {:.1f} dB an octave up to 4 kHz", -body);
    faults.Expect(air < body, "the spectrum falls by {:.1f} dB an octave above 4 kHz", -air);

    double end = score.Seconds(score.End());
    // Each silence found is a fault in itself, so the condition is always false.
    for (const Silence& silence : FindSilences(together, end))
        faults.Expect(false, "silent from {:.2f} s for {:.2f} s", silence.start, silence.length);
    return faults.list;
}

} // namespace rvx::songs
