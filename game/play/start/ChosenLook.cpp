#include "game/play/start/ChosenLook.h"

#include "engine/base/Log.h"
#include "game/core/language/TextTranslator.h"
#include "game/ui/dialogs/ToastManager.h"

namespace rvx {

using namespace engine;

Routine UseLook(LookSlot slot, std::function<void(Ref<Object>)> use)
{
    CustomObjectCacheManager& cache = CustomObjectCacheManager::Instance();
    if (!(cache.*slot).Get())
        co_await cache.Preload(slot);
    if (Ref<Object> chosen = (cache.*slot).Get()) {
        use(chosen);
        co_return;
    }
    LogWarning("The chosen look \"{}\" is missing", (cache.*slot).InUseId());
    ToastManager::Instance().showToast(Translated("Your choice couldn't be loaded, so the default steps in."));
}

} // namespace rvx
