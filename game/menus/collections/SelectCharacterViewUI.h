/// The dressing room. Contains all lists of singers and looks, and shows one of them.
#pragma once

#include "game/menus/collections/CharacterResourceCollectionController.h"
#include "game/menus/collections/CosmeticLists.h"
#include "game/menus/collections/CustomCharacterListController.h"
#include "game/menus/collections/SongLists.h"

namespace rvx {

class SelectCharacterViewUI : public engine::Component {
public:
    using ObjectRef = engine::Ref<engine::Object>;

    void Describe(engine::Describer&);

    engine::Ref<CharacterResourceCollectionController> listBoyfriends, listGirlfriends, listOpponents;
    engine::Ref<CustomCharacterListController> listCustomCharacter;
    engine::Ref<ListNoteSelect> listNotes;
    engine::Ref<MapSelect> listMaps;
    engine::Ref<ListSongSelectController> listSongs;
    engine::Ref<HealthBarListController> listHealthBars;
    engine::Ref<TouchEffectListController> listTouchEffect;
    engine::Ref<ComboTextListController> listComboText;
    engine::Ref<ComboTextEachTurnListController> listComboTextEachTurn;
    engine::Ref<CountDownStartGameListController> countDownStartGame;

    std::vector<ObjectRef> listDisable; ///< hidden while the dressing room is open

    /// Opens the list that `ComingPlay::screenName` names, and clears that name. Otherwise opens the list that has
    /// the singer `ComingPlay::screenId`, or that of the player's singers.
    void Open();
    void OpenListBoyfriends() { OpenList(listBoyfriends); }
    void OpenListGirlfriends() { OpenList(listGirlfriends); }
    void OpenListOpponents() { OpenList(listOpponents); }
    void OpenListCustomCharacter() { OpenList(listCustomCharacter); }
    void OpenListNotes() { OpenList(listNotes); }
    void OpenListMaps() { OpenList(listMaps); }
    void OpenListSongs() { OpenList(listSongs); }
    void OpenListHealthBars() { OpenList(listHealthBars); }
    void OpenListTouchEffect() { OpenList(listTouchEffect); }
    void OpenListComboText() { OpenList(listComboText); }
    void OpenListComboTextEachTurn() { OpenList(listComboTextEachTurn); }
    void OpenListCountDownStartGame() { OpenList(countDownStartGame); }

    /// Shows `screen` again when the dressing room is closed.
    void ShowAfterwards(ObjectRef screen) { previous = screen; }
    void Close();

private:
    void OpenList(engine::Ref<CharacterSelect> list);

    engine::Ref<CharacterSelect> opened;
    ObjectRef previous;
};

} // namespace rvx
