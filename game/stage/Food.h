/// A dish of the food mode.
#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/object/Asset.h"

namespace rvx {

class Food : public engine::Asset {
public:
    void Describe(engine::Describer&);

    engine::SpriteRef foodImage;
    int health = 0; ///< gained by eating it
    float weight = 0;
    engine::Color color; ///< matched with the health bar colour of the opponent
};

} // namespace rvx
