/// An item of a stage's `DataEventHandler`: what the stage does when a note appears, is touched or is missed, or when
/// an event of the song happens. docs/stage-events.md has examples.
#pragma once

#include "engine/object/Event.h"

#include <memory>
#include <string>
#include <vector>

namespace rvx {

struct NoteEventData;

/// The cause that triggers an item.
enum class NoteEventType {
    GENERATE_NOTE,
    TOUCHED_NOTE,
    DATA_MUSIC_TRIGGER, ///< an event of the song
    MISS_NOTE,
    NONE,
};

/// The action of the play when the item is triggered. Events in charts and scripts have the same names, with spaces
/// instead of "_".
enum class NoteTriggerType {
    None,
    Add_Camera_Zoom,
    Play_Animation,
    Change_Character,
    Lyric,
    Screen_Shake,
    Change_Scroll_Speed,
    Add_Map_Zoom,
    Set_Cam_Zoom,
};

struct EventItem {
    void Describe(engine::Describer&);

    std::string name;
    NoteEventType eventType = NoteEventType::GENERATE_NOTE;
    engine::Event<> onTrigger;
    float delayTime = 0; ///< seconds
};

struct NoteEventItem : EventItem {
    static constexpr int ID_FOR_ALL_NOTE = -2;

    NoteEventItem() { eventType = NoteEventType::NONE; }
    /// Creates an item for an event of a song that isn't in the stage's list. The name of the event determines what
    /// happens.
    explicit NoteEventItem(const NoteEventData& event);
    void Describe(engine::Describer&);

    int noteID = 0; ///< a lane, the id of an event, or ID_FOR_ALL_NOTE
    std::string noteTag;
    std::string eventName;
    std::string eventData1, eventData2, eventData3;
    std::string mappingEventData1, mappingEventData2, mappingEventData3; ///< the values that the play uses
    std::vector<std::string> mappingEventData2List;                      ///< mappingEventData2 in each language
    bool mustHitSection = false;
    NoteTriggerType triggerType = NoteTriggerType::None;
    bool ignoreGenerateNote = false; ///< the note is left out of the play

    // When the event happens, in ascending order
    std::vector<float> startTimes; ///< seconds
    std::vector<int> curSteps;
    std::vector<int> curBeats;

    /// Add a moment if the list doesn't contain it yet. Ignore negative times, and steps and beats below 1.
    void AddStartTime(float seconds);
    void AddCurStep(int step);
    void AddCurBeat(int beat);
    static std::string FormatTimeList(const std::vector<float>& times);

    /// Makes the tag from eventName and the mapping values, so that different items have different tags.
    void UpdateNoteTag();
    bool Matches(NoteEventType type, int id, std::string_view tag, bool isPlayers) const;
    std::string ToString() const;
};
using NoteEventItemRef = std::shared_ptr<NoteEventItem>;

} // namespace rvx
