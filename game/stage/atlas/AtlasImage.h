/// Shows one frame of the atlas figure on the same object, on a canvas: masks, colours and all. Its origin stands where
/// the rectangle's pivot is; one pixel of the file is one unit.
#pragma once

#include "engine/ui/Graphic.h"
#include "game/stage/atlas/MainAnimation.h"

namespace rvx::Animate {

class AtlasImage : public engine::Graphic {
public:
    void Describe(engine::Describer&);

    float frame = -1; ///< of the main timeline; outside there is nothing to see. Clips move it

    void Draw(engine::Painter& painter) override;

private:
    using Node = AtlasAnimationData;
    struct Part {
        int order;
        const Node* node;
        const std::string* sprite;
    };

    engine::Affine PlaceOf(const Node& node, int shown) const;
    engine::Affine PictureToFigure(const Node& node, const MainAnimation::AtlasSpriteEntry& entry, int shown) const;
    bool Mask(const Node& node, int shown, const engine::Affine& toList, engine::Rect& clip) const;
    const engine::Material* Tint(const ColorTransformPair& color);

    engine::Ref<MainAnimation> figure;
    std::vector<Part> parts; ///< of the present frame
    std::map<std::array<float, 4>, std::shared_ptr<engine::Material>> tints;
    engine::SpriteRef placeholder;
};

} // namespace rvx::Animate
