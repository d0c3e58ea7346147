/*
 * Hands triangles that other code fills in, such as SkeletonComponent, to the draw list, and
 * measures them in the world.
 */
#include "engine/view/SpriteMesh.h"

#include "engine/object/Describe.h"

namespace engine {

DESCRIBE(SpriteMesh)
{
    OPEN_CLASS()
    BASES(Renderable)
    FIELDS(sprite, color, visible, material)
}

Rect SpriteMesh::WorldBounds() const
{
    const Affine& toWorld = GetTransform().ToWorld();
    // Starts at a real corner, because a start at zero would stretch the rectangle to the origin
    // of the world.
    Vec2 low = vertices.empty() ? Vec2{toWorld.tx, toWorld.ty} : toWorld.Apply(vertices[0].place), high = low;
    for (const MeshVertex& vertex : vertices) {
        const Vec2 at = toWorld.Apply(vertex.place);
        low = {std::min(low.x, at.x), std::min(low.y, at.y)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void SpriteMesh::Draw(DrawList& list, const Camera* camera)
{
    if (visible && color.a > 0 && !indices.empty())
        list.AddMesh({KeyFor(camera), color, material.get()}, sprite.get(), GetTransform().ToWorld(), vertices,
                     indices);
}

} // namespace engine
