/// Shows toasts. They don't queue: a new one stands above those that still rise, or takes the place of the same text.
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

    /// The text comes translated.
    void showToast(std::string_view text, int = 0, OwnedCall onDone = {});
    void backToCache(engine::Ref<engine::Object> toast) override { pool.Release(toast); }

private:
    GameObjectPool pool;
    engine::Ref<engine::Object> holder; ///< kept across scenes, so toasts go on in the next one
};

/// In the player's language.
void TellPlayer(std::string_view text);
/// Why nothing is offered for an advertisement now.
void TellNoAds();

} // namespace rvx
