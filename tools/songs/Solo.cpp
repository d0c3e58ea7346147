// Makes a chart of a song's tune for a single singer.
#include "tools/songs/Charts.h"

#include <algorithm>
#include <array>
#include <map>

namespace rvx::songs {

/// Returns the side with the most notes in each bar.
static std::map<int, Side> Leaders(const std::vector<ChartNote>& notes)
{
    std::map<int, std::array<int, 3>> counts;
    for (const ChartNote& note : notes)
        counts[note.bar][size_t(note.side)]++;
    std::map<int, Side> leaders;
    // In a tie the side with the lowest value leads, because max_element returns the first
    // maximum: counts of 4, 4 and 1 give side 0.
    for (const auto& [bar, count] : counts)
        leaders[bar] = Side(std::ranges::max_element(count) - count.begin());
    return leaders;
}

static std::vector<ChartNote> MakeSolo(const std::vector<ChartNote>& notes)
{
    constexpr int AtOnce = 90, LongestRest = 1000; // milliseconds
    std::map<int, Side> leaders = Leaders(notes);
    std::vector<ChartNote> solo;
    int cut = 0, sungUntil = 0;
    for (ChartNote note : notes) {
        // The kept notes have already been moved, so this one must be moved as far before it is
        // compared with them.
        note.start -= cut;
        if (note.side != leaders[note.bar] || (!solo.empty() && note.start - solo.back().start < AtOnce))
            continue;
        // The rest is measured from the end of the last kept note, or from 0 at first. If that end
        // is 2000 and this note begins at 4500, 1500 is cut: it begins at 3000, and later notes
        // move with it.
        const int tooLong = std::max(0, note.start - sungUntil - LongestRest);
        cut += tooLong;
        note.start -= tooLong;
        note.side = Side::Player;
        note.companion = false;
        sungUntil = note.start + note.length;
        solo.push_back(std::move(note));
    }
    return solo;
}

std::string SoloJson(Score score, const std::vector<ChartNote>& notes, const std::string& songId)
{
    score.stageNotes.clear();
    return ChartJson(score, MakeSolo(notes), songId);
}

} // namespace rvx::songs
