/// The bar below the song list, with boosts for the next play, and buttons for the lists of singers and looks.
#pragma once

#include "game/menus/boosts/BoostItem.h"
#include "game/menus/collections/SelectCharacterViewUI.h"
#include "game/ui/layout/OtherPlace.h"

namespace rvx {

class BoostItemUI : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::vector<engine::Ref<BoostItem>> boostItems;
    OtherPlace songsAlone; ///< where the songs lie in a mode without boosts

    void OnClickListBoyfriends() { OpenList(&SelectCharacterViewUI::OpenListBoyfriends); }
    void OnClickListNotes() { OpenList(&SelectCharacterViewUI::OpenListNotes); }
    void OnClickListMaps() { OpenList(&SelectCharacterViewUI::OpenListMaps); }
    void OnClickListSongs() { OpenList(&SelectCharacterViewUI::OpenListSongs); }
    void OnClickListHealthBars() { OpenList(&SelectCharacterViewUI::OpenListHealthBars); }
    void OnClickTouchEffectButton() { OpenList(&SelectCharacterViewUI::OpenListTouchEffect); }
    void OnClickComboTextButton() { OpenList(&SelectCharacterViewUI::OpenListComboText); }
    void OnClickComboTextEachTurnButton() { OpenList(&SelectCharacterViewUI::OpenListComboTextEachTurn); }
    void OnClickCountDownButton() { OpenList(&SelectCharacterViewUI::OpenListCountDownStartGame); }

    void OnEnabled() override;
    void OnStarted() override;

private:
    void OpenList(void (SelectCharacterViewUI::*open)());
};

} // namespace rvx
