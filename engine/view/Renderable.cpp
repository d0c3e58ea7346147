/*
 * Builds the sorting key from the order, the depth relative to the camera (0 for overlays) and the
 * place in the tree.
 */
#include "engine/view/Renderable.h"

#include "engine/object/Describe.h"
#include "engine/view/Camera.h"

namespace engine {

DESCRIBE(Renderable) { FIELDS(sortingOrder) }

DrawKey Renderable::KeyFor(const Camera* camera) const
{
    return {sortingOrder, camera ? GetTransform().Depth() - camera->GetTransform().Depth() : 0, TreeOrder()};
}

} // namespace engine
