/// What a stage does when a note comes, is touched or is missed, or when an event of the song happens: an item of its
/// `DataEventHandler`. docs/stage-events.md shows some.
#pragma once

#include "engine/object/Event.h"

#include <memory>
#include <string>
#include <vector>

namespace rvx {

struct NoteEventData;

/// What is listened for.
enum class NoteEventType {
    GENERATE_NOTE,
    TOUCHED_NOTE,
    DATA_MUSIC_TRIGGER, ///< an event of the song
    MISS_NOTE,
    NONE,
};

/// What the play then does. Events of charts and scripts are called the same, with blanks.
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
    /// Listens for an event of a song that nobody else knows, and does what its name says.
    explicit NoteEventItem(const NoteEventData& event);
    void Describe(engine::Describer&);

    int noteID = 0; ///< a lane, an event's id, or ID_FOR_ALL_NOTE
    std::string noteTag;
    std::string eventName;
    std::string eventData1, eventData2, eventData3;
    std::string mappingEventData1, mappingEventData2, mappingEventData3; ///< what the play goes by
    std::vector<std::string> mappingEventData2List;                      ///< the second one in each language
    bool mustHitSection = false;
    NoteTriggerType triggerType = NoteTriggerType::None;
    bool ignoreGenerateNote = false; ///< the note isn't made

    // When it happens by itself, in ascending order
    std::vector<float> startTimes; ///< seconds
    std::vector<int> curSteps;
    std::vector<int> curBeats;

    /// Each moment once; what can't come is left out. Steps and beats count from 1.
    void AddStartTime(float seconds);
    void AddCurStep(int step);
    void AddCurBeat(int beat);
    static std::string FormatTimeList(const std::vector<float>& times);

    /// From its name and what the play goes by, so that different items have different tags.
    void UpdateNoteTag();
    bool Matches(NoteEventType type, int id, std::string_view tag, bool isPlayers) const;
    std::string ToString() const;
};
using NoteEventItemRef = std::shared_ptr<NoteEventItem>;

} // namespace rvx
