// Queries on the notes of a chart, for the music controller and the play.
#include "game/data/LevelState.h"
#include "game/stage/LevelData.h"
#include "game/stage/MapData.h"

#include <algorithm>

namespace rvx {

float LevelData::BpmByTime(float time) const
{
    for (const BPMInfo& part : listBPMChanged) {
        // Both ends belong to the part, so at a time shared by two parts the earlier one in the
        // list decides.
        if (time < part.startTime || time > part.endTime)
            continue;
        // The first part of a chart has no earlier tempo from which it could change gradually.
        if (part.fromBpm < 1 || part.endTime <= part.startTime)
            return float(part.toBpm);
        // Changes linearly over the part: from 100 to 200 between seconds 10 and 20, second 15
        // gives 100 + 5 * 100 / 10 = 150.
        return float(part.fromBpm) +
               (time - part.startTime) * float(part.toBpm - part.fromBpm) / (part.endTime - part.startTime);
    }
    return float(bpm);
}

std::vector<BoxRef> LevelData::GetNextNote(float time)
{
    std::vector<BoxRef> due;
    // Stops at the first note in the future, so the notes must be sorted by time. An index of -1
    // starts at the first note.
    for (size_t i = size_t(lastNextNoteIndex + 1); i < boxes.size() && boxes[i]->start_time <= time; ++i) {
        if (boxes[i]->isGenerate)
            continue;
        due.push_back(boxes[i]);
        lastNextNoteIndex = int(i);
    }
    return due;
}

void LevelData::SeekTo(float time)
{
    lastNextNoteIndex = -1;
    // Adds one for each note before the time, which gives the index of the last of them. With
    // notes at 1, 2 and 3, seeking to 2 gives 0, and the note at 2 is still due. Seeking back
    // clears isGenerate on later notes, so they can be played again.
    for (const BoxRef& note : boxes)
        lastNextNoteIndex += note->isGenerate = note->start_time < time;
}

std::vector<BoxRef> LevelData::GetNextBoxsByTag(const std::vector<BoxRef>& list, std::string_view tag, size_t from,
                                                size_t max, float until)
{
    std::vector<BoxRef> found;
    for (size_t i = from; i < list.size() && found.size() < max && list[i]->start_time <= until; ++i)
        if (list[i]->note_tag == tag)
            found.push_back(list[i]);
    return found;
}

float LevelData::CalculateAvarageTimeBetweenTwoNote() const
{
    float sum = 0;
    int count = 0;
    for (size_t i = 1; i < boxesOriginal.size(); ++i) {
        const BoxBaseData &before = *boxesOriginal[i - 1], &note = *boxesOriginal[i];
        // An event breaks the chain: its neighbours aren't paired across it. Starts at 0 and 1, an
        // event at 2 and a note at 3 give one pair and an average of 1.
        if (before.note_id == -1 || note.note_id == -1)
            continue;
        sum += note.start_time - before.start_time;
        ++count;
    }
    return count ? sum / float(count) : 0;
}

// Pitches and singers

static void AddPitch(const BoxBaseData& note, int& sum, int& count)
{
    // Adds as unsigned, because an overflow of signed integers would be undefined behaviour.
    sum = int(unsigned(sum) + unsigned(note.midi));
    ++count;
}

// Until this runs, the average fields hold sums. It must run once per summing, since a second call
// would divide the averages again. The division drops fractions: 121 over 2 notes gives 60.
void LevelData::FinishAverages()
{
    if (bfMidiCount > 0)
        averageBfMidi /= bfMidiCount;
    if (opMidiCount > 0)
        averageOpMidi /= opMidiCount;
}

void LevelData::CaculateMidi()
{
    for (const BoxRef& note : boxes) {
        note->mustHitSection ? AddPitch(*note, averageBfMidi, bfMidiCount)
                             : AddPitch(*note, averageOpMidi, opMidiCount);
        // The remainder picks one of four lanes: pitch 62 goes to lane 2. This overwrites the
        // loaded note_id.
        note->note_id = note->midi % 4;
    }
    FinishAverages();
}

void LevelData::PrepareVoiceData(const LevelData& song, const MapData& stage)
{
    bool isSwapped = ILevelState::current && ILevelState::current->IsSwapCharacter();
    // Converts beats to seconds with the song's starting tempo, even if the tempo changes later:
    // at 120, one beat is 0.5 seconds.
    float before = song.TimePerBeat() * stage.VoiceBpmBefore(), after = song.TimePerBeat() * stage.VoiceBpmAfter();
    for (const BoxRef& note : song.boxes) {
        if (note->note_id < 0) // an event
            continue;
        bool isPlayer = note->mustHitSection != isSwapped;
        // Finds the first voice note after the window's start; both ends are excluded. With 0.5
        // seconds on each side, a song note at 10 claims voice notes between 9.5 and 10.5. This
        // binary search needs boxes sorted by start time.
        auto voice = std::ranges::upper_bound(boxes, note->start_time - before, {}, &BoxBaseData::start_time);
        for (; voice != boxes.end() && (*voice)->start_time < note->start_time + after; ++voice) {
            (isPlayer ? (*voice)->isBfVoice : (*voice)->isOpVoice) = true;
            (*voice)->isMapped = true;
            note->isBfVoice = isPlayer;
            note->isOpVoice = !isPlayer;
        }
    }

    // Notes that belong to no note of the song are sung by the previous singer. The player's character begins.
    bool isBf = true, isOp = false;
    // A voice note near song notes of both sides has both flags. It then counts in both averages,
    // and unclaimed notes after it inherit both singers.
    for (const BoxRef& voice : boxes) {
        if (!voice->isBfVoice && !voice->isOpVoice) {
            voice->isBfVoice = isBf;
            voice->isOpVoice = isOp;
        }
        isBf = voice->isBfVoice;
        isOp = voice->isOpVoice;
        if (isBf)
            AddPitch(*voice, averageBfMidi, bfMidiCount);
        if (isOp)
            AddPitch(*voice, averageOpMidi, opMidiCount);
    }
    FinishAverages();
}

} // namespace rvx
