#include "game/webgames/DeadLinks.h"

#include "game/core/language/TextTranslator.h"
#include "game/ui/dialogs/CommonPopup.h"

namespace rvx {

std::string CannotOpenPage() { return Translated("This page can't be opened."); }

bool ReturnFromDeadLink(engine::WebView& page, PlayerActs& acts)
{
    if (!acts.TakeNew(page))
        return false;
    page.Run("history.back()");
    const engine::Ref<CommonPopup> popup = CommonPopup::ins();
    if (!popup->IsShown()) // a question about leaving comes first
        popup->Show("", CannotOpenPage(), Translated("OK"), {popup, [popup] { popup->Hide(); }}, false);
    return true;
}

} // namespace rvx
