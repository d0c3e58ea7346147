/// Lets coins fly over a screen, one for each coin that was won. Only to look at: it counts and grants nothing.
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
    void PlayAnimation(engine::Vec3 from, engine::Vec3 to, int coinCount); ///< places in the world
    void PlayAnimation(engine::Vec3 from, engine::Vec3 to);                ///< a single one, at once

private:
    engine::Routine PlayCoinsRoutine(engine::Vec3 from, engine::Vec3 to, int coinCount);
    ObjectRef GetCoin();

    GameObjectPool coinPool;
};

} // namespace rvx
