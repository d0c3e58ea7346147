/// The player's picture and name in a menu. A click on one of them opens the dialog that changes it.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/core/language/TextTranslatorUI.h"
#include "game/menus/profile/PlayerNamePopup.h"
#include "game/menus/profile/SelectPlayerAvatarPopup.h"
#include "game/progress/PlayerInfoController.h"

namespace rvx {

/// If the player has no name, shows "Anonymous" in the current language.
class PlayerNameButtonController : public TextTranslatorUI, public IPlayerInfoDisplay {
public:
    void Describe(engine::Describer&);

    engine::Ref<PlayerNamePopup> playerNamePopup;
    engine::Ref<engine::Label> playerName;
    engine::Ref<SelectPlayerAvatarPopup> selectPlayerAvatarPopup;
    engine::Ref<engine::Image> playerAvatarImg; ///< may be null

    void OnPlayerNameEdittingButtonClicked();
    void OpenSelectPlayerAvatarPopup();

    void UpdateCoinInfo() override {}
    void UpdateInfo() override;
    void OnUpdateTextLanguage() override;
    void OnCreated() override {} // nothing to translate except the name
    void OnStarted() override;
    void OnDestroyed() override;
};

} // namespace rvx
