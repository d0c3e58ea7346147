/// Draws one frame of the MainAnimation of the same object on a canvas, with masks and colours. The figure's origin is
/// at the pivot of the rectangle. One pixel of the file is one unit.
#pragma once

#include "engine/ui/Graphic.h"
#include "game/stage/atlas/MainAnimation.h"

namespace rvx::Animate {

class AtlasImage : public engine::Graphic {
public:
    void Describe(engine::Describer&);

    float frame = -1; ///< of the main timeline, changed by clips; nothing is drawn outside of it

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
    std::vector<Part> parts; ///< of the current frame
    std::map<std::array<float, 4>, std::shared_ptr<engine::Material>> tints;
    engine::SpriteRef placeholder;
};

} // namespace rvx::Animate
