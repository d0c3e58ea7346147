/// Gives access to the controller of the running play. The folders below game/play use IRunningPlay instead.
///
///     if (GameStatic::ins && GameStatic::ins->gameController)
///         GameStatic::ins->gameController->PauseGame();
#pragma once

#include "engine/object/Component.h"
#include "game/data/GameRecords.h"
#include "game/stage/IRunningPlay.h"

namespace rvx {

class GameController;

class GameStatic : public engine::Component, public IRunningPlay, public GameRecords {
public:
    void Describe(engine::Describer&);
    void OnCreated() override;

    static inline engine::Ref<GameStatic> ins;  ///< the last one that was created
    engine::Ref<GameController> gameController; ///< the controller of the same scene; set in the scene's text

    bool IsOpen() const override;
    engine::Ref<BPMTick> Beat() const override;
    float Accuracy() const override;
    float HealthShare() const override;
    void ShowSingers() override;
    void Restart() override;
};

} // namespace rvx
