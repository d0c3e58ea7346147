/*
 * Lets the player edit the stored name. Each change of the field is filtered at once, so SaveName
 * has only the shortest length left to check. Every way of closing passes through OnDisabled,
 * which raises onClose.
 */
#include "game/menus/profile/PlayerNamePopup.h"

#include "engine/base/Unicode.h"
#include "engine/object/Describe.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/ui/dialogs/ToastManager.h"

#include <functional>

namespace rvx {

using namespace engine;

DESCRIBE(PlayerNamePopup)
{
    FIELDS(nameField, onClose, ChangePlayerNameEvent)
    CALLABLE(SaveName)
}

static PlayerSettingStorage& Stored() { return ApplicationStorageFactory::Instance().PlayerSettingStorage; }

void PlayerNamePopup::OnStarted()
{
    // Filled before the listener is added, so the stored name isn't treated as typed text.
    nameField->SetText(Stored().HasPlayerName() ? Stored().GetPlayerName() : "");
    nameField->changed.Add(this, [this](const std::string& typed) { OnNameFieldChanged(typed); });
}

void PlayerNamePopup::OnDisabled() { onClose(); }

void PlayerNamePopup::OnNameFieldChanged(const std::string& typed)
{
    // Accents go first, so that "José" becomes "Jose" and doesn't lose a letter.
    std::string name = WithoutAccents(typed);
    if (std::erase_if(name, std::not_fn(PlayerSettingStorage::MayStandInName)) > 0)
        TellPlayer("A name has letters from A to Z, digits and blanks");
    nameField->SetText(name.substr(0, PlayerSettingStorage::LongestName));
}

void PlayerNamePopup::SaveName()
{
    const std::string name = Trim(nameField->Text()); // a name that only has spaces would be an empty row on boards
    // The trimmed length counts, so "  ab  " has 2 characters and is refused.
    if (name.size() < PlayerSettingStorage::ShortestName)
        return TellPlayer("Player name must be from 4 to 15 characters long");
    // Stored before the dialog closes, so that listeners of onClose already find the new name.
    Stored().SetPlayerName(name);
    GetObject().SetActive(false);
    ChangePlayerNameEvent(name);
}

} // namespace rvx
