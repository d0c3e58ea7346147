/// The list of the game's dishes.
#pragma once

#include "game/stage/Food.h"

#include <vector>

namespace rvx {

class FoodList : public engine::Asset {
public:
    void Describe(engine::Describer&);

    std::vector<std::shared_ptr<Food>> list;
};

} // namespace rvx
