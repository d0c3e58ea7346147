/// Shows triangles, of plain colour or cut from a sprite, at the place of its object.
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

    /// The smallest upright rectangle around all corners; a point without any.
    Rect WorldBounds() const;

    void Draw(DrawList& list, const Camera* camera) override;
};

} // namespace engine
