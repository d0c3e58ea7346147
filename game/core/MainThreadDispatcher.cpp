/*
 * Keeps one dispatcher object across scenes and publishes its address in an atomic pointer,
 * through which other threads find it.
 */
#include "game/core/MainThreadDispatcher.h"

#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/scene/Scenes.h"
#include "game/core/FrameOrder.h"

namespace rvx {

using namespace engine;

DESCRIBE(MainThreadDispatcher) { ORDER(FrameOrder::Dispatcher) }

// Creates the object early, so that a later call from another thread finds it and needn't create
// one.
static const bool atStart = BeforeFirstScene([] { MainThreadDispatcher::Instance(); });

MainThreadDispatcher& MainThreadDispatcher::Instance()
{
    MainThreadDispatcher* present = instance;
    if (present && present->IsAlive())
        return *present;
    if (World::Get().IsQuitting()) {
        // Takes the actions that other threads still add, and never runs them.
        static MainThreadDispatcher& nobody = *new MainThreadDispatcher;
        return nobody;
    }
    Ref<Object> object = CreateObject("MainThreadDispatcher");
    KeepAcrossScenes(object);
    instance = present = object->Add<MainThreadDispatcher>().Get();
    return *present;
}

void MainThreadDispatcher::OnDestroyed()
{
    MainThreadDispatcher* self = this;
    // Clears the pointer only if it still names this object, so a newer dispatcher stays
    // registered.
    instance.compare_exchange_strong(self, nullptr);
}

} // namespace rvx
