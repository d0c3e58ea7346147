/// Base class of everything that is attached to a scene object. An overridden hook replaces the base class's hook: call
/// that one yourself if it should run too.
#pragma once

#include "engine/object/Managed.h"
#include "engine/object/Object.h"

#include <string_view>

namespace engine {

class Component : public Managed {
public:
    void Describe(Describer&);

    Object& GetObject() const { return *object; }
    Transform& GetTransform() const { return object->transform; }
    const std::string& Name() const { return object->name; }
    template<class T> Ref<T> Get() const { return object->Get<T>(); }

    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool value);
    /// Returns the component's position in a depth-first walk over the tree. Changes when objects are added, moved or
    /// removed.
    uint32_t TreeOrder() const;
    /// Returns true if the component is enabled, and its object and all objects above are active.
    bool IsRunning() const { return enabled && object->IsActiveInTree(); }

    // Hooks, in the order in which they are called. Overrides must be public, because Describe.h takes their addresses.
    virtual void OnCreated() {} ///< once, inside the call that first activates the object
    virtual void OnEnabled() {} ///< each time it becomes active, inside the activating call
    virtual void OnStarted() {} ///< once, before its first frame; never inside the activating call
    virtual void OnFixedFrame() {}
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}  ///< after routines, tweens and animators
    virtual void OnPaused(bool) {} ///< the program loses focus (true) or gets it back; not the pause of a song
    virtual void OnSceneLoaded(std::string_view) {}
    virtual void OnSceneUnloaded(std::string_view) {}
    virtual void OnDisabled() {}  ///< also at destruction, before OnDestroyed
    virtual void OnDestroyed() {} ///< only if OnCreated has run

private:
    friend class Object;
    friend class World;
    friend class Copier;

    enum State : uint8_t { Created = 1, Enabled = 2, Started = 4, Destroyed = 8, Listed = 16, Indexed = 32 };

    Object* object = nullptr;
    ClassInfo* type = nullptr;
    void* self = nullptr; ///< the most derived object
    uint32_t order = 0;   ///< see TreeOrder; only valid while World::treeNumbered
    bool enabled = true;
    uint8_t state = 0;
};

/// Returns the target itself if it is an object, or the object of a component. Returns null for null.
const Object* ObjectOf(const Managed* target);

} // namespace engine
