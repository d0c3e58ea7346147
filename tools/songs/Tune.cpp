#include "tools/songs/Tune.h"

#include <algorithm>
#include <cmath>
#include <span>

namespace rvx::songs {

namespace {

constexpr double turnPause = 1.6; // seconds of silence that end a turn

double Weight(const SungNote& note, bool opensPhrase)
{
    static constexpr std::pair<Ticks, double> grid[] = {
        {ticksPerBar, 4}, {ticksPerBeat * 2, 3.5}, {ticksPerBeat, 3}, {ticksPerBeat / 2, 2}, {ticksPerBeat / 4, 1}};
    double weight = 0.5;
    for (auto [every, value] : grid)
        if (note.start % every == 0) {
            weight = value;
            break;
        }
    return weight + (opensPhrase ? 2 : 0) + (note.accent ? 1.5 : 0) + (note.length >= ticksPerBeat ? 1.5 : 0);
}

/// The times of those notes in a turn that are kept so far.
class Kept {
public:
    Kept(const ChartRules& r, int longestRun) : rules(r), run(longestRun) {}

    bool HasRoomFor(double time) const
    {
        std::vector<double> all = times;
        size_t at = std::ranges::upper_bound(all, time) - all.begin();
        all.insert(all.begin() + static_cast<ptrdiff_t>(at), time);
        constexpr double rounding = 0.001;
        if ((at > 0 && time - all[at - 1] < rules.gap - rounding) ||
            (at + 1 < all.size() && all[at + 1] - time < rules.gap - rounding))
            return false;
        size_t first = at, last = at;
        while (first > 0 && all[first] - all[first - 1] < quick - rounding)
            first--;
        while (last + 1 < all.size() && all[last + 1] - all[last] < quick - rounding)
            last++;
        return static_cast<int>(last - first) < std::max(run, 1) && Densest(all, time) <= rules.densest * denseWindow;
    }

    /// Returns the seconds to the nearest kept note.
    double Distance(double time) const
    {
        double least = turnPause;
        for (double other : times)
            least = std::min(least, std::abs(other - time));
        return least;
    }

    void Add(double time) { times.insert(std::ranges::upper_bound(times, time), time); }
    size_t Count() const { return times.size(); }

private:
    /// Returns the highest number of notes in a window that contains `time`.
    static int Densest(const std::vector<double>& all, double time)
    {
        int most = 0;
        for (double first : all)
            if (first <= time && time < first + denseWindow)
                most = std::max(most, static_cast<int>(std::ranges::count_if(all, [&](double other) {
                                    return other >= first && other < first + denseWindow - 0.001;
                                })));
        return most;
    }

    const ChartRules& rules;
    int run;
    std::vector<double> times;
};

/// Keeps the most important notes first. Of equally important ones, keeps those that are furthest from the notes kept
/// so far.
std::vector<TuneNote> ThinTurn(std::span<const TuneNote> turn, const ChartRules& rules, int run, double budget)
{
    constexpr double fillsGap = 1.5; // weight for each second of distance
    Kept kept(rules, run);
    std::vector<bool> decided(turn.size());
    std::vector<TuneNote> chosen;
    while (static_cast<double>(kept.Count()) + 0.5 <= budget) {
        size_t best = turn.size();
        double most = -10;
        for (size_t i = 0; i < turn.size(); i++) {
            double weight = turn[i].weight + fillsGap * kept.Distance(turn[i].start);
            if (!decided[i] && weight > most) {
                most = weight;
                best = i;
            }
        }
        if (best == turn.size())
            break;
        decided[best] = true;
        if (!kept.HasRoomFor(turn[best].start))
            continue;
        kept.Add(turn[best].start);
        chosen.push_back(turn[best]);
    }
    std::ranges::sort(chosen, {}, &TuneNote::start);
    return chosen;
}

} // namespace

std::vector<TuneNote> ReadTune(const Score& score, Side side)
{
    std::vector<TuneNote> tune;
    for (const SungLine& voice : score.voices) {
        if (voice.side != side)
            continue;
        size_t lead = tune.size();
        for (const SungNote& note : voice.notes) {
            bool beside =
                std::any_of(tune.begin(), tune.begin() + static_cast<ptrdiff_t>(lead), [&](const TuneNote& t) {
                    return t.note->start <= note.start && note.start < t.note->start + t.note->length;
                });
            double end = score.Seconds(note.start + note.length);
            tune.push_back({.note = &note,
                            .start = score.Seconds(note.start),
                            .end = end,
                            .sungOn = end,
                            .isSecondSinger = lead > 0,
                            .beside = beside,
                            .quiet = score.SectionAt(note.start).quiet,
                            .isSung = voice.sound.empty()});
        }
        std::ranges::stable_sort(tune, {}, &TuneNote::start);
    }
    Ticks sungUntil = -ticksPerBar;
    for (TuneNote& t : tune) {
        if (t.beside)
            continue;
        t.opensPhrase = t.note->start - sungUntil >= ticksPerBeat;
        t.weight = Weight(*t.note, t.opensPhrase) - (t.isSecondSinger ? 4 : 0);
        sungUntil = t.note->start + t.note->length;
    }
    for (size_t i = tune.size(); i-- > 1;)
        if (tune[i].note->start <= tune[i - 1].note->start + tune[i - 1].note->length)
            tune[i - 1].sungOn = std::max(tune[i - 1].sungOn, tune[i].sungOn);
    return tune;
}

std::vector<TuneNote> Thin(const std::vector<TuneNote>& tune, const ChartRules& rules, double place)
{
    std::vector<TuneNote> thinned;
    double owed = 0; // notes that rounding has left over from earlier turns; quiet turns don't pass any on
    for (size_t first = 0; first < tune.size();) {
        size_t end = first + 1;
        const bool quiet = tune[first].quiet;
        while (end < tune.size() && tune[end].start - tune[end - 1].start < turnPause && tune[end].quiet == quiet)
            end++;
        const double rate = rules.Rate(place) * (quiet ? quietShare : 1);
        const std::span<const TuneNote> sung = std::span(tune).subspan(first, end - first);
        // Mouths move with the chart. So at least one note is kept in a turn in which the lead sings, and later turns
        // don't get fewer notes for it.
        const double least = std::ranges::all_of(sung, &TuneNote::isSecondSinger) ? 0 : 1;
        double budget = 0, last = sung.back().start;
        std::vector<TuneNote> turn;
        // Done twice, because the length of a turn ends with its last kept note, which isn't known before.
        for (int round = 0; round < 2; round++) {
            budget = std::max(least, rate * (last - sung.front().start + 0.5) + (quiet ? 0 : owed));
            turn = ThinTurn(sung, rules, rules.Run(place), budget);
            last = turn.empty() ? sung.front().start : turn.back().start;
        }
        if (!thinned.empty() && !turn.empty() && turn.front().start - thinned.back().start < rules.gap)
            thinned.pop_back(); // at the border between a quiet and a normal section
        if (!quiet)
            owed = std::clamp(budget - static_cast<double>(turn.size()), -2.0, 2.0);
        thinned.insert(thinned.end(), turn.begin(), turn.end());
        first = end;
    }
    return thinned;
}

} // namespace rvx::songs
