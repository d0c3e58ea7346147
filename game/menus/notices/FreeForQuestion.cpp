/*
 * Tells whether a question may open now: no popup, reward, ad or loading overlay is showing. The
 * objects asked here must already exist.
 */
#include "game/menus/notices/FreeForQuestion.h"

#include "game/ads/AdOnScreen.h"
#include "game/progress/rewards/RewardSystem.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/loading/SceneLoading.h"
#include "game/ui/loading/SceneLoadingIcon.h"

namespace rvx {

bool IsFreeForQuestion()
{
    return !CommonPopup::ins()->IsShown() && !RewardSystem::ins()->IsShowing() && !IsAdOnScreen() &&
           !SceneLoading::Instance()->content->IsActive() && !SceneLoadingIcon::Instance()->content->IsActive();
}

} // namespace rvx
