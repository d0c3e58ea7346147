/// Things in the world that fingers can move. One manager stands in the scene before them:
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

    std::vector<engine::Ref<DragAndDropObject>> listDragAndDropObject; ///< of several under a finger the first is taken
    engine::Ref<DragAndDropObject> draggingObject;

    void OnCreated() override { instance = this; }
    void OnFrame() override;

private:
    bool isPressing = false; ///< a press that has taken nothing takes nothing later on
};

} // namespace rvx
