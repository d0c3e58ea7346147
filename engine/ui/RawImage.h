/// Shows a texture that isn't a sprite: a video, a downloaded picture, or what a camera has drawn.
#pragma once

#include "engine/ui/Graphic.h"

namespace engine {

class Texture;

class RawImage : public Graphic {
public:
    void Describe(Describer&);

    std::shared_ptr<Texture> texture; ///< null for a plain rectangle
    void SetTexture(std::shared_ptr<Texture> value) { texture = std::move(value); }

    void Draw(Painter& painter) override;

private:
    SpriteRef shown;
};

} // namespace engine
