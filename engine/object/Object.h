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
    Ref<Object> Child(size_t index) const;             ///< also those destroyed in this frame
    Ref<Object> Find(std::string_view path) const;     ///< "a/b" below this one, active or not
    Ref<Object> FindDeep(std::string_view name) const; ///< the first of this name anywhere below, depth first
    size_t SiblingIndex() const;
    void SetSiblingIndex(size_t index);
    void SetLastSibling();
    void SetParent(Ref<Object> parent, bool keepWorld = true);
    bool IsBelow(const Object& other) const; ///< or the same
    std::string Path() const;                ///< for messages

    // Activity
    bool IsActive() const { return activeSelf; } ///< its own flag
    bool IsActiveInTree() const { return activeInTree; }
    void SetActive(bool active);
    /// Belongs to a scene or to the kept objects, not to a template.
    bool IsInScene() const { return place != Place::Template; }
    bool IsKept() const { return place == Place::Kept; }

    // Components. Searches go depth first, itself first.
    Ref<Component> Add(ClassInfo& type);
    Ref<Component> Get(const ClassInfo& type) const;
    const std::vector<Component*>& Components() const { return components; }

    template<class T> Ref<T> Add();
    template<class T> Ref<T> Get() const;
    template<class T> Ref<T> GetOrAdd();
    template<class T> Ref<T> GetInParents() const; ///< itself included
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

    Object* parent = nullptr; ///< the hidden root for objects without parent
    std::vector<Object*> children;
    std::vector<Component*> components;
    uint32_t routines = 0;
    Place place = Place::Scene;
    bool activeSelf = true, activeInTree = false, doomed = false, isRoot = false;
};

} // namespace engine

#include "engine/object/ObjectSearch.h"
