/// Base of all components that can be seen: sprites, meshes, particles, canvases. Nothing is registered: a running
/// component is drawn.
#pragma once

#include "engine/graphics/DrawList.h"
#include "engine/object/Component.h"

namespace engine {

class Camera;

class Renderable : public Component {
public:
    void Describe(Describer&);

    int sortingOrder = 0; ///< larger lies in front, whatever the distance

    /// Overlays are drawn after all cameras, in pixels of the screen. Others are drawn by each camera that shows the
    /// layer of their object, in world units.
    virtual bool IsOverlay() const { return false; }
    /// `camera` is null for overlays.
    virtual void Draw(DrawList& list, const Camera* camera) = 0;

    /// All that an object draws under one key stays together, in the order of adding.
    DrawKey KeyFor(const Camera* camera) const;
};

} // namespace engine
