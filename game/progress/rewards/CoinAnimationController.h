/// Lets coins fly over a screen to the player's balance. The player owns them already, so that nothing is lost if the
/// screen is left. But the balance is only seen to rise with each coin that arrives:
///
///     flight->Announce(25);
///     flight->PlayAnimation(25);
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

    /// Leaves out so many of the player's coins where the balance is shown, until they have flown there.
    void Announce(int coins);
    /// Returns how many coins the open screen still has to bring.
    static int CountAnnounced() { return latest ? latest->announced : 0; }
    void PlayAnimation(int coinCount);
    void PlayAnimation(engine::Vec3 from, engine::Vec3 to, int coinCount); ///< positions in the world
    void PlayAnimation(engine::Vec3 from, engine::Vec3 to);                ///< one coin, without delay

private:
    engine::Routine PlayCoinsRoutine(engine::Vec3 from, engine::Vec3 to, int coinCount);
    ObjectRef GetCoin();

    static inline engine::Ref<CoinAnimationController> latest; ///< that of the panel which was opened last
    int announced = 0;
    GameObjectPool coinPool;
};

} // namespace rvx
