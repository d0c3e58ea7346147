/*
 * Flies pooled coins between two points and lets the displayed balance catch up. Announce holds
 * back a number of coins, and each landing releases one and refreshes the balance, so it should be
 * called before the flight and with the same number.
 */
#include "game/progress/rewards/CoinAnimationController.h"

#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "game/progress/PlayerInfoController.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(CoinAnimationController) { FIELDS(coinPrefab, coinInterval, fromPosition, toPosition) }

void CoinAnimationController::Announce(int coins)
{
    // From now on CountAnnounced reads this controller, and coins that another one still holds
    // back no longer count.
    latest = this;
    announced += coins;
    PlayerInfoController::Instance().UpdatePlayerCoin();
}

void CoinAnimationController::PlayAnimation(int coinCount)
{
    PlayAnimation(fromPosition->transform.Position(), toPosition->transform.Position(), coinCount);
}

void CoinAnimationController::PlayAnimation(Vec3 from, Vec3 to, int coinCount)
{
    Start(this, PlayCoinsRoutine(from, to, coinCount));
}

Routine CoinAnimationController::PlayCoinsRoutine(Vec3 from, Vec3 to, int coinCount)
{
    // Each wait is a little too long because it ends with a frame. Planned times keep these delays from adding up.
    double next = Time::Now();
    for (int i = 0; i < coinCount; ++i) {
        PlayAnimation(from, to);
        // If the first wait of 0.1 seconds ends at 0.12, the next coin is still planned for 0.2
        // and the wait shrinks to 0.08.
        next += double(coinInterval);
        co_await Seconds(float(next - Time::Now()));
    }
}

void CoinAnimationController::PlayAnimation(Vec3 from, Vec3 to)
{
    constexpr float FlightTime = 0.5f;
    ObjectRef coin = GetCoin();
    coin->transform.SetPosition(from);
    coin->SetActive(true);
    MoveWorld(coin, to, FlightTime).OnComplete([this, coin] {
        coin->SetActive(false);
        coinPool.Release(coin);
        // Coins can also fly without being announced, and the limit keeps them from pushing the
        // count below 0.
        announced = std::max(announced - 1, 0);
        PlayerInfoController::Instance().UpdatePlayerCoin();
    });
}

CoinAnimationController::ObjectRef CoinAnimationController::GetCoin()
{
    if (ObjectRef coin = coinPool.Spawn(true))
        return coin;
    ObjectRef coin = Instantiate(coinPrefab, &GetObject());
    coin->transform.SetLocalScale({1, 1, 1});
    // This coin didn't come from Spawn, so the pool has to learn of it before the flight ends with
    // Release.
    coinPool.MarkInUse(coin);
    return coin;
}

} // namespace rvx
