/// Asks whether the player likes the game, then asks for a rating in the store. Buttons of a screen call RandomShow.
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "game/ui/dialogs/Popup.h"

namespace rvx {

class RatePopup : public Popup {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Label> status;
    engine::Ref<engine::Button> btnYes, btnNo; ///< each has a label below it

    /// Opens the dialog one time in three, unless the player has already rated the game.
    void RandomShow();
    void ShowLikeQuestion();
    void ShowLike();
    void showUnlike();
    void RateNow();
    void NotRate() { hidePopup(); }
    void RemindLater() { hidePopup(); }

    void OnStarted() override;

private:
    void Ask(std::string_view question, std::string_view yes, void (RatePopup::*onYes)(), std::string_view no,
             void (RatePopup::*onNo)());
};

} // namespace rvx
