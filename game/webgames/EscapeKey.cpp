/*
 * Decides whether a press of Escape belongs to the web page or to something that covers it.
 */
#include "game/webgames/EscapeKey.h"

#include "engine/input/Input.h"
#include "game/ads/AdOnScreen.h"
#include "game/ui/dialogs/CommonPopup.h"

namespace rvx {

bool IsPageEscaped()
{
    return engine::Input::Get().WentDown(engine::Key::Escape) && !IsAdOnScreen() && !CommonPopup::ins()->IsShown();
}

} // namespace rvx
