/*
 * Decides which boosts and songs are visible for the current mode, and switches from the songs to
 * a list of singers or looks. In the SingerTest mode the whole bar is hidden, and the songs move
 * to their other place if one is set.
 */
#include "game/menus/boosts/BoostItemUI.h"

#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "game/levels/ModeChoice.h"
#include "game/menus/freeplay/FreePlayController.h"

namespace rvx {

using namespace engine;

DESCRIBE(BoostItemUI)
{
    FIELDS(boostItems, songsAlone)
    CALLABLE(OnClickListBoyfriends, OnClickListNotes, OnClickListMaps, OnClickListSongs, OnClickListHealthBars)
    CALLABLE(OnClickTouchEffectButton, OnClickComboTextButton, OnClickComboTextEachTurnButton, OnClickCountDownButton)
}

void BoostItemUI::OnStarted()
{
    const bool hasHelp = ModeChoice::ins->Rules().kind != ModeKind::SingerTest;
    GetObject().SetActive(hasHelp);
    if (!hasHelp && songsAlone.part)
        songsAlone.Take();
}

// Runs at each enabling, so the items follow a mode that has changed since the last time.
void BoostItemUI::OnEnabled()
{
    for (const Ref<BoostItem>& item : boostItems)
        item->CheckAndShowBoostItem();
}

/// Opens a list of singers or looks. The songs are hidden until it is closed.
void BoostItemUI::OpenList(void (SelectCharacterViewUI::*open)())
{
    // Both are looked up at each click, and either may be null.
    const Ref<SelectCharacterViewUI> view = FindFirst<SelectCharacterViewUI>(true);
    const Ref<FreePlayController> songs = FindFirst<FreePlayController>();
    if (view) {
        (*view.*open)();
        if (songs)
            view->ShowAfterwards(&songs->GetObject());
    }
    if (songs)
        songs->GetObject().SetActive(false);
}

} // namespace rvx
