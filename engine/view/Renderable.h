/// Base class of all components that are drawn: sprites, meshes, particles, canvases. They needn't be registered,
/// because every running component is drawn.
#pragma once

#include "engine/graphics/DrawList.h"
#include "engine/object/Component.h"

namespace engine {

class Camera;

class Renderable : public Component {
public:
    void Describe(Describer&);

    int sortingOrder = 0; ///< a larger value is drawn in front, whatever the distance

    /// Returns true if the component is drawn after all cameras, in pixels of the screen. Others are drawn by each
    /// camera that shows the layer of their object, in world units.
    virtual bool IsOverlay() const { return false; }
    /// Adds the component to the list. `camera` is null for overlays.
    virtual void Draw(DrawList& list, const Camera* camera) = 0;

    /// Returns the sorting key of the component. Everything that an object draws with the same key stays together, in
    /// the order in which it was added.
    DrawKey KeyFor(const Camera* camera) const;
};

} // namespace engine
