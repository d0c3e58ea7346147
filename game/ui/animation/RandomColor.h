/// Gives each of its objects a random colour of a list. Works for texts, images and sprites.
#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"

#include <vector>

namespace rvx {

class RandomColor : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::vector<engine::Ref<engine::Object>> objects;
    std::vector<engine::Color> colors;

    void RandomColorObject();

private:
    void Colour(engine::Object& object) const; ///< not its children
};

} // namespace rvx
