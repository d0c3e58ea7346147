/// Objects in the world that players can drag. A manager must come before them in the scene:
///
///     Toys
///         +DragAndDropObjectManager
///         Star
///             +SpriteRenderer  sprite=ui/star/full
///             +BoxCollider2D  size=[1 1]
///             +DragAndDropObject
#pragma once

#include "engine/object/Component.h"

#include <vector>

namespace engine {
class BoxCollider2D;
}

namespace rvx {

class DragAndDropObject : public engine::Component {
public:
    void Describe(engine::Describer&);

    bool IsUnder(engine::Vec2 place) const;

    void OnEnabled() override;
    void OnDisabled() override;
};

class DragAndDropObjectManager : public engine::Component {
public:
    void Describe(engine::Describer&);

    static inline engine::Ref<DragAndDropObjectManager> instance;

    /// If several lie under a finger, the first one is taken.
    std::vector<engine::Ref<DragAndDropObject>> listDragAndDropObject;
    engine::Ref<DragAndDropObject> draggingObject;

    void OnCreated() override { instance = this; }
    void OnFrame() override;

private:
    bool isPressing = false; ///< a press that began beside all objects takes none later
};

} // namespace rvx
