/// Triggers the events of a song while it is played, each of them once. Belongs on the root of a stage. If its items
/// have times, steps or beats, these are used. Otherwise the events are read from files, which also work on other
/// songs' stages.
///
///     +DataEventHandler  eventLua=songs/storm-kite/events  listBPMChanged=[{endTime=999999 toBpm=140 ...}]
#pragma once

#include "engine/object/Component.h"
#include "engine/scene/Package.h"
#include "game/chart/events/NoteEventData.h"
#include "game/chart/events/NoteEventItem.h"
#include "game/data/TestGameConfig.h"

#include <memory>
#include <vector>

namespace rvx {

class DataEventHandler : public engine::Component {
public:
    using TextRef = std::shared_ptr<engine::TextAsset>;

    void Describe(engine::Describer&);
    static inline engine::Ref<DataEventHandler> ins; ///< the one of the current stage
    /// How late the event is that is being triggered, in seconds of the song.
    static inline float overdue = 0;

    std::vector<NoteEventItemRef> listNoteEvents;         ///< what happens at events and notes
    std::vector<NoteEventData> listNoteEventsDataRuntime; ///< one entry for each time that an event happens

    TextRef asset;                       ///< a chart of events
    bool isConvertEventV1ToV2 = false;   ///< the tags in `asset` are like those of an event file
    TextRef eventJsonV2;                 ///< an event file
    TextRef eventLua;                    ///< a script
    std::vector<BPMInfo> listBPMChanged; ///< used to calculate the times of steps and beats in a script

    bool isShakePostion = true, isShakeRotation = false, isShakeScale = false; ///< kinds of movement in a Screen_Shake
    engine::AssetRef<TestGameConfig> testGameConfig;

    /// Prepares the events of a stage for the play and registers their items. If the stage has no handler, uses the
    /// current one again.
    static void Enter(engine::Object& stage);
    /// Replaces the song's events on `stage` by those of the stage `from`. They are either files, or a child object
    /// with its own handler.
    static void TakeFiles(engine::Object& stage, const engine::Object& from);
    /// Takes the events from the items. If no item has a time, reads the events from the files, and adds items for
    /// those that the stage doesn't know. Logs mistakes in the files and events that the game doesn't know.
    void PrepareEvents();

    /// Triggers all events that are due at this time of the song, or at its current step or beat, in their order.
    void TriggerEvent(float time);
    /// Marks all events up to this time as done. Makes the calls that the stage has bound to them, and applies their
    /// lasting effects at once.
    void JumpTo(float time);
    /// Marks all events that are due as done, without triggering them.
    void SkipEventToTime(float time);
    /// For testers: returns the next event that hasn't happened yet, without those that the test configuration skips.
    /// Returns null if there is none.
    const NoteEventData* GetNextEvent() const;
    /// Returns the time of an event in seconds of the current song, even if the event is set to a step or a beat.
    static float MomentOf(const NoteEventData& event);
    float TimeOffsetEventSkip() const { return testGameConfig ? testGameConfig->timeOffsetEventSkip : 2; }

    float GetTimeByCurStep(float step) const { return TimeOfStep(listBPMChanged, step); }
    float GetTimeByCurBeat(float beat) const { return TimeOfBeat(listBPMChanged, beat); }

    void OnCreated() override { ins = this; }
    void OnFrame() override;

private:
    void ExportNoteEventData();
    void ReadFiles();
    void ListenToAll();
    std::vector<NoteEventData*> DueAt(float time);
    static bool IsWanted(const NoteEventData& event);
};

} // namespace rvx
