/// The bar between two players. Instead of health, it shows the points of both, how they share them, and the factors of
/// their points.
#pragma once

#include "game/play/hud/HealthBar.h"

namespace rvx {

class ITwoPlayerMatchResult;

class TwoJivlerHealthBar : public HealthBar {
public:
    void Describe(engine::Describer&);

    // "Player" means the first player of the match, who sings the player's part
    engine::Ref<engine::Label> txtOpponentHealth, txtPlayerHealth; ///< points
    engine::Ref<engine::Label> txtOpponentScoreRatio, txtPlayerScoreRatio;
    engine::Vec3 turn; ///< degrees; rotation that swaps both ends of the bar

    void UpdateBar(const ITwoPlayerMatchResult& match);
    void UpdateHealthText(int first, int second);
    void UpdateScoreRatioText(double player, double opponent);

    void OnStarted() override;

    // There is no health, because nobody can lose before the end of the song
    void UpdateBar(bool) override {}
    void Decrease(float, int) override {}
    void Decrease(float) override {}
    void Increase(int) override {}

private:
    void TurnToPlayers();
};

} // namespace rvx
