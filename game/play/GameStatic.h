/// The way to the play controller from anywhere above it. What stands below knows it as IRunningPlay.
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

    static inline engine::Ref<GameStatic> ins;  ///< the newest
    engine::Ref<GameController> gameController; ///< of the same scene, which sets it

    bool IsOpen() const override;
    engine::Ref<BPMTick> Beat() const override;
    float Accuracy() const override;
    float HealthShare() const override;
    void ShowSingers() override;
    void Restart() override;
};

} // namespace rvx
