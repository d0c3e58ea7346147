/*
 * Asks the popup, the rewards, the advertisements and the loading screen in turn, and a single one
 * that is open decides.
 */
#include "game/progress/FreeForQuestion.h"

#include "game/ads/AdOnScreen.h"
#include "game/progress/rewards/RewardSystem.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/loading/ScreenReady.h"

namespace rvx {

bool IsFreeForQuestion()
{
    return !CommonPopup::ins()->IsShown() && !RewardSystem::ins()->IsShowing() && !IsAdOnScreen() && IsScreenSeen();
}

} // namespace rvx
