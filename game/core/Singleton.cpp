/*
 * Names, keeps and logs the services of NewestSingleton. A service that was made is named before
 * its OnSingletonCreated runs and kept afterwards.
 */
#include "game/core/Singleton.h"

#include "engine/base/Log.h"

namespace rvx::detail {

using namespace engine;

// `typeid` of the reference gives the derived class, not Component.
static std::string_view ClassName(const Component& component) { return FindClass(typeid(component))->name; }

void NameMadeSingleton(Component& made) { made.GetObject().name = "(singleton) " + std::string(ClassName(made)); }

void KeepMadeSingleton(Component& made)
{
    KeepAcrossScenes(&made.GetObject());
    LogInfo("[Singleton] An instance of {} is needed in the scene, so '{}' was created with KeepAcrossScenes.",
            ClassName(made), made.Name());
}

void KeepFoundSingleton(Component& found, size_t count)
{
    // With several, the first one found is still the instance, but it isn't kept across scenes
    // here.
    if (count > 1) {
        LogError("[Singleton] Something went really wrong  - there should never be more than 1 singleton! Reopening "
                 "the scene might fix it.");
        return;
    }
    LogInfo("[Singleton] Using instance already created: {}", found.Name());
    KeepAcrossScenes(&found.GetObject());
}

} // namespace rvx::detail
