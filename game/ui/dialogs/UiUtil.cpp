/*
 * Opens the store page at once, or after a question in the common dialog. "No", Escape or a click
 * outside closes the question without opening the page.
 */
#include "game/ui/dialogs/UiUtil.h"

#include "engine/input/Links.h"
#include "engine/object/Describe.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/GameConfig.h"
#include "game/ui/dialogs/CommonPopup.h"

namespace rvx {

using namespace engine;

DESCRIBE(UiUtil) { CALLABLE(OpenStore, NoticeAndOpenStore) }

void UiUtil::OpenStore() { OpenLink(GameConfig::GAME_URL()); }

// The dialog's buttons don't hide it, so this answer does both steps.
static void OpenStoreAndHide()
{
    UiUtil::OpenStore();
    CommonPopup::ins()->Hide();
}

void UiUtil::NoticeAndOpenStore()
{
    CommonPopup::ins()->Show("",
                             Translated("Please rate 5 star and add your mod name in review. We will try to add as "
                                        "soon as possible!"),
                             Translated("Yes"), OpenStoreAndHide, Translated("No"), [] { CommonPopup::ins()->Hide(); });
}

} // namespace rvx
