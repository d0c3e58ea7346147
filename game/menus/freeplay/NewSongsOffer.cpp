#include "game/menus/freeplay/NewSongsOffer.h"

#include "engine/object/Routine.h"
#include "engine/ui/Interface.h"
#include "game/core/language/TextTranslator.h"
#include "game/levels/SongCatalog.h"
#include "game/progress/FreeForQuestion.h"
#include "game/ui/dialogs/CommonPopup.h"

namespace rvx {

using namespace engine;

static Routine AskWhenFree(Ref<Component> list, std::function<void()> refresh)
{
    // Waits while a dialog is open, because it may be about a song that isn't in the new list.
    co_await Until([list] { return IsFreeForQuestion() && !Interface::Get().IsCovered(*list); });
    auto accept = [refresh] {
        SongCatalog::ins->UpdateListSong(); // the old songs are used until the player agrees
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
