/// Controller of the scene for songs without a chart, whose stage brings its own game. Loads and shows the stage, and
/// returns to the mode selection when the game ends. The stage ends it with the event "home" (see
/// EventTrigger::SendEvent).
#pragma once

#include "game/levels/SceneController.h"

namespace rvx {

class GameContainerController : public SceneController {
public:
    void Describe(engine::Describer&);

    bool isMapReady = false; ///< the stage is loaded and shown

    virtual void StartLoadLevel(SongRef song);
    virtual engine::Routine PrepareLevel(SongRef song);
    void GoToHome() override;
    virtual engine::Routine GoHomeRoutine();

    // Reports to the statistics
    virtual void LogGASongStart(const std::string& songId);
    virtual void LogGASongComplete(const std::string& songId, int score);
    virtual void LogGASongFail(const std::string& songId, int score);

    void OnStarted() override;

private:
    bool isLeaving = false;
};

} // namespace rvx
