/// The bar between two players. It shows no health but how they share their points, and what each hit is worth.
#pragma once

#include "game/play/hud/HealthBar.h"

namespace rvx {

class ITwoPlayerMatchResult;

class TwoJivlerHealthBar : public HealthBar {
public:
    void Describe(engine::Describer&);

    // "Player" is the first of the match, who sings the player's part
    engine::Ref<engine::Label> txtOpponentHealth, txtPlayerHealth; ///< points
    engine::Ref<engine::Label> txtOpponentScoreRatio, txtPlayerScoreRatio;
    engine::Vec3 turn; ///< about the axis between both players' ends

    void UpdateBar(const ITwoPlayerMatchResult& match);
    void UpdateHealthText(int first, int second);
    void UpdateScoreRatioText(double player, double opponent);

    void OnStarted() override;

    // Nobody can lose before the end
    void UpdateBar(bool) override {}
    void Decrease(float, int) override {}
    void Decrease(float) override {}
    void Increase(int) override {}

private:
    void TurnToPlayers();
};

} // namespace rvx
