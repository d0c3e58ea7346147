#include "game/webgames/DeadLinks.h"

#include "game/core/language/TextTranslator.h"
#include "game/ui/dialogs/CommonPopup.h"

namespace rvx {

std::string CannotOpenPage() { return Translated("This page can't be opened."); }

/// Goes back to the page with the broken link, and tells the player why. Returns false if the player has done nothing
/// since the last broken link: the page has then opened the link by itself, and would do so again.
static bool ReturnFromDeadLink(engine::WebView& page, PlayerActs& acts)
{
    if (!acts.TakeNew(page))
        return false;
    page.Run("history.back()");
    if (!CommonPopup::ins()->IsShown()) // an open question about leaving comes first
        CommonPopup::ins()->Show("", CannotOpenPage(), Translated("OK"), [] { CommonPopup::ins()->Hide(); }, false);
    return true;
}

std::string WhyToLeave(engine::WebView& page, PlayerActs& deadLinkActs)
{
    if (page.HasCrashed())
        return Translated("This game has stopped unexpectedly.");
    return page.IsMissing() && !ReturnFromDeadLink(page, deadLinkActs) ? CannotOpenPage() : "";
}

} // namespace rvx
