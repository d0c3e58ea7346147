/// What happens in a song besides its notes, and when. Charts, event files and scripts become lists of these, and so do
/// the items of a stage; whoever runs the song lets each of them happen once.
#pragma once

#include "game/chart/BPMInfo.h"

#include <string>
#include <vector>

namespace rvx {

constexpr size_t MostSongEvents = 25'000; ///< each time that one of them happens

/// Which event it is. The texts stay as they were written: it is known by its id, tag and side.
struct SongEvent {
    void Describe(engine::Describer&);

    int id = -1;
    std::string tag;
    std::string eventName;
    std::string eventData1, eventData2, eventData3;
    bool mustHitSection = true;
};

/// One time that it happens: at a time, a step or a beat. -1 means never by that clock.
struct NoteEventData : SongEvent {
    NoteEventData() = default;
    explicit NoteEventData(SongEvent event, float startTime, int curStep = -1, int curBeat = -1);
    /// Its time follows from the stage's stretches of tempo, if there are any.
    NoteEventData(SongEvent event, int curStep, int curBeat, const std::vector<BPMInfo>& tempo);
    void Describe(engine::Describer&);

    std::string name;     ///< for people
    float startTime = -1; ///< seconds
    int curStep = -1;
    int curBeat = -1;
    bool isTrigger = false; ///< it has happened

    void MarkDone();
};

/// When a step or a beat comes, in seconds. -1 without any tempo.
float TimeOfStep(const std::vector<BPMInfo>& tempo, float step);
float TimeOfBeat(const std::vector<BPMInfo>& tempo, float beat);

} // namespace rvx
