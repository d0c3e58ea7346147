/*
 * Moves objects between two lists: Spawn takes the front of `free` and appends it to `inUse`, and
 * Release appends it to `free` again. CreateInstance remembers its source as the template, from
 * which Grow makes further copies. Items point back to the pool, so the destructor clears those
 * pointers, while a delayed release only holds a weak reference.
 */
#include "game/core/GameObjectPool.h"

#include "engine/object/Describe.h"
#include "game/core/RoutineHosts.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(PoolItemComponent) {}

GameObjectPool::~GameObjectPool()
{
    for (auto* list : {&free, &inUse})
        for (const ObjectRef& object : *list)
            if (object)
                if (Ref<PoolItemComponent> item = object->Get<PoolItemComponent>())
                    item->pool = nullptr;
}

GameObjectPool::ObjectRef GameObjectPool::Spawn(bool grow)
{
    // Grow adds one free object, which the next round hands out. The loop ends when Grow returns
    // false.
    do {
        while (!free.empty()) {
            ObjectRef object = free.front();
            free.erase(free.begin());
            // An object that was destroyed while it was free is dropped here.
            if (!object)
                continue;
            inUse.push_back(object);
            object->SetActive(true);
            return object;
        }
    } while (grow && Grow());
    return {};
}

bool GameObjectPool::Grow()
{
    ObjectRef used = inUse.empty() ? ObjectRef() : inUse.front();
    ObjectRef source = hasTemplate ? templateObject : used;
    // A copy is placed beside the oldest object in use, or else beside the template.
    ObjectRef parent = used ? used->Parent() : templateObject ? templateObject->Parent() : ObjectRef();
    if (!source || !parent)
        return false;
    CreateInstance(source, parent);
    return true;
}

void GameObjectPool::CreateInstance(ObjectRef source, ObjectRef parent)
{
    ObjectRef copy = Instantiate(source, parent);
    copy->SetActive(false);
    free.push_back(copy);
    if (Ref<PoolItemComponent> item = copy->Get<PoolItemComponent>())
        item->pool = this;
    // The copy is already in `free` and knows its pool, so a callback that releases it doesn't add
    // it twice.
    if (onCreate)
        onCreate(copy);
    templateObject = source;
    hasTemplate = true;
}

void GameObjectPool::Release(ObjectRef object)
{
    auto used = std::find(inUse.begin(), inUse.end(), object);
    if (used != inUse.end())
        inUse.erase(used);
    // A second release of the same object changes nothing. An object that was never in use is
    // accepted too.
    if (std::find(free.begin(), free.end(), object) == free.end())
        free.push_back(object);
}

void GameObjectPool::Release(ObjectRef object, bool active)
{
    object->SetActive(active);
    Release(object);
}

static Routine ReleaseLater(std::weak_ptr<GameObjectPool*> pool, Ref<Object> object, float time)
{
    co_await Seconds(time);
    if (std::shared_ptr<GameObjectPool*> present = pool.lock())
        (*present)->Release(object);
}

void GameObjectPool::ReleaseAfter(ObjectRef object, float time)
{
    if (time > 0)
        Start(&RoutineFunctions::Instance(), ReleaseLater(self, object, time));
}

void GameObjectPool::ReleaseAll()
{
    // An object may release itself when it is deactivated.
    for (const ObjectRef& object : std::vector(inUse))
        if (object)
            object->SetActive(false);
    // Objects that released themselves above have already left `inUse`, so they aren't added
    // twice. Destroyed ones are left out.
    std::copy_if(inUse.begin(), inUse.end(), std::back_inserter(free),
                 [](const ObjectRef& object) { return !!object; });
    inUse.clear();
}

void GameObjectPool::DestroyAll()
{
    for (auto* list : {&inUse, &free})
        for (const ObjectRef& object : std::vector(*list))
            if (object)
                DestroyNow(object);
    inUse.clear();
    free.clear();
}

Routine GameObjectPool::Preload(ObjectRef source, ObjectRef parent, int count)
{
    if (int(free.size()) >= count)
        co_return;
    // `count` is added to what is free: with 3 free and a count of 5, 8 are free at the end if
    // none is spawned meanwhile.
    for (int i = 0; i < count; i++) {
        CreateInstance(source, parent);
        co_await NextFrame();
    }
}

} // namespace rvx
