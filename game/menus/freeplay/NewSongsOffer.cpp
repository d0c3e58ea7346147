#include "game/menus/freeplay/NewSongsOffer.h"

#include "engine/object/Routine.h"
#include "game/ads/AdOnScreen.h"
#include "game/core/language/TextTranslator.h"
#include "game/levels/LevelController.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/loading/SceneLoading.h"

namespace rvx {

using namespace engine;

/// In the place of another question it would take the press that is meant for that one.
/// Behind an advertisement it would stay over the song that this has paid for.
static bool IsPlayerFree()
{
    return !CommonPopup::ins()->IsShown() && !SceneLoading::Instance()->content->IsActive() && !IsAdOnScreen();
}

static Routine AskWhenFree(Ref<Component> list, std::function<void()> refresh)
{
    co_await Until(IsPlayerFree);
    auto accept = [refresh] {
        LevelController::ins->UpdateListSong(); // until then the old ones stay in use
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
