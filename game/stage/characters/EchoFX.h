/// Leaves fading copies of a picture behind: a trail of a singer who moves, or sparks that rise from a flame.
///
///     +EchoFX  subject=flame  timeBtwSpawns=0.1  timeExist=0.6  colorChange=#ffd23f80  relativePositionTarget=[0 1]
#pragma once

#include "engine/view/SpriteRenderer.h"
#include "game/core/GameObjectPool.h"
#include "game/stage/StageMarks.h"

namespace rvx {

class EchoFX : public engine::Component, public ISingerTrail {
public:
    void Describe(engine::Describer&);
    using ObjectRef = engine::Ref<engine::Object>;
    static constexpr float Unset = -1;

    /// The object that is copied. It needs a sprite renderer, and must contain neither this component nor a singer.
    ObjectRef subject;
    float timeBtwSpawns = 0, timeExist = 0; ///< seconds
    float spawnTimer = 0;
    engine::Color colorChange;                    ///< tint and initial opacity
    float scaleTarget = Unset, timeScale = Unset; ///< final scale of an echo; times that are unset equal `timeExist`
    std::shared_ptr<engine::Material> material;   ///< if null, that of the subject
    engine::Vec2 relativePositionTarget;          ///< how far an echo drifts, in the units of its parent
    float timeMove = Unset;

    std::vector<ObjectRef> echoes; ///< all echoes; if the singer is copied, its copy refers to the copied echoes

    void OnStarted() override;
    void OnFrame() override;
    void OnDestroyed() override; ///< destroys the echoes

private:
    void SpawnEcho();
    ObjectRef GetEchoObject();
    void StartTweens(ObjectRef echo);

    GameObjectPool echoPool{[this](ObjectRef echo) { echoes.push_back(echo); }};
};

} // namespace rvx
