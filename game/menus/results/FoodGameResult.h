/// The result screen of the kitchen. Shows the number of dishes and the score, each with its best value.
#pragma once

#include "game/menus/results/GameResultSceneController.h"
#include "game/menus/results/RVXGameResult.h"

namespace rvx {

class FoodGameResultController : public GameResultSceneController {
public:
    void Describe(engine::Describer&);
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
