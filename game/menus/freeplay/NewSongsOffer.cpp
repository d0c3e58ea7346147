#include "game/menus/freeplay/NewSongsOffer.h"

#include "engine/object/Routine.h"
#include "engine/ui/Interface.h"
#include "game/ads/AdOnScreen.h"
#include "game/core/language/TextTranslator.h"
#include "game/levels/LevelController.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/loading/SceneLoading.h"

namespace rvx {

using namespace engine;

/// In the place of another question it would take the press that is meant for that one, and an open window may be about
/// a song that the new list lacks. Behind an advertisement it would stay over the song that this has paid for.
static bool IsPlayerFree(const Component& list)
{
    return !CommonPopup::ins()->IsShown() && !SceneLoading::Instance()->content->IsActive() && !IsAdOnScreen() &&
           !Interface::Get().IsCovered(list);
}

static Routine AskWhenFree(Ref<Component> list, std::function<void()> refresh)
{
    co_await Until([list] { return IsPlayerFree(*list); });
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
