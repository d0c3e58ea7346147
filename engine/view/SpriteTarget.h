/// Implemented by components that show the pictures of animations and films: sprite renderers, and images of the
/// interface.
#pragma once

#include "engine/graphics/Sprite.h"

namespace engine {

class SpriteTarget {
public:
    virtual ~SpriteTarget() = default;
    virtual SpriteRef GetSprite() const = 0;
    virtual void SetSprite(SpriteRef sprite) = 0;
};

} // namespace engine
