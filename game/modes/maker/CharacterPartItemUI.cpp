/*
 * Shows parts in the cells of the workshop's list and passes presses on to the workshop. Both go
 * through CharacterMakerGameController::instance, which must be set before a cell is filled or
 * pressed.
 */
#include "game/modes/maker/CharacterPartItemUI.h"

#include "engine/object/Describe.h"
#include "game/modes/maker/CharacterMakerGameController.h"

namespace rvx {

using namespace engine;

DESCRIBE(CharacterPartItemUI)
{
    FIELDS(icon, iconSelected)
    RUNTIME(characterPartData)
    CALLABLE(OnClick)
}

DESCRIBE(CharacterPartItemRowUI)
{
    BASES(CellView)
    FIELDS(listCharacterPartItemUIs)
}

void CharacterPartItemUI::SetData(std::shared_ptr<CharacterPartData> part)
{
    CharacterMakerGameController& maker = *CharacterMakerGameController::instance;
    characterPartData = std::move(part);
    icon->SetSprite(characterPartData->icon);
    SetSelectedState(maker.IsChosen(*characterPartData));
    // Reloading can put the chosen part into another cell, and the screen must know which one to
    // unmark at the next choice.
    if (iconSelected->IsActive())
        maker.currentSelectedCharacterPartItemUI = this;
}

void CharacterPartItemUI::OnClick()
{
    CharacterMakerGameController& maker = *CharacterMakerGameController::instance;
    maker.OnSelectCharacterPart(this);
    // Asks again after the choice, because the press may have taken an accessory off.
    SetSelectedState(maker.IsChosen(*characterPartData));
}

void CharacterPartItemRowUI::SetData(CharacterParts parts)
{
    GetObject().SetActive(true);
    listCharacterPartData = std::move(parts);
    for (size_t i = 0; i < listCharacterPartItemUIs.size(); ++i) {
        const bool isFilled = i < listCharacterPartData.size();
        // With 4 cells and 2 parts, the last two cells are hidden and keep their old data.
        if (isFilled)
            listCharacterPartItemUIs[i]->SetData(listCharacterPartData[i]);
        listCharacterPartItemUIs[i]->GetObject().SetActive(isFilled);
    }
}

} // namespace rvx
