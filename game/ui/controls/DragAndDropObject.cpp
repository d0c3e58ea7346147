/*
 * Lets a finger pick up one object and carry it until no finger is down. Objects enter the
 * manager's list when enabled and leave it when disabled; the manager reads the finger in each
 * frame and moves the object it holds.
 */
#include "game/ui/controls/DragAndDropObject.h"

#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/view/Camera.h"

#include <algorithm>
#include <optional>

namespace rvx {

using namespace engine;

DESCRIBE(DragAndDropObject) {}
DESCRIBE(DragAndDropObjectManager) { RUNTIME(listDragAndDropObject, draggingObject) }

void DragAndDropObject::OnEnabled()
{
    // An object enabled before the manager exists isn't listed and can't be picked up.
    if (DragAndDropObjectManager::instance)
        DragAndDropObjectManager::instance->listDragAndDropObject.push_back(this);
}

void DragAndDropObject::OnDisabled()
{
    if (DragAndDropObjectManager::instance)
        std::erase(DragAndDropObjectManager::instance->listDragAndDropObject, Ref<DragAndDropObject>(this));
}

bool DragAndDropObject::IsUnder(Vec2 place) const
{
    const Ref<BoxCollider2D> box = Get<BoxCollider2D>();
    return box && box->Contains(place);
}

/// Returns the position of the first finger in the world, or nothing if no finger is down.
static std::optional<Vec2> PressedPlace()
{
    const Ref<Camera> camera = Camera::Main();
    // If the first finger lifts while another stays down, that one takes over the drag.
    for (const Touch& touch : Input::Get().Touches())
        if (camera && touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Cancelled)
            return camera->ScreenToWorld({touch.position.x, touch.position.y, 0}).XY();
    return {};
}

void DragAndDropObjectManager::OnFrame()
{
    const std::optional<Vec2> place = PressedPlace();
    if (!place) {
        isPressing = false;
        draggingObject = nullptr;
    } else if (draggingObject) {
        // The object's position jumps to the finger wherever it was grabbed, and its z becomes 0.
        draggingObject->GetTransform().SetPosition({place->x, place->y, 0});
    } else if (!std::exchange(isPressing, true)) {
        // The exchange is true only in the first frame of a press, so sliding onto an object later
        // doesn't take it.
        const auto taken = std::ranges::find_if(
            listDragAndDropObject, [&](const Ref<DragAndDropObject>& object) { return object->IsUnder(*place); });
        if (taken != listDragAndDropObject.end())
            draggingObject = *taken;
    }
}

} // namespace rvx
