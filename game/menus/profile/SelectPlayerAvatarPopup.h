/// The dialog in which players choose their avatar from the pictures of all singers. It has a search field.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/List.h"
#include "game/menus/profile/AvatarEntry.h"

namespace rvx {

class PlayerAvatarItem;
class PlayerAvatarRowItem;

class SelectPlayerAvatarPopup : public engine::Component, public engine::ListSource {
public:
    void Describe(engine::Describer&);

    static inline engine::Ref<SelectPlayerAvatarPopup> ins;

    engine::Ref<engine::Image> imgAvatar; ///< shows the chosen picture
    engine::Ref<PlayerAvatarRowItem> playerAvatarRowItemTemplate;
    engine::Ref<engine::List> scroller;
    engine::Ref<engine::InputField> searchInputField;

    std::vector<AvatarGroup> allRows, shownRows;

    void Open() { GetObject().SetActive(true); }
    void OnSelectAvatar(PlayerAvatarItem& item);
    void OnSelectCustomAvatar() {} ///< not used yet: no entry has this type
    void OnSearchValueChanged();

    int GetNumberOfCells(engine::List&) override { return int(shownRows.size()); }
    float GetCellViewSize(engine::List&, int) override { return 280; }
    engine::Ref<engine::CellView> GetCellView(engine::List& list, int dataIndex, int cellIndex) override;

    void OnCreated() override { ins = this; }
    void OnStarted() override;
};

} // namespace rvx
