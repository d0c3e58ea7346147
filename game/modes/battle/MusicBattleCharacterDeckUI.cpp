/*
 * Turns a click on a card into a singer on the battlefield. SetCharacter puts a singer on the card
 * and lights it; OnClick gives that singer to the battle and darkens the card.
 */
#include "game/modes/battle/MusicBattleCharacterDeckUI.h"

#include "engine/object/Describe.h"
#include "game/modes/battle/MusicBattleGameController.h"

namespace rvx {

using namespace engine;

DESCRIBE(MusicBattleCharacterDeckUI)
{
    FIELDS(icon)
    RUNTIME(character, isUsed)
    CALLABLE(OnClick)
}

void MusicBattleCharacterDeckUI::SetCharacter(Ref<LoopCharacter> newCharacter)
{
    character = newCharacter;
    icon->SetSprite(character->icon);
    isUsed = false;
    UpdateIconState();
}

void MusicBattleCharacterDeckUI::UpdateIconState()
{
    icon->color = isUsed ? Color{0.2f, 0.2f, 0.2f, 1} : Color{1, 1, 1, 1};
}

void MusicBattleCharacterDeckUI::OnClick()
{
    MusicBattleGameController& battle = *MusicBattleGameController::instance;
    // Refused during the attack phase, for a card without a singer, and when no place is free.
    if (isUsed || !battle.CanPickCharacter(this, battle.currentSlotSelected))
        return;
    isUsed = true;
    battle.PickCharacter(this, battle.currentSlotSelected);
    // Without this, the next card would go to the place just filled.
    battle.SelectNextSlot();
    UpdateIconState();
}

} // namespace rvx
