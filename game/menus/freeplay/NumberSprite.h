/// Shows a whole number with pictures of digits. Images that it doesn't need are hidden.
#pragma once

#include "engine/ui/Image.h"

#include <vector>

namespace rvx {

class NumberSprite : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::vector<engine::SpriteRef> numberSprites;         ///< 0 to 9
    std::vector<engine::Ref<engine::Image>> numberImages; ///< the first shows the highest digit

    /// Shows the number. Shows the largest number that fits if it is larger, and nothing if it is 0 or less.
    void SetNumber(int value);
};

} // namespace rvx
