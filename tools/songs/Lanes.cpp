/*
 * Gives the notes of a phrase their lanes by dynamic programming. For each note, Reach extends the
 * cheapest paths so far by each lane, at the price that Cost and StepCost set, and records which
 * state the best path came from. Run then takes the cheapest end and walks back through these
 * records to write the lanes. The pitches of the whole phrase are counted first, because
 * PitchPlace derives the favoured lane from them.
 */
#include "tools/songs/Lanes.h"

#include "tools/songs/ChartRules.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <vector>

namespace rvx::songs {

namespace {

/// Returns the best lane for a pitch. Up to four pitches are spread over all lanes. More pitches share the lanes, so
/// that each has about the same number of notes.
double PitchPlace(const std::map<int, int>& uses, int pitch)
{
    int rank = 0, below = 0, all = 0;
    for (auto [other, count] : uses) {
        rank += other < pitch;
        below += other < pitch ? count : 0;
        all += count;
    }
    int pitches = static_cast<int>(uses.size());
    // The formula below would divide by zero for a single pitch. 1.5 is equally far from both
    // inner lanes.
    if (pitches == 1)
        return 1.5;
    // Three pitches have the ranks 0, 1 and 2 and get the lanes 0, 2 and 3, because 1.5 is rounded
    // up.
    if (pitches <= laneCount)
        return std::round(rank * 3.0 / (pitches - 1));
    // Takes the lane where the middle of the pitch's notes falls if all notes are sorted by pitch.
    // With five pitches of two notes each, the third has 4 notes below it and gets (8 + 2) * 2 /
    // 10 = 2.
    return std::min(3, (2 * below + uses.at(pitch)) * 2 / all);
}

int Sign(int x) { return (x > 0) - (x < 0); }

/// Returns how unpleasant a step from one note to the next is for the ear and the hands.
double StepCost(const LaneNote& before, int laneBefore, const LaneNote& note, int lane)
{
    constexpr double impossible = 1000, againstTheTune = 4, samePlaceOtherPitch = 1.5, otherPlaceSamePitch = 2;
    double gap = note.start - before.start, cost = 0;
    if (lane == laneBefore && gap < sameLaneGap)
        return impossible;
    int up = Sign(note.pitch - before.pitch), right = Sign(lane - laneBefore);
    if (up == 0)
        cost += right != 0 ? otherPlaceSamePitch : 0;
    else if (right == 0)
        cost += samePlaceOtherPitch;
    else if (right != up)
        cost += againstTheTune;
    if (ThumbOf(lane) == ThumbOf(laneBefore))
        cost += gap < 0.13 ? 3 : gap < 0.18 ? 1 : 0;
    return cost;
}

/// Finds the lanes with the lowest total cost, note by note. A state contains the lanes of the last two notes.
class LaneSearch {
public:
    explicit LaneSearch(std::span<LaneNote> notes) : phrase(notes), cameFrom(notes.size())
    {
        for (const LaneNote& note : phrase)
            uses[note.pitch]++;
    }

    void Run()
    {
        std::array<double, states> costs;
        costs.fill(never);
        // One state is enough to start from, because Cost ignores the lanes of notes before the
        // first.
        costs[0] = 0;
        for (size_t i = 0; i < phrase.size(); i++)
            costs = Reach(i, costs);
        size_t state = std::ranges::min_element(costs) - costs.begin();
        for (size_t i = phrase.size(); i-- > 0;) {
            phrase[i].lane = static_cast<int>(state % laneCount);
            state = cameFrom[i][state];
        }
    }

private:
    static constexpr size_t states = laneCount * laneCount;
    static constexpr double never = 1e9;

    std::array<double, states> Reach(size_t i, const std::array<double, states>& costs)
    {
        std::array<double, states> next;
        next.fill(never);
        for (size_t state = 0; state < states; state++)
            for (int lane = 0; lane < laneCount; lane++) {
                int last = static_cast<int>(state % laneCount);
                double cost = costs[state] + Cost(i, static_cast<int>(state / laneCount), last, lane);
                // With the older lane 1 and the last lane 2, the state is 6. Adding lane 3 drops
                // the older one and reaches 2 * 4 + 3 = 11.
                size_t reached = last * laneCount + lane;
                if (cost < next[reached]) {
                    next[reached] = cost;
                    cameFrom[i][reached] = state;
                }
            }
        return next;
    }

    double Cost(size_t i, int older, int last, int lane) const
    {
        constexpr double thirdOfOneThumb = 8, awayFromItsPlace = 0.6, notAsFixed = 100;
        const LaneNote& note = phrase[i];
        double cost = awayFromItsPlace * std::abs(lane - PitchPlace(uses, note.pitch));
        // This costs less than two notes too close together in a lane, so a fixed lane gives way
        // to that rule.
        if (note.fixed >= 0 && lane != note.fixed)
            cost += notAsFixed;
        if (i > 0)
            cost += StepCost(phrase[i - 1], last, note, lane);
        if (i > 1 && ThumbOf(lane) == ThumbOf(last) && ThumbOf(lane) == ThumbOf(older) &&
            note.start - phrase[i - 2].start < 2 * sameLaneGap)
            cost += thirdOfOneThumb;
        return cost;
    }

    std::span<LaneNote> phrase;
    std::vector<std::array<size_t, states>> cameFrom;
    std::map<int, int> uses;
};

} // namespace

void ChooseLanes(std::span<LaneNote> phrase) { LaneSearch(phrase).Run(); }

} // namespace rvx::songs
