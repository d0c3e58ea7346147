/*
 * Takes a toast from the pool, or creates one if the pool has none, and lets it run. The finished
 * toast comes back through backToCache.
 */
#include "game/ui/dialogs/ToastManager.h"

#include "engine/object/Describe.h"
#include "engine/scene/Resources.h"
#include "game/core/language/TextTranslator.h"
#include "game/ui/KeptTemplate.h"

namespace rvx {

using namespace engine;

DESCRIBE(ToastManager) { BASES(IToastCache) }

void ToastManager::showToast(std::string_view text, int, OwnedCall onDone)
{
    if (!holder)
        holder = MakeKept("Prefabs/ToastHolder");
    // Ending the old toast early still makes its onDone call, and returns it to the pool before
    // Spawn looks there.
    for (const Ref<Toast>& same : holder->AllInChildren<Toast>())
        if (same->Text() == text)
            same->OnComplete();
    Ref<Object> toast = pool.Spawn(true);
    if (!toast) {
        toast = Instantiate(Resources::Template("Toast"));
        pool.MarkInUse(toast);
    }
    toast->SetActive(true);
    // Must precede showToast, which looks for a free height among the parent's toasts.
    toast->SetParent(holder);
    toast->transform.SetLocalScale({1, 1, 1});
    toast->transform.SetPosition({});
    toast->Get<Toast>()->showToast(this, text, std::move(onDone));
}

void TellPlayer(std::string_view text) { ToastManager::Instance().showToast(Translated(text)); }
void TellNoAds() { TellPlayer("No ads or network is not available, please try again later"); }

} // namespace rvx
