/// Shows toasts. They don't wait for each other: a new one appears above those that are still rising, or replaces one
/// with the same text.
///
///     TellPlayer("Not enough coin!");
#pragma once

#include "game/core/GameObjectPool.h"
#include "game/core/Singleton.h"
#include "game/ui/dialogs/Toast.h"

namespace rvx {

class ToastManager : public NewestSingleton<ToastManager>, public IToastCache {
public:
    void Describe(engine::Describer&);

    /// Shows a text that is already translated.
    void showToast(std::string_view text, int = 0, OwnedCall onDone = {});
    void backToCache(engine::Ref<engine::Object> toast) override { pool.Release(toast); }

private:
    GameObjectPool pool;
    engine::Ref<engine::Object> holder; ///< kept when the scene changes, so that toasts continue there
};

/// Shows the translation of an English text.
void TellPlayer(std::string_view text);
/// Tells the player that no advertisement is available now.
void TellNoAds();

} // namespace rvx
