/*
 * Keeps the name and picture in a menu equal to the stored ones. Changes arrive through
 * PlayerInfoController, through the event of the name dialog and through a change of language. A
 * click opens a dialog only if the songs are loaded, and otherwise does nothing.
 */
#include "game/menus/profile/PlayerNameButtonController.h"

#include "engine/object/Describe.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/levels/SongCatalog.h"
#include "game/menus/profile/ShownName.h"

namespace rvx {

using namespace engine;

DESCRIBE(PlayerNameButtonController)
{
    BASES(TextTranslatorUI)
    FIELDS(playerNamePopup, playerName, selectPlayerAvatarPopup, playerAvatarImg)
    CALLABLE(OnPlayerNameEdittingButtonClicked, OpenSelectPlayerAvatarPopup)
}

void PlayerNameButtonController::OnStarted()
{
    PlayerInfoController::Instance().Register(this);
    playerNamePopup->ChangePlayerNameEvent.Add(this, [this](const std::string& name) { playerName->SetText(name); });
    UpdateInfo();
}

// Register was given a plain pointer, so it has to be withdrawn before this object is gone.
void PlayerNameButtonController::OnDestroyed() { PlayerInfoController::Instance().Unregister(this); }

void PlayerNameButtonController::OnUpdateTextLanguage()
{
    // Read and translated again each time, since the text shown for a missing name depends on the
    // language.
    playerName->SetText(ShownName(ApplicationStorageFactory::Instance().PlayerSettingStorage.GetPlayerName()));
}

void PlayerNameButtonController::UpdateInfo()
{
    OnUpdateTextLanguage();
    const PlayerSettingStorage& stored = ApplicationStorageFactory::Instance().PlayerSettingStorage;
    // The callback holds its own reference to the image instead of `this`, and tests it, so an
    // icon that comes after the image was destroyed is ignored.
    if (playerAvatarImg)
        PlayerInfoController::Instance().GetAvatarIcon(stored.GetAvatarId(), [image = playerAvatarImg](SpriteRef icon) {
            if (image)
                image->SetSprite(icon);
        });
}

/// The dialogs read their pictures from the songs only once, so they must not open before the songs are loaded.
static bool AreSongsThere() { return SongCatalog::ins && SongCatalog::ins->songData; }

void PlayerNameButtonController::OnPlayerNameEdittingButtonClicked()
{
    if (AreSongsThere())
        playerNamePopup->GetObject().SetActive(true);
}

void PlayerNameButtonController::OpenSelectPlayerAvatarPopup()
{
    if (AreSongsThere())
        selectPlayerAvatarPopup->Open();
}

} // namespace rvx
