/// Lets the events of a song happen while it is played, each once. Stands on the root of a stage: what its items say of
/// times, steps and beats comes first. If they say nothing, the files do, on any stage.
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
    static inline engine::Ref<DataEventHandler> ins; ///< of the present stage
    static inline float overdue = 0;                 ///< seconds of the song since what happens just now was due

    std::vector<NoteEventItemRef> listNoteEvents;         ///< who listens
    std::vector<NoteEventData> listNoteEventsDataRuntime; ///< what happens, the earliest first

    TextRef asset;                       ///< a chart of events
    bool isConvertEventV1ToV2 = false;   ///< it is tagged like an event file
    TextRef eventJsonV2;                 ///< an event file
    TextRef eventLua;                    ///< a script
    std::vector<BPMInfo> listBPMChanged; ///< gives the steps and beats of a script their times

    bool isShakePostion = true, isShakeRotation = false, isShakeScale = false; ///< what a shaken screen does
    engine::AssetRef<TestGameConfig> testGameConfig;

    /// Lets the events of a stage, if it has any, be those of the play.
    static void Enter(engine::Object& stage);
    /// What a song brings for any stage goes along with its music: files, or an element of the stage that directs it.
    static void TakeFiles(engine::Object& stage, const engine::Object& from);
    /// What is wrong in the files is named in the log, and so are events that nobody knows.
    void ReadFiles();

    /// Whatever is due at this time of the song, or by its present step and beat, happens in its order.
    void TriggerEvent(float time);
    /// What lies before this time leaves its traces at once; the moment itself is over.
    void JumpTo(float time);
    /// Whatever is due will not happen any more.
    void SkipEventToTime(float time);
    /// For testers: the next one that they don't pass over. None when all have happened.
    const NoteEventData* GetNextEvent() const;
    /// When it comes in the song that is played, whatever clock it goes by.
    static float MomentOf(const NoteEventData& event);
    float TimeOffsetEventSkip() const { return testGameConfig ? testGameConfig->timeOffsetEventSkip : 2; }

    float GetTimeByCurStep(float step) const { return TimeOfStep(listBPMChanged, step); }
    float GetTimeByCurBeat(float beat) const { return TimeOfBeat(listBPMChanged, beat); }

    void OnCreated() override { ins = this; }
    void OnFrame() override;

private:
    void PrepareEvents();
    void ExportNoteEventData();
    void ListenToAll();
    std::vector<NoteEventData*> DueAt(float time);
    static bool IsWanted(const NoteEventData& event);
};

} // namespace rvx
