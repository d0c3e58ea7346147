/// Reuses scene objects that are shown again and again, such as notes, effects and toasts. The object that was released
/// first is reused first.
///
///     Ref<Object> note = pool.Spawn(true);      // active, in use
///     ...
///     note->SetActive(false);                   // Release doesn't hide it
///     pool.Release(note);
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Routine.h"

#include <functional>
#include <memory>
#include <vector>

namespace rvx {

class GameObjectPool {
public:
    using ObjectRef = engine::Ref<engine::Object>;

    GameObjectPool() = default;
    /// `onCreate` is called with each object that the pool creates.
    explicit GameObjectPool(std::function<void(ObjectRef)> onCreate) : onCreate(std::move(onCreate)) {}
    ~GameObjectPool();
    GameObjectPool(const GameObjectPool&) = delete;
    GameObjectPool& operator=(const GameObjectPool&) = delete;

    /// Returns a free object and activates it. If none is free and `grow` is true, copies the template, or an object in
    /// use if there was never a template. Returns null if that isn't possible, for example because no parent for the
    /// copy is known.
    ObjectRef Spawn(bool grow);
    /// Adds an object that other code has created. It counts as in use.
    void MarkInUse(ObjectRef object) { inUse.push_back(object); }
    void Release(ObjectRef object);
    void Release(ObjectRef object, bool active);
    /// Releases the object after `time` seconds of game time. Does nothing if the time is 0.
    void ReleaseAfter(ObjectRef object, float time);
    void ReleaseAll();
    void DestroyAll();

    /// Adds a free copy of `source`, which becomes the template for further copies.
    void CreateInstance(ObjectRef source, ObjectRef parent);
    /// Creates `count` more objects, one per frame. Does nothing if `count` objects are free already.
    engine::Routine Preload(ObjectRef source, ObjectRef parent, int count);

    /// The objects in use, in the order in which they were handed out. May contain destroyed objects.
    const std::vector<ObjectRef>& InUseList() const { return inUse; }

private:
    bool Grow();

    ObjectRef templateObject;
    bool hasTemplate = false; ///< stays true if the template is destroyed; nothing is copied then
    std::vector<ObjectRef> free, inUse;
    std::function<void(ObjectRef)> onCreate;
    std::shared_ptr<GameObjectPool*> self = std::make_shared<GameObjectPool*>(this); ///< expires with the pool
};

/// Base class of components that return their objects to the pool.
class PoolItemComponent : public engine::Component {
public:
    void Describe(engine::Describer&);

    GameObjectPool* pool = nullptr; ///< null if no pool has created the object, or if the pool was destroyed
};

} // namespace rvx
