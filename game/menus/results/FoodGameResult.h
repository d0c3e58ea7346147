/// The end of a dinner in the kitchen: the dishes and the score, each beside its best.
#pragma once

#include "game/menus/results/GameResultSceneController.h"
#include "game/menus/results/RVXGameResult.h"

namespace rvx {

/// Nobody counts these plays: they are no whole songs.
class FoodGameResultController : public GameResultSceneController {
public:
    void Describe(engine::Describer&);

    void PresentResult() override { ShowResultScreen(); }
};

class RVXGameResultFood : public RVXGameResult {
public:
    void Describe(engine::Describer&);

protected:
    engine::Routine PlayResult() override;
    void SetupButtons() override;

private:
    void AddLine(std::string_view line);
};

} // namespace rvx
