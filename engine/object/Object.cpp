/*
 * Keeps the tree of scene objects and the component list of each. World does the linking, while
 * the code here decides when an object is switched on or off: it is active in the tree if its own
 * flag is set, its parent is active in the tree and it is no template. Destroyed objects and
 * components can still be listed for a while, so the searches test for them. Changes of sibling
 * order, own flag or components are also reported through the transform as a Tree change.
 */
#include "engine/object/Object.h"

#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"

#include <algorithm>

namespace engine {

DESCRIBE(Object)
{
    RUNTIME(name, tag, layer)
    OPEN(SetActive)
}

Ref<Object> Object::Parent() const { return parent && !parent->isRoot ? parent : nullptr; }

Ref<Object> Object::Child(size_t index) const { return index < children.size() ? children[index] : nullptr; }

Ref<Object> Object::Find(std::string_view path) const
{
    const Object* here = this;
    while (!path.empty()) {
        // Without a slash, the step is all that is left. "a/b" takes the step "a", then "b"; an
        // empty path gives the object itself.
        size_t slash = std::min(path.find('/'), path.size());
        std::string_view step = path.substr(0, slash);
        auto next = std::find_if(here->children.begin(), here->children.end(),
                                 [&](const Object* child) { return !child->destroyed && child->name == step; });
        if (next == here->children.end())
            return {};
        here = *next;
        path.remove_prefix(std::min(slash + 1, path.size()));
    }
    return const_cast<Object*>(here);
}

Ref<Object> Object::FindDeep(std::string_view wanted) const
{
    for (Object* child : children) {
        // A destroyed child hides its whole branch. The branch of a child is searched before its
        // next sibling.
        if (child->destroyed)
            continue;
        if (child->name == wanted)
            return child;
        if (Ref<Object> found = child->FindDeep(wanted))
            return found;
    }
    return {};
}

size_t Object::SiblingIndex() const
{
    return parent ? size_t(std::find(parent->children.begin(), parent->children.end(), this) - parent->children.begin())
                  : 0;
}

void Object::SetSiblingIndex(size_t index)
{
    if (!parent)
        return;
    auto& row = parent->children;
    size_t from = SiblingIndex(), to = std::min(index, row.size() - 1);
    // With children A B C D, moving A to 2 rotates the first three and gives B C A D. Moving D to
    // 1 rotates the last three and gives A D B C.
    if (from < to)
        std::rotate(row.begin() + from, row.begin() + from + 1, row.begin() + to + 1);
    else
        std::rotate(row.begin() + to, row.begin() + from, row.begin() + from + 1);
    World::Get().treeNumbered = false;
    transform.TellParent(Transform::Change::Tree);
}

void Object::SetLastSibling()
{
    if (parent)
        SetSiblingIndex(parent->children.size() - 1);
}

bool Object::IsBelow(const Object& other) const
{
    for (const Object* object = this; object; object = object->parent)
        if (object == &other)
            return true;
    return false;
}

std::string Object::Path() const { return parent && !parent->isRoot ? parent->Path() + "/" + name : name; }

void Object::SetParent(Ref<Object> target, bool keepWorld)
{
    World& world = World::Get();
    // An empty or destroyed target means the hidden root for this object.
    Object* next = target ? target.Get() : &world.RootFor(*this);
    if (next == parent || destroyed)
        return;
    // Also catches the object itself. A loop in the tree would keep walks along the parents, such
    // as Path, from ending.
    if (next->IsBelow(*this)) {
        LogError("{} can't go below itself", Path());
        return;
    }
    // Has to be read before the move, because the world place depends on the parent.
    Affine place = transform.ToWorld();
    float depth = transform.Depth();

    world.Detach(*this);
    world.Attach(*this, *next);
    if (keepWorld) {
        Affine local = next->isRoot ? place : next->transform.ToWorld().Inverse() * place;
        // The x scale is the length of the first matrix column, and y follows from the
        // determinant, which carries the sign. With a = -2, b = 0, a determinant of -6 and an x
        // scale that was negative, x becomes -2, the angle 0 and y 3, instead of a turn by 180
        // degrees.
        float x = std::sqrt(local.a * local.a + local.b * local.b);
        // Keeps the sign of the x scale. The matrix alone doesn't tell whether an object is mirrored along x or y.
        if (transform.scale.x < 0)
            x = -x;
        float angle = x < 0 ? std::atan2(-local.b, -local.a) : std::atan2(local.b, local.a);
        transform.scale = {x, x != 0 ? local.Determinant() / x : 0, transform.scale.z};
        transform.rotation = {0, 0, angle / DegreesToRadians};
        transform.SetLocalPosition({local.tx, local.ty, depth - (next->isRoot ? 0 : next->transform.Depth())});
    }
    const bool active = activeSelf && next->activeInTree && IsInScene();
    if (active && !activeInTree)
        world.Activate(*this);
    else if (!active && activeInTree)
        world.Deactivate(*this);
}

void Object::SetActive(bool active)
{
    if (active == activeSelf)
        return;
    activeSelf = active;
    transform.TellParent(Transform::Change::Tree);
    // In a template or below an inactive parent only the flag changes; SetParent reads it when the
    // object moves.
    if (!IsInScene() || destroyed || !parent || !parent->activeInTree)
        return;
    if (active)
        World::Get().Activate(*this);
    else
        World::Get().Deactivate(*this);
}

Ref<Component> Object::Add(ClassInfo& type)
{
    if (!type.makeComponent) {
        LogError("{}: a {} can't be attached to an object", Path(), type.name);
        return {};
    }
    Component* component = type.makeComponent();
    component->object = this;
    component->type = &type;
    // Search passes this address to Cast, which needs the start of the whole component and not its
    // Component part.
    component->self = dynamic_cast<void*>(component);
    components.push_back(component);
    if (type.hasRect)
        transform.MakeRect();
    transform.ContentChanged(Transform::Change::Tree);
    if (IsInScene() && !destroyed) {
        World& world = World::Get();
        world.treeNumbered = false;
        world.Index(*this);
        if (activeInTree) {
            // The list may already hold entries of a pass that is under way, so only those from
            // here on are activated.
            size_t begin = world.pass.size();
            world.pass.push_back(component);
            world.ActivateAll(begin);
        }
    }
    return component;
}

Ref<Component> Object::Get(const ClassInfo& type) const
{
    for (Component* component : components)
        if (!(component->state & Component::Destroyed) && component->type->IsA(type))
            return component;
    return {};
}

void* Object::Search(const ClassInfo& type) const
{
    for (Component* component : components)
        if (!(component->state & Component::Destroyed))
            if (void* part = component->type->Cast(component->self, type))
                return part;
    return nullptr;
}

void* Object::SearchBelow(const ClassInfo& type, bool inactive) const
{
    // Tests the object's own flag, not the tree's: a search that starts below an inactive parent
    // still works, but an inactive object hides its whole branch.
    if (destroyed || (!inactive && !activeSelf))
        return nullptr;
    if (void* found = Search(type))
        return found;
    for (const Object* child : children)
        if (void* found = child->SearchBelow(type, inactive))
            return found;
    return nullptr;
}

void Object::CollectBelow(const ClassInfo& type, bool inactive, std::vector<void*>& found) const
{
    if (destroyed || (!inactive && !activeSelf))
        return;
    for (Component* component : components)
        if (!(component->state & Component::Destroyed))
            if (void* part = component->type->Cast(component->self, type))
                found.push_back(part);
    for (const Object* child : children)
        child->CollectBelow(type, inactive, found);
}

} // namespace engine
