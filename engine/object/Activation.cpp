/// Activates and deactivates parts of the tree. Activation sets the flags of all objects first, then calls OnCreated of
/// all components, then OnEnabled of all.
#include "engine/object/Routines.h"
#include "engine/object/World.h"

#include <algorithm>

namespace engine {

// The caller checks top itself; here an inactive or destroyed child is left out with all that is
// below it. Parents are added before their children, which gives the order of the hooks.
void World::CollectActive(Object& object)
{
    object.activeInTree = true;
    pass.insert(pass.end(), object.components.begin(), object.components.end());
    for (Object* child : object.children)
        if (child->activeSelf && !child->destroyed)
            CollectActive(*child);
}

void World::Activate(Object& top)
{
    // The list is shared by nested calls and used like a stack: each call works from its own begin
    // and cuts the list back to it at the end.
    size_t begin = pass.size();
    CollectActive(top);
    ActivateAll(begin);
}

void World::ActivateAll(size_t begin)
{
    // The end is fixed before the first hook runs. What a hook activates is added behind it,
    // handled by that nested call and removed again.
    size_t end = pass.size();
    for (size_t i = begin; i < end; ++i) {
        Component& component = *pass[i]; // not an iterator: hooks may activate more, and the list grows
        // An earlier hook may have created this component, destroyed it or deactivated its object,
        // so all three are checked just before the call.
        if ((component.state & Component::Created) || !(component.state & Component::Indexed) ||
            !component.object->activeInTree)
            continue;
        RunCreated(component);
    }
    // A second loop, so that OnEnabled can rely on OnCreated having run for the other components
    // of this pass.
    for (size_t i = begin; i < end; ++i)
        if (pass[i]->enabled && pass[i]->object->activeInTree)
            EnableComponent(*pass[i]);
    pass.resize(begin);
}

void World::RunCreated(Component& component)
{
    // Set before the hook runs, so that a nested activation from inside OnCreated doesn't call it
    // a second time.
    component.state |= Component::Created;
    Guard(component, "OnCreated", [&] { component.OnCreated(); });
}

void World::EnableComponent(Component& component)
{
    if (!(component.state & Component::Indexed))
        return; // a hook that ran before has destroyed it with DestroyNow
    if (!(component.state & Component::Created)) {
        RunCreated(component);
        // OnCreated may have disabled the component, deactivated its object or destroyed it.
        // OnEnabled must not follow then.
        if (!component.enabled || !component.object->activeInTree || !(component.state & Component::Indexed))
            return;
    }
    if (component.state & Component::Enabled)
        return;
    // Set before the hook, so that a component that disables itself in OnEnabled still gets its
    // OnDisabled.
    component.state |= Component::Enabled;
    if (component.state & Component::Started)
        List(component); // not yet in the list if it disabled itself in OnStarted
    else
        toStart.push_back(&component);
    Guard(component, "OnEnabled", [&] { component.OnEnabled(); });
}

void World::DisableComponent(Component& component)
{
    // A component that never got OnEnabled, or has already got OnDisabled, gets no call here.
    if (!(component.state & Component::Enabled))
        return;
    component.state &= ~Component::Enabled;
    Guard(component, "OnDisabled", [&] { component.OnDisabled(); });
}

void World::CollectInactive(Object& object)
{
    // Below an inactive object nothing is active, so the walk can stop here.
    if (!object.activeInTree)
        return;
    object.activeInTree = false;
    if (object.routines > 0)
        Routines::Get().StopAll(object);
    pass.insert(pass.end(), object.components.begin(), object.components.end());
    for (Object* child : object.children)
        CollectInactive(*child);
}

void World::Deactivate(Object& top)
{
    size_t begin = pass.size();
    CollectInactive(top);
    // A hook may activate an object of this pass again. Its components are then left enabled.
    for (size_t i = begin, end = pass.size(); i < end; ++i)
        if (!pass[i]->object->activeInTree)
            DisableComponent(*pass[i]);
    pass.resize(begin);
}

/// Adds the components of a tree to the lists that searches use, or removes them if the tree belongs to a template.
void World::Index(Object& top)
{
    for (Component* component : top.components) {
        if (top.place == Object::Place::Template)
            Unindex(*component);
        // Without the check for Indexed, a move between two places that aren't templates would
        // list a component twice.
        if (top.place == Object::Place::Template || (component->state & Component::Indexed))
            continue;
        component->state |= Component::Indexed;
        for (const ClassInfo::Ancestor& ancestor : component->type->ancestors)
            ancestor.type->instances.push_back(component);
    }
    for (Object* child : top.children)
        Index(*child);
}

void World::Unindex(Component& component)
{
    if (!(component.state & Component::Indexed))
        return;
    component.state &= ~Component::Indexed;
    for (const ClassInfo::Ancestor& ancestor : component.type->ancestors) {
        auto& list = ancestor.type->instances;
        // The Indexed flag guarantees that the component is in the list. The last entry takes its
        // position, so the order changes: removing b from a, b, c, d leaves a, d, c.
        auto found = std::find(list.rbegin(), list.rend(), &component);
        *found = list.back();
        list.pop_back();
    }
}

/// Returns the root that an object without parent is attached to.
Object& World::RootFor(const Object& object) { return object.place == Object::Place::Template ? *templates : *scene; }

void World::SetPlace(Object& object, Object::Place place)
{
    object.place = place;
    for (Object* child : object.children)
        SetPlace(*child, place);
}

// Doesn't remove the object from an earlier parent, so callers use Detach first. An index beyond
// the end appends. The active flags stay as they are; activation is up to the caller.
void World::Attach(Object& object, Object& parent, size_t index)
{
    object.parent = &parent;
    parent.children.insert(parent.children.begin() + std::min(index, parent.children.size()), &object);
    // Looks at the top object only, which relies on a tree having the same place throughout. The
    // place is set first because Index reads it.
    if (object.place != parent.place) {
        SetPlace(object, parent.place);
        Index(object);
    }
    object.transform.TellParent(Transform::Change::Tree);
    object.transform.dirty = false; // else Touch returns early, and children keep matrices of the old parent
    object.transform.Touch();
    treeNumbered = false;
}

void World::Detach(Object& object)
{
    if (object.parent) {
        std::erase(object.parent->children, &object);
        object.transform.TellParent(Transform::Change::Tree);
    }
    object.parent = nullptr;
}

Ref<Object> World::CreateDetached(std::string name, Ref<Object> parent)
{
    Object* object = new Object();
    object->name = std::move(name);
    // Already a template before it is attached, so under a template parent Attach has nothing to
    // convert.
    object->place = Object::Place::Template;
    Attach(*object, parent ? *parent : *templates);
    return object;
}

void World::Enter(const std::vector<Ref<Object>>& roots, Ref<Object> parent)
{
    Object& target = parent ? *parent : *scene;
    size_t begin = pass.size();
    // The roots are all attached before the first hook runs, and then activated in one pass. So
    // OnCreated has run in every active root before OnEnabled runs in one of them.
    for (const Ref<Object>& root : roots) {
        Detach(*root);
        Attach(*root, target);
    }
    if (target.place == Object::Place::Template)
        return;
    for (const Ref<Object>& root : roots)
        if (root->activeSelf && target.activeInTree)
            CollectActive(*root);
    ActivateAll(begin);
}

Object& World::Create(std::string name, Object& parent)
{
    Object* object = new Object();
    object->name = std::move(name);
    object->place = parent.place;
    Attach(*object, parent);
    // The flag can be copied without a pass, because a new object has no components yet whose
    // hooks would have to run.
    object->activeInTree = parent.activeInTree;
    return *object;
}

Ref<Object> CreateObject(std::string name, Ref<Object> parent)
{
    World& world = World::Get();
    return &world.Create(std::move(name), parent ? *parent : *world.scene);
}

void World::Keep(Object& object)
{
    // Moves the whole tree below the scene's root, not just the object: keeping a child also keeps
    // its parents and siblings.
    Object* root = &object;
    while (root->parent && !root->parent->isRoot)
        root = root->parent;
    if (root->place != Object::Place::Scene)
        return;
    // Neither call changes the active flags, so an active tree moves without OnDisabled and
    // OnEnabled.
    Detach(*root);
    Attach(*root, *kept);
    if (root->activeSelf && !root->activeInTree)
        Activate(*root); // inactive if it was created while its scene was being destroyed
}

void KeepAcrossScenes(Ref<Object> object) { World::Get().Keep(*object); }

} // namespace engine
