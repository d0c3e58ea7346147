/// Draws triangles at the position of its object. They have a plain colour or are cut from a sprite.
#pragma once

#include "engine/graphics/Material.h"
#include "engine/view/Renderable.h"

namespace engine {

class SpriteMesh : public Renderable {
public:
    void Describe(Describer&);

    SpriteRef sprite;
    Color color;
    bool visible = true;
    std::shared_ptr<Material> material;

    std::vector<MeshVertex> vertices; ///< in local units
    std::vector<uint16_t> indices;    ///< three for each triangle

    /// Returns the smallest rectangle around all corners, without rotation. If there are none, it is a point.
    Rect WorldBounds() const;

    void Draw(DrawList& list, const Camera* camera) override;
};

} // namespace engine
