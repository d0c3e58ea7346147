/*
 * Turns touches into pointer events for the components of objects with boxes. In the interface
 * phase, a touch that begins looks for the foremost object under it and stores that object for its
 * finger; when the touch ends, the stored object is told. So the up event goes to the object that
 * got the down event, wherever the finger is by then.
 */
#include "engine/physics/ColliderPress.h"

#include "engine/object/World.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/view/Camera.h"

namespace engine {

namespace {

template<class Handler>
void Tell(const Ref<Object>& object, void (Handler::*method)(const PointerEvent&), const PointerEvent& event)
{
    // A handler may change the list of components or destroy the object, so both are looked at
    // again before each step.
    for (size_t i = 0; object && i < object->Components().size(); ++i) {
        Component* component = object->Components()[i];
        if (auto* handler = dynamic_cast<Handler*>(component); handler && component->IsAlive())
            Guard(*component, "pointer event", [&] { (handler->*method)(event); });
    }
}

/// Returns the foremost object under the point, beginning with the foremost camera.
Ref<Object> TouchedObject(Vec2 point)
{
    std::vector<Ref<Camera>> cameras = FindAll<Camera>();
    // Cameras of equal depth keep the order in which FindAll returns them.
    std::stable_sort(cameras.begin(), cameras.end(),
                     [](const Ref<Camera>& a, const Ref<Camera>& b) { return a->depth > b->depth; });
    for (const Ref<Camera>& camera : cameras)
        for (const ColliderHit& hit : CollidersAt(point, *camera))
            if (camera->Shows(hit.collider->GetObject().layer))
                return &hit.collider->GetObject();
    return {};
}

} // namespace

ColliderPress& ColliderPress::Get()
{
    static ColliderPress press;
    return press;
}

ColliderPress::ColliderPress()
{
    // Runs before the interface reacts to the tap, because a dialog that the tap closes still covers what is behind it.
    World::Get().On(Phase::Interface, [this] { HandleInput(); }, -1);
}

void ColliderPress::HandleInput()
{
    for (const Touch& touch : Input::Get().Touches()) {
        Ref<Object>& mine = pressed[size_t(touch.finger)];
        PointerEvent event{touch.finger, touch.position, touch.position};
        if (touch.phase == TouchPhase::Began) {
            // A finger on the interface stores an empty reference, so neither its down nor its up
            // event reaches an object here.
            event.target = mine = PointerOverUi(touch.finger) ? Ref<Object>() : TouchedObject(touch.position);
            Tell(mine, &IPointerDown::OnPointerDown, event);
        } else if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled) {
            event.target = mine;
            // Empties the finger's slot before the handlers run.
            Tell(std::exchange(mine, {}), &IPointerUp::OnPointerUp, event);
        }
    }
}

} // namespace engine
