/// A scene object: a name, a place in the tree, a transform and its components.
#pragma once

#include "engine/object/Managed.h"
#include "engine/object/Transform.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class ClassInfo;
class Component;
class Describer;

class Object final : public Managed {
public:
    void Describe(Describer&);

    std::string name;
    std::string tag;
    std::string layer = "Default"; ///< which cameras draw it
    Transform transform{*this};

    // The tree
    Ref<Object> Parent() const;
    size_t ChildCount() const { return children.size(); }
    Ref<Object> Child(size_t index) const;             ///< a false reference if it was destroyed in this frame
    Ref<Object> Find(std::string_view path) const;     ///< "a/b" is child "b" of child "a"; finds inactive ones too
    Ref<Object> FindDeep(std::string_view name) const; ///< the first one of this name below this one, depth first
    size_t SiblingIndex() const;
    void SetSiblingIndex(size_t index);
    void SetLastSibling();
    void SetParent(Ref<Object> parent, bool keepWorld = true);
    bool IsBelow(const Object& other) const; ///< also true for the object itself
    std::string Path() const;                ///< names from the root on, for messages

    // Activity
    bool IsActive() const { return activeSelf; } ///< its own flag, even if a parent is inactive
    bool IsActiveInTree() const { return activeInTree; }
    void SetActive(bool active);
    /// Returns true for objects of the scene and kept ones, false for templates.
    bool IsInScene() const { return place != Place::Template; }
    bool IsKept() const { return place == Place::Kept; }

    // Components. Searches look at the object itself first, then go depth first.
    Ref<Component> Add(ClassInfo& type);
    Ref<Component> Get(const ClassInfo& type) const;
    const std::vector<Component*>& Components() const { return components; }

    template<class T> Ref<T> Add();
    template<class T> Ref<T> Get() const;
    template<class T> Ref<T> GetOrAdd();
    template<class T> Ref<T> GetInParents() const; ///< looks at the object itself first
    template<class T> Ref<T> GetInChildren(bool inactive = false) const;
    template<class T> std::vector<Ref<T>> AllInChildren(bool inactive = false) const;

private:
    friend class Component;
    friend class Transform;
    friend class World;
    friend class Copier;
    friend class Routines;
    enum class Place : uint8_t { Scene, Kept, Template };

    Object() = default;
    void* Search(const ClassInfo& type) const;
    void* SearchBelow(const ClassInfo& type, bool inactive) const;
    void CollectBelow(const ClassInfo& type, bool inactive, std::vector<void*>& found) const;

    Object* parent = nullptr; ///< a hidden root object if Parent() is null
    std::vector<Object*> children;
    std::vector<Component*> components;
    uint32_t routines = 0;
    Place place = Place::Scene;
    bool activeSelf = true, activeInTree = false, destroyed = false, isRoot = false;
};

} // namespace engine

#include "engine/object/ObjectSearch.h"
