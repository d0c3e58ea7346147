/// Scene objects that are shown over and over again: notes, effects, toasts. What was released first is used again
/// first.
///
///     Ref<Object> note = pool.Spawn(true);      // active, in use
///     ...
///     note->SetActive(false);                   // releasing alone doesn't hide it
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
    /// The callback sees each object that the pool makes.
    explicit GameObjectPool(std::function<void(ObjectRef)> onCreate) : onCreate(std::move(onCreate)) {}
    ~GameObjectPool();
    GameObjectPool(const GameObjectPool&) = delete;
    GameObjectPool& operator=(const GameObjectPool&) = delete;

    /// None when nothing is free and it may not, or can't, grow: it copies the template, or else an object in use,
    /// and needs a parent for the copy.
    ObjectRef Spawn(bool grow);
    /// Takes over an object that somebody else made.
    void MarkInUse(ObjectRef object) { inUse.push_back(object); }
    void Release(ObjectRef object);
    void Release(ObjectRef object, bool active);
    /// After so many seconds of game time. Not at all for 0.
    void ReleaseAfter(ObjectRef object, float time);
    void ReleaseAll();
    void DestroyAll();

    /// The template is remembered for later growth.
    void CreateInstance(ObjectRef source, ObjectRef parent);
    /// Makes `count` more objects, one a frame, unless as many are free already.
    engine::Routine Preload(ObjectRef source, ObjectRef parent, int count);

    /// In the order in which they were handed out. May hold objects that were destroyed meanwhile.
    const std::vector<ObjectRef>& InUseList() const { return inUse; }

private:
    bool Grow();

    ObjectRef templateObject;
    bool hasTemplate = false; ///< also when it was destroyed: nothing else is copied then
    std::vector<ObjectRef> free, inUse;
    std::function<void(ObjectRef)> onCreate;
    std::shared_ptr<GameObjectPool*> self = std::make_shared<GameObjectPool*>(this); ///< gone with the pool
};

/// Base of components that return their objects to the pool themselves.
class PoolItemComponent : public engine::Component {
public:
    void Describe(engine::Describer&);

    GameObjectPool* pool = nullptr; ///< none for objects that no pool made, and when the pool is gone
};

} // namespace rvx
