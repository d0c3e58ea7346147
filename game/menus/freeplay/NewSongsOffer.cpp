#include "game/menus/freeplay/NewSongsOffer.h"

#include "engine/object/Routine.h"
#include "game/core/language/TextTranslator.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/loading/SceneLoading.h"

namespace rvx {

using namespace engine;

/// In the place of another question it would take the press that is meant for that one.
static bool IsPlayerFree() { return !CommonPopup::ins()->IsShown() && !SceneLoading::Instance()->content->IsActive(); }

static Routine AskWhenFree(Ref<Component> list, std::function<void()> refresh)
{
    co_await Until(IsPlayerFree);
    auto accept = [refresh] {
        refresh();
        CommonPopup::ins()->Hide();
    };
    CommonPopup::ins()->Show("", Translated("New song data is downloaded, do you want to refresh list song now?"),
                             Translated("Yes"), {list, accept}, Translated("No"), [] { CommonPopup::ins()->Hide(); });
}

void OfferNewSongs(Ref<Component> list, std::function<void()> refresh)
{
    if (list->IsRunning())
        Start(list, AskWhenFree(list, std::move(refresh)));
}

} // namespace rvx
