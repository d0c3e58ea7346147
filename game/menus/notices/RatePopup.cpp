/*
 * Runs a dialog of several questions with one text and one pair of buttons. Ask writes the
 * question and gives each button a label and a handler, which either asks the next question or
 * closes the dialog. RateNow sets hasRated, and RandomShow then no longer opens the dialog.
 */
#include "game/menus/notices/RatePopup.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/object/Describe.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/StoredValue.h"
#include "game/ui/dialogs/UiUtil.h"

namespace rvx {

using namespace engine;

DESCRIBE(RatePopup)
{
    BASES(Popup)
    FIELDS(status, btnYes, btnNo)
    CALLABLE(RandomShow, showUnlike)
}

static constexpr StoredValue<bool> hasRated{"Rated", false};

void RatePopup::OnStarted()
{
    Popup::OnStarted();
    ShowLikeQuestion();
}

void RatePopup::RandomShow()
{
    LogInfo("The player has rated the game: {}", hasRated ? "yes" : "no");
    // Index(3) gives 0, 1 or 2, and only 0 goes on.
    if (hasRated || SharedRandom().Index(3) != 0)
        return;
    // Returns to the first question, since the dialog may have been closed at a later one.
    ShowLikeQuestion();
    showPopup();
}

void RatePopup::Ask(std::string_view question, std::string_view yes, void (RatePopup::*onYes)(), std::string_view no,
                    void (RatePopup::*onNo)())
{
    status->SetText(question);
    auto offer = [this](Button& button, std::string_view text, void (RatePopup::*answer)()) {
        button.GetObject().GetInChildren<Label>(true)->SetText(text);
        // The same buttons serve each question. Without this, a press would also run the answer to
        // the previous one.
        button.click.RemoveAll();
        button.click.Add(this, [this, answer] { (this->*answer)(); });
    };
    offer(*btnYes, yes, onYes);
    offer(*btnNo, no, onNo);
}

void RatePopup::ShowLikeQuestion()
{
    Ask(Translated("Do you like the game?"), Translated("Yes"), &RatePopup::ShowLike, Translated("No"),
        &RatePopup::NotRate);
}

void RatePopup::ShowLike()
{
    Ask(Translated("You play like a star! Do you want to give us some, too?"), Translated("Rate us"),
        &RatePopup::RateNow, Translated("NO THANKS"), &RatePopup::RemindLater);
    ReShow();
}

void RatePopup::showUnlike()
{
    Ask(Translated("What can we do better? Tell us in the store!"), Translated("OPEN"), &RatePopup::RateNow,
        Translated("NO THANKS"), &RatePopup::RemindLater);
    ReShow();
}

void RatePopup::RateNow()
{
    hidePopup();
    UiUtil::OpenStore();
    // Set as soon as the store is opened, whether or not the player leaves a rating there.
    hasRated = true;
}

} // namespace rvx
