/*
 * Calculates when the events of a song happen, and labels them. TimeOfStep and TimeOfBeat share
 * one formula in TimeOfCount and differ in the fields that bound a tempo stretch and in the length
 * of their unit. The constructor with a tempo list gets its seconds from them and passes these on
 * to the other constructor.
 */
#include "game/chart/events/NoteEventData.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(SongEvent) { FIELDS(id, tag, eventName, eventData1, eventData2, eventData3, mustHitSection) }

DESCRIBE(NoteEventData)
{
    BASES(SongEvent)
    FIELDS(name, startTime, curStep, curBeat, isTrigger)
}

// The base is initialized first and takes over the texts of `event`, so the label must read the
// member `tag` and not `event.tag`.
NoteEventData::NoteEventData(SongEvent event, float startTime, int curStep, int curBeat)
    : SongEvent(std::move(event)), name(engine::Text(startTime) + " - " + tag), startTime(startTime), curStep(curStep),
      curBeat(curBeat)
{}

static float TimeOf(int curStep, int curBeat, const std::vector<BPMInfo>& tempo)
{
    return curBeat >= 0 ? TimeOfBeat(tempo, float(curBeat)) : curStep >= 0 ? TimeOfStep(tempo, float(curStep)) : -1;
}

NoteEventData::NoteEventData(SongEvent event, int curStep, int curBeat, const std::vector<BPMInfo>& tempo)
    : NoteEventData(std::move(event), TimeOf(curStep, curBeat, tempo), curStep, curBeat)
{}

std::string NoteEventData::Moment() const
{
    // A known time is preferred. If nothing is set, the result is "step -1".
    if (startTime >= 0)
        return engine::Text(startTime) + " s";
    return curBeat >= 0 ? "beat " + std::to_string(curBeat) : "step " + std::to_string(curStep);
}

void NoteEventData::MarkDone()
{
    isTrigger = true;
    name += " - Done";
}

/// If no part of the tempo list contains the count, uses the first tempo for the whole song.
static float TimeOfCount(const std::vector<BPMInfo>& tempo, float count, int BPMInfo::* start, int BPMInfo::* end,
                         int BPMInfo::* bpm, float secondsAtOneBpm)
{
    if (tempo.empty())
        return -1;
    // The end of a stretch belongs to the next one. If a stretch starts at beat 32 and 16 s with
    // 160 bpm, beat 48 is at 16 + 16 * 60 / 160 = 22 s.
    for (const BPMInfo& stretch : tempo)
        if (float(stretch.*start) <= count && count < float(stretch.*end))
            return stretch.startTime + (count - float(stretch.*start)) * secondsAtOneBpm / float(stretch.*bpm);
    return count * secondsAtOneBpm / float(tempo.front().*bpm);
}

float TimeOfStep(const std::vector<BPMInfo>& tempo, float step, int BPMInfo::* bpm)
{
    // A step is a quarter of a beat, so it takes 15 s at one bpm: step 128 at 120 bpm is at 128 *
    // 15 / 120 = 16 s.
    return TimeOfCount(tempo, step, &BPMInfo::curStepAtStartTime, &BPMInfo::curStepAtEndTime, bpm, 15);
}

float TimeOfBeat(const std::vector<BPMInfo>& tempo, float beat)
{
    return TimeOfCount(tempo, beat, &BPMInfo::curBeatAtStartTime, &BPMInfo::curBeatAtEndTime, &BPMInfo::toBpm, 60);
}

} // namespace rvx
