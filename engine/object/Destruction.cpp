/// The end of objects and components. What was destroyed stays readable for a while, since code may still hold it.
#include "engine/object/Routines.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"

#include <algorithm>

namespace engine {

constexpr double SecondsReadable = 10;

void World::Doom(Component& component)
{
    component.state |= Component::Doomed;
    component.MarkDestroyed();
}

void World::Doom(Object& object)
{
    object.doomed = true;
    object.MarkDestroyed();
    for (Component* component : object.components)
        Doom(*component);
    for (Object* child : object.children)
        Doom(*child);
}

void World::Condemn(Managed& target)
{
    if (auto* object = dynamic_cast<Object*>(&target)) {
        Doom(*object);
        object->transform.TellParent(Transform::Change::Tree);
        doomedObjects.push_back(object);
    } else if (auto* component = dynamic_cast<Component*>(&target)) {
        Doom(*component);
        doomedComponents.push_back(component);
        component->GetTransform().ContentChanged(Transform::Change::Tree);
    }
}

void World::Remove(Managed& target)
{
    if (auto* object = dynamic_cast<Object*>(&target)) {
        Doom(*object);
        TakeDown({object});
    } else if (auto* component = dynamic_cast<Component*>(&target)) {
        Doom(*component);
        Bury(*component);
    }
}

void Destroy(Ref<Managed> target, float seconds)
{
    if (target && seconds > 0)
        World::Get().sentences.push_back({target, Time::Now() + seconds});
    else if (target)
        World::Get().Condemn(*target);
}

void DestroyNow(Ref<Managed> target)
{
    if (target)
        World::Get().Remove(*target);
}

/// Once, and only for what was created. Whoever goes while others are still being disabled hears that first.
void World::RunDestroyed(Component& component)
{
    DisableComponent(component);
    if (!(component.state & Component::Created))
        return;
    component.state &= ~Component::Created;
    Guard(component, "OnDestroyed", [&] { component.OnDestroyed(); });
}

/// False for what was buried meanwhile with an object above it: hooks may destroy all around them.
static bool IsBelowAny(const Object& object, std::initializer_list<const Object*> roots)
{
    return std::ranges::any_of(roots, [&](const Object* root) { return object.IsBelow(*root); });
}

void World::Bury(Component& component)
{
    RunDestroyed(component);
    if (!IsBelowAny(*component.object, {scene, kept, templates}))
        return;
    Unindex(component);
    std::erase(component.object->components, &component);
    graves.push_back({&component, Time::UnscaledNow()});
    Unlist();
}

/// Takes the doomed out of the lists of hooks. One of these may be under way: it gets gaps, so that nobody moves.
void World::Unlist()
{
    auto isDoomed = [](const Component* component) { return component && (component->state & Component::Doomed); };
    for (auto& list : hooks)
        std::replace_if(list.begin(), list.end(), isDoomed, nullptr);
    std::replace_if(toStart.begin(), toStart.end(), isDoomed, nullptr);
    hooksHaveGaps = true;
}

void World::Bury(Object& object)
{
    for (Object* child : object.children)
        Bury(*child);
    for (Component* component : object.components) {
        Unindex(*component);
        graves.push_back({component, Time::UnscaledNow()});
    }
    graves.push_back({&object, Time::UnscaledNow()});
}

/// Hooks of all first, so that they see a complete world; then the objects leave it together.
void World::TakeDown(std::vector<Object*> roots)
{
    for (Object* root : roots)
        Deactivate(*root);

    std::vector<Component*> components; // the hooks may destroy some at once
    std::function<void(Object&)> collect = [&](Object& object) {
        components.insert(components.end(), object.components.begin(), object.components.end());
        for (Object* child : object.children)
            collect(*child);
    };
    for (Object* root : roots)
        collect(*root);
    for (Component* component : components)
        DisableComponent(*component); // it isn't yet when a hook of its own deactivation led here
    for (Component* component : components)
        RunDestroyed(*component);

    for (Object* root : roots) {
        if (root->isRoot) {
            for (Object* child : root->children) {
                Doom(*child);
                Bury(*child);
                child->parent = nullptr; // hooks may have condemned it too
            }
            root->children.clear();
            root->activeInTree = true;
        } else if (IsBelowAny(*root, {scene, kept, templates})) {
            Doom(*root); // with what its hooks have added
            Bury(*root);
            Detach(*root);
        }
    }
    Unlist();
}

void World::FinishDestruction()
{
    for (size_t i = 0; i < sentences.size(); ++i)
        if (sentences[i].when <= Time::Now()) {
            Destroy(sentences[i].target);
            sentences[i].target.Reset();
        }
    std::erase_if(sentences, [](const Sentence& sentence) { return !sentence.target; });

    // Hooks may destroy more; that goes in the same pass.
    for (size_t i = 0; i < doomedComponents.size(); ++i)
        if (!doomedComponents[i]->object->doomed)
            Bury(*doomedComponents[i]);
    doomedComponents.clear();
    while (!doomedObjects.empty()) {
        std::vector<Object*> now = std::exchange(doomedObjects, {});
        // An object inside another doomed one goes with that one.
        std::erase_if(now, [](const Object* object) { return !object->parent || object->parent->doomed; });
        TakeDown(now);
    }
    FreeGraves();
}

void World::FreeGraves()
{
    size_t old = 0;
    while (old < graves.size() && graves[old].since + SecondsReadable <= Time::UnscaledNow())
        delete graves[old++].body;
    graves.erase(graves.begin(), graves.begin() + old);
}

} // namespace engine
