/// Destroys objects and components. Their memory stays readable for some seconds, because code that is still running
/// may use them.
#include "engine/object/Routines.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"

#include <algorithm>

namespace engine {

constexpr double SecondsReadable = 10;

void World::MarkDestroyed(Component& component)
{
    component.state |= Component::Destroyed;
    component.MarkDestroyed();
}

void World::MarkDestroyed(Object& object)
{
    object.destroyed = true;
    object.MarkDestroyed();
    for (Component* component : object.components)
        MarkDestroyed(*component);
    for (Object* child : object.children)
        MarkDestroyed(*child);
}

void World::DestroyAtFrameEnd(Managed& target)
{
    if (auto* object = dynamic_cast<Object*>(&target)) {
        MarkDestroyed(*object);
        object->transform.TellParent(Transform::Change::Tree);
        objectsToTearDown.push_back(object);
    } else if (auto* component = dynamic_cast<Component*>(&target)) {
        MarkDestroyed(*component);
        componentsToTearDown.push_back(component);
        component->GetTransform().ContentChanged(Transform::Change::Tree);
    }
}

void World::DestroyNow(Managed& target)
{
    if (auto* object = dynamic_cast<Object*>(&target)) {
        MarkDestroyed(*object);
        TearDown({object});
    } else if (auto* component = dynamic_cast<Component*>(&target)) {
        MarkDestroyed(*component);
        TearDown(*component);
    }
}

void Destroy(Ref<Managed> target, float seconds)
{
    if (target && seconds > 0)
        World::Get().delayedDestructions.push_back({target, Time::Now() + seconds});
    else if (target)
        World::Get().DestroyAtFrameEnd(*target);
}

void DestroyNow(Ref<Managed> target)
{
    if (target)
        World::Get().DestroyNow(*target);
}

/// Calls OnDestroyed, but only once and only if OnCreated has run. Calls OnDisabled first if that is still to come: a
/// hook may destroy a component before its turn to be disabled.
void World::RunDestroyed(Component& component)
{
    DisableComponent(component);
    if (!(component.state & Component::Created))
        return;
    component.state &= ~Component::Created;
    Guard(component, "OnDestroyed", [&] { component.OnDestroyed(); });
}

/// Returns false if the object isn't in one of these trees any more, because a hook has destroyed an object above it.
static bool IsBelowAny(const Object& object, std::initializer_list<const Object*> roots)
{
    return std::ranges::any_of(roots, [&](const Object* root) { return object.IsBelow(*root); });
}

void World::TearDown(Component& component)
{
    RunDestroyed(component);
    if (!IsBelowAny(*component.object, {scene, kept, templates}))
        return;
    Unindex(component);
    std::erase(component.object->components, &component);
    stillReadable.push_back({&component, Time::UnscaledNow()});
    Unlist();
}

/// Replaces destroyed components in the lists of hooks by null. Erasing them would move the others while RunHooks walks
/// over a list.
void World::Unlist()
{
    auto isDestroyed = [](const Component* component) {
        return component && (component->state & Component::Destroyed);
    };
    for (auto& list : hooks)
        std::replace_if(list.begin(), list.end(), isDestroyed, nullptr);
    std::replace_if(toStart.begin(), toStart.end(), isDestroyed, nullptr);
    hooksHaveGaps = true;
}

void World::KeepReadable(Object& object)
{
    for (Object* child : object.children)
        KeepReadable(*child);
    for (Component* component : object.components) {
        Unindex(*component);
        stillReadable.push_back({component, Time::UnscaledNow()});
    }
    stillReadable.push_back({&object, Time::UnscaledNow()});
}

/// Runs the hooks of all components while the trees are still complete, then removes the objects together.
void World::TearDown(std::vector<Object*> roots)
{
    for (Object* root : roots)
        Deactivate(*root);

    std::vector<Component*> components; // a copy, because hooks may destroy some of them
    std::function<void(Object&)> collect = [&](Object& object) {
        components.insert(components.end(), object.components.begin(), object.components.end());
        for (Object* child : object.children)
            collect(*child);
    };
    for (Object* root : roots)
        collect(*root);
    for (Component* component : components)
        DisableComponent(*component); // not yet disabled if a hook that Deactivate calls has destroyed this tree
    for (Component* component : components)
        RunDestroyed(*component);

    for (Object* root : roots) {
        if (root->isRoot) {
            for (Object* child : root->children) {
                MarkDestroyed(*child);
                KeepReadable(*child);
                child->parent = nullptr; // so that FinishDestruction skips it if a hook has destroyed it too
            }
            root->children.clear();
            root->activeInTree = true;
        } else if (IsBelowAny(*root, {scene, kept, templates})) {
            MarkDestroyed(*root); // again, because hooks may have added children and components
            KeepReadable(*root);
            Detach(*root);
        }
    }
    Unlist();
}

void World::FinishDestruction()
{
    for (size_t i = 0; i < delayedDestructions.size(); ++i)
        if (delayedDestructions[i].when <= Time::Now()) {
            Destroy(delayedDestructions[i].target);
            delayedDestructions[i].target.Reset();
        }
    std::erase_if(delayedDestructions, [](const DelayedDestruction& delayed) { return !delayed.target; });

    // Hooks may destroy more, which the same loops handle. Only a component that is destroyed during the second loop
    // waits for the next frame.
    for (size_t i = 0; i < componentsToTearDown.size(); ++i)
        if (!componentsToTearDown[i]->object->destroyed)
            TearDown(*componentsToTearDown[i]);
    componentsToTearDown.clear();
    while (!objectsToTearDown.empty()) {
        std::vector<Object*> now = std::exchange(objectsToTearDown, {});
        // Skips objects that are already removed, and those that will be removed together with their parent.
        std::erase_if(now, [](const Object* object) { return !object->parent || object->parent->destroyed; });
        TearDown(now);
    }
    FreeExpired();
}

void World::FreeExpired()
{
    size_t old = 0;
    while (old < stillReadable.size() && stillReadable[old].since + SecondsReadable <= Time::UnscaledNow())
        delete stillReadable[old++].target;
    stillReadable.erase(stillReadable.begin(), stillReadable.begin() + old);
}

} // namespace engine
