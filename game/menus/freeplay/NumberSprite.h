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

    /// The largest number that fits stands for larger ones; 0 and below show nothing.
    void SetNumber(int value);
};

} // namespace rvx
