/// Lets coins fly over a screen. This is only an animation: it doesn't change the player's coins.
#pragma once

#include "engine/object/Routine.h"
#include "game/core/GameObjectPool.h"

namespace rvx {

class CoinAnimationController : public engine::Component {
public:
    using ObjectRef = engine::Ref<engine::Object>;

    void Describe(engine::Describer&);

    ObjectRef coinPrefab;
    float coinInterval = 0.1f; ///< seconds from one coin to the next
    ObjectRef fromPosition, toPosition;

    void PlayAnimation(int coinCount);
    void PlayAnimation(engine::Vec3 from, engine::Vec3 to, int coinCount); ///< positions in the world
    void PlayAnimation(engine::Vec3 from, engine::Vec3 to);                ///< one coin, without delay

private:
    engine::Routine PlayCoinsRoutine(engine::Vec3 from, engine::Vec3 to, int coinCount);
    ObjectRef GetCoin();

    GameObjectPool coinPool;
};

} // namespace rvx
