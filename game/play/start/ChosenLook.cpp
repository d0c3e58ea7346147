#include "game/play/start/ChosenLook.h"

#include "engine/base/Log.h"

namespace rvx {

using namespace engine;

Routine UseLook(LookSlot slot, std::function<void(Ref<Object>)> use)
{
    CustomObjectCacheManager& cache = CustomObjectCacheManager::Instance();
    if (!(cache.*slot).Get())
        co_await cache.Preload(slot);
    if (Ref<Object> chosen = (cache.*slot).Get())
        use(chosen);
    else
        LogError("The chosen look \"{}\" is missing", (cache.*slot).InUseId());
}

} // namespace rvx
