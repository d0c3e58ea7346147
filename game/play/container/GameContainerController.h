/// The scene of songs that are no chart to play: their stage brings its own game. This one only gets the stage, shows
/// it and leads home. The stage ends by the event "home" (see EventTrigger::SendEvent).
#pragma once

#include "game/levels/SceneController.h"

namespace rvx {

class GameContainerController : public SceneController {
public:
    void Describe(engine::Describer&);

    bool isMapReady = false; ///< the stage is there

    virtual void StartLoadLevel(SongRef song);
    virtual engine::Routine PrepareLevel(SongRef song);
    void GoToHome() override;
    virtual engine::Routine GoHomeRoutine();

    // For the statistics
    virtual void LogGASongStart(const std::string& songId);
    virtual void LogGASongComplete(const std::string& songId, int score);
    virtual void LogGASongFail(const std::string& songId, int score);

    void OnStarted() override;

private:
    bool isLeaving = false;
};

} // namespace rvx
