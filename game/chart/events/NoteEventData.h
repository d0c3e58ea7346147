/// The events of a song: what happens in it besides its notes, and when. Charts, event files, scripts and the items of
/// a stage are all converted to lists of NoteEventData. DataEventHandler lets each of them happen once.
#pragma once

#include "game/chart/BPMInfo.h"

#include <string>
#include <vector>

namespace rvx {

constexpr size_t MostSongEvents = 25'000; ///< an event that happens several times counts several times

/// An event. It is identified by its id, tag and side. Its texts are kept as they were written.
struct SongEvent {
    void Describe(engine::Describer&);

    int id = -1;
    std::string tag;
    std::string eventName;
    std::string eventData1, eventData2, eventData3;
    bool mustHitSection = true;
};

/// A single occurrence of an event, at a time, a step or a beat. Values that aren't used are -1.
struct NoteEventData : SongEvent {
    NoteEventData() = default;
    explicit NoteEventData(SongEvent event, float startTime, int curStep = -1, int curBeat = -1);
    /// Calculates the time from the tempo list of the stage. If the list is empty, the time is -1.
    NoteEventData(SongEvent event, int curStep, int curBeat, const std::vector<BPMInfo>& tempo);
    void Describe(engine::Describer&);

    std::string name;     ///< a label for developers
    std::string file;     ///< the name of its file; "" if it comes from an item of the stage
    float startTime = -1; ///< seconds
    int curStep = -1;
    int curBeat = -1;
    bool isTrigger = false; ///< true after the event has happened

    /// Returns "12.5 s", "beat 32" or "step 128".
    std::string Moment() const;
    void MarkDone();
};

/// Return the time of a step or a beat in seconds, or -1 if the tempo list is empty. `bpm` is the field that contains
/// the tempo of each entry.
float TimeOfStep(const std::vector<BPMInfo>& tempo, float step, int BPMInfo::* bpm = &BPMInfo::toBpm);
float TimeOfBeat(const std::vector<BPMInfo>& tempo, float beat);

} // namespace rvx
