/// Shows several stages during one song, one after the other. They are loaded a few at a time, while the music plays.
///
///     copper-carnival
///         +MapData  allModLoader=.  musicInst=...
///         +AllModLoader  listMapId=[{mapId=tent} {mapId=roof time=40.5} {mapId=tent time=52}]
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Routine.h"
#include "game/chart/SongRecords.h"
#include "game/stage/StageMarks.h"

namespace rvx {

class MapData;
class MusicController;

class AllModLoader : public engine::Component, public IStageSequence {
public:
    void Describe(engine::Describer&);

    std::vector<TimingMap> listMapId; ///< in the order of their times; the first one is shown from the start
    int mapPoolSize = 5;              ///< how many are kept loaded, including the present one
    bool isLoadMapDone = false;
    int currentIndex = 0;
    bool isSwitching = false;

    TimingMap* GetNextMap() { return EntryAt(currentIndex + 1); }
    TimingMap* GetCurrentMap() { return EntryAt(currentIndex); }
    bool IsLoadMapDone() const override { return isLoadMapDone; }
    /// Shows the current stage. Its singers and effects become those of the play.
    void SetCurrentMap() override;
    /// Called after a jump in the song. Shows the stage of the new time at once, if it is loaded.
    void FollowJump();

    void OnStarted() override;
    void OnFrame() override;

private:
    TimingMap* EntryAt(int index);
    engine::Routine LoadMapPool(bool showLoading);
    bool IsNextDue();
    static engine::Routine SwitchToNextMap(engine::Ref<AllModLoader> stages);
    void Advance();
    void KeepFilmInTime(const MusicController& music);
};

/// If the stage consists of several, waits until the first ones are loaded, at most 30 seconds, then shows the first.
engine::Routine ShowFirstStage(engine::Ref<MapData> stage);

} // namespace rvx
