#include "game/play/start/ChosenLook.h"

#include "engine/base/Log.h"
#include "game/core/language/TextTranslator.h"
#include "game/ui/dialogs/ToastManager.h"

#include <set>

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
    const std::string id = (cache.*slot).InUseId();
    LogWarning("The chosen look \"{}\" is missing", id);
    // Told only once in each run, because a server may have removed the look for good, and the toast would cover the
    // notes of every song.
    static std::set<std::string> told;
    if (told.insert(id).second)
        ToastManager::Instance().showToast(Translated("Your choice couldn't be loaded, so the default steps in."));
}

} // namespace rvx
