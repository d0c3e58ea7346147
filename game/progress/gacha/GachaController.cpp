/*
 * Finds the active lanterns when the scene starts, shows or hides their button, and opens a popup
 * for the lantern when the button is clicked. The list of active lanterns is filled only in
 * OnStarted, so a lantern whose time begins or ends later changes nothing until then.
 */
#include "game/progress/gacha/GachaController.h"

#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/scene/Resources.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(GachaController)
{
    FIELDS(listGachasCollection, gachaButton)
    CALLABLE(OnClickGachaButton)
}

void GachaController::OnStarted()
{
    // This runs before the switches are checked, so pending prizes are handed out even if lanterns
    // are turned off.
    if (listGachasCollection)
        GachaPopup::GrantPending(*listGachasCollection);
    // Songs pay the items for lanterns together with coins, so without coins there are no lanterns.
    if (listGachasCollection && GameConfig::GACHA_SYSTEM_ENABLE > 0 && GameConfig::IS_COIN_SYSTEM_ENABLED > 0)
        listActiveGachas = listGachasCollection->GetActiveGachaMasters();
    if (gachaButton)
        gachaButton->SetActive(!listActiveGachas.empty());
}

void GachaController::OnClickGachaButton()
{
    if (GameConfig::GACHA_SYSTEM_ENABLE == 0)
        return;
    if (listActiveGachas.size() == 1)
        OpenGachaPopup(listActiveGachas.front());
    else
        DebugLog::LogError("There are multi gacha opening, not support now! haha");
}

void GachaController::OpenGachaPopup(GachaRef gacha)
{
    // Empty references must go first, because the search below reads gachaMaster through each
    // popup.
    std::erase_if(listGachaPopups, [](const Ref<GachaPopup>& popup) { return !popup; });
    auto isIts = [&](const Ref<GachaPopup>& popup) { return popup->gachaMaster->id == gacha->id; };
    auto found = std::ranges::find_if(listGachaPopups, isIts);
    // Each lantern id gets one popup, which is created at the first opening and reused afterwards.
    if (found == listGachaPopups.end()) {
        const Ref<Object> source = gacha->customGachaPopup ? Ref<Object>(&gacha->customGachaPopup->GetObject())
                                                           : Resources::Template("gacha/GachaPopup");
        listGachaPopups.push_back(Instantiate(source, &GetObject())->Get<GachaPopup>());
        // push_back may move the elements and make the old iterator invalid, so it is set again to
        // the new last element.
        found = std::prev(listGachaPopups.end());
    }
    (*found)->Open(gacha);
}

int GachaController::PayableRounds() const
{
    // Gives 0 unless exactly one lantern is active, which matches the only case in which the
    // button opens one.
    return listActiveGachas.size() == 1 ? listActiveGachas.front()->PayableRounds() : 0;
}

} // namespace rvx
