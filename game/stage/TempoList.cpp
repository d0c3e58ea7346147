/*
 * Divides a song into stretches of constant tempo, with step and beat counts at both ends. One
 * function reads the changes from notes, the other from sections; both return an empty list if
 * they find none, and both leave the last stretch open. They differ in what an entry means: from
 * notes, a stretch runs at its `fromBpm` and ends at the change, while from sections it begins at
 * the change and runs at its `toBpm`.
 */
#include "engine/base/Numbers.h"
#include "game/stage/LevelData.h"

#include <cmath>

namespace rvx {

// Notes without a positive tempo are skipped. The others must be in order of time, because each
// stretch begins where the previous one ended.
std::vector<BPMInfo> TempoOfNotes(const std::vector<BoxRef>& notes, int bpm)
{
    // Steps are counted at 4 for each beat: tempo x seconds / 15.
    auto countUp = [](int before, float seconds, int tempo, float perCount) {
        // Fractions are dropped in each stretch. 10 seconds at 120 give 80 steps and 20 beats;
        // another 1.1 seconds at 100 add 7.33 steps, which makes 87.
        return engine::ToInt(before + std::trunc(double(seconds * float(tempo) / perCount)));
    };
    std::vector<BPMInfo> list;
    for (const BoxRef& note : notes) {
        if (note->bpm <= 0)
            continue;
        float time = note->start_time;
        if (list.empty()) {
            BPMInfo first(0, time, bpm, note->bpm);
            first.curStepAtEndTime = countUp(0, time, bpm, 15);
            first.curBeatAtEndTime = countUp(0, time, bpm, 60);
            list.push_back(first);
            continue;
        }
        // Refers into the list, so it must not be used after `push_back`, which may move the
        // elements.
        const BPMInfo& last = list.back();
        BPMInfo next(last.endTime, time, last.toBpm, note->bpm);
        float lastSeconds = last.endTime - last.startTime, seconds = time - last.endTime;
        next.curStepAtStartTime = countUp(last.curStepAtStartTime, lastSeconds, last.fromBpm, 15);
        next.curBeatAtStartTime = countUp(last.curBeatAtStartTime, lastSeconds, last.fromBpm, 60);
        next.curStepAtEndTime = countUp(next.curStepAtStartTime, seconds, last.toBpm, 15);
        next.curBeatAtEndTime = countUp(next.curBeatAtStartTime, seconds, last.toBpm, 60);
        list.push_back(next);
    }
    if (list.empty())
        return list;

    const BPMInfo& last = list.back();
    BPMInfo rest(last.endTime, BPMInfo::OpenEnd, last.toBpm, last.toBpm);
    rest.curStepAtStartTime = last.curStepAtEndTime;
    rest.curBeatAtStartTime = last.curBeatAtEndTime;
    rest.curStepAtEndTime = rest.curBeatAtEndTime = BPMInfo::OpenCount;
    list.push_back(rest);
    return list;
}

// Also changes the song: sections without a positive number of beats are set to 4.
std::vector<BPMInfo> TempoOfSections(Level& song)
{
    std::vector<BPMInfo> list;
    int tempo = engine::ToInt(song.bpm);
    double beats = 0;
    float time = 0;
    for (Note& section : song.notes) {
        if (section.sectionBeats <= 0)
            section.sectionBeats = 4;
        if (section.changeBPM && section.bpm > 0 && section.bpm != tempo) {
            // Starts with no length; each section that follows, including this one, moves the end
            // on.
            BPMInfo change(time, time, tempo, section.bpm);
            change.curStepAtStartTime = engine::ToInt(4 * beats);
            change.curBeatAtStartTime = engine::ToInt(beats);
            list.push_back(change);
            tempo = section.bpm;
        }
        // Uses 120 if there is no tempo, because a section of infinite length would stop all events.
        float beat = 60.0f / float(tempo > 0 ? tempo : 120);
        // For example, 4 beats at 120 last 0.5 * 0.25 * 16 = 2 seconds.
        time += beat * 0.25f * (4 * float(section.sectionBeats));
        if (!list.empty())
            list.back().endTime = time;
        beats += section.sectionBeats;
    }
    // Covers the time before the first change, which has no entry yet. A change at 0 leaves no
    // such gap.
    if (!list.empty() && list.front().startTime > 0)
        list.insert(list.begin(), BPMInfo(0, list.front().startTime, 0, list.front().fromBpm));

    // Runs after the insertion, so that the added first stretch also gets its end counts from its
    // successor.
    for (size_t i = 0; i < list.size(); ++i) {
        bool isLast = i + 1 == list.size();
        list[i].curStepAtEndTime = isLast ? BPMInfo::OpenCount : list[i + 1].curStepAtStartTime;
        list[i].curBeatAtEndTime = isLast ? BPMInfo::OpenCount : list[i + 1].curBeatAtStartTime;
    }
    return list;
}

} // namespace rvx
