/// The cells in lists of singers and looks: one item each, or a row of several.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/List.h"
#include "game/content/characters/CharacterResource.h"

#include <span>

namespace rvx {

class CharacterSelect;

/// An item that players can select. The list keeps a copy of the selected one, because its cell may show another item
/// after scrolling.
struct SelectionItem {
    std::string characterModel; ///< the id
    std::string characterName, characterDescription;
    engine::SpriteRef sprite;
    int coin = 0;        ///< the price; if below 1, an advertisement or an event unlocks the item
    std::string eventId; ///< the event in which players get the item
    bool canUnlockByAds = true;
    engine::AssetRef<CharacterResource> resource; ///< null for songs and stages

    SelectionItem() = default;
    explicit SelectionItem(engine::AssetRef<CharacterResource> resource);
};

class CharacterSelectCell : public engine::CellView, public SelectionItem {
public:
    void Describe(engine::Describer&);

    engine::Ref<CharacterSelect> BGSelect; ///< the list that the cell belongs to
    engine::Ref<engine::Image> image;
    engine::Ref<engine::Label> txtName;
    engine::Ref<engine::Object> gLock, gSelect, gInUse;
    /// The first one is shown if the item isn't downloaded, the second one during its download.
    engine::Ref<engine::Object> downloadButton, iconLoading;
    bool isLock = false, isSelect = false, isInUse = false;
    engine::Event<> onUnlock;

    virtual size_t Capacity() const { return 1; }
    virtual void Show(engine::Ref<CharacterSelect> list, std::span<const SelectionItem> items);
    void ShowSprite(const engine::SpriteRef& icon);
    void UpdateStatus(bool locked, std::string_view selectedId, bool inUse);
    virtual engine::Ref<CharacterSelectCell> Find(std::string_view id);
    void OnClick();
    void OnClickDownloadButton();
    void OnUnlock();

    void RefreshCellView() override;

private:
    void ShowDownloadState();
};

/// A row of cells side by side. The last row of a list may fill only some of them.
class CharacterSelectCellMulti : public CharacterSelectCell {
public:
    void Describe(engine::Describer&);

    std::vector<engine::Ref<CharacterSelectCell>> cells;

    size_t Capacity() const override { return cells.size(); }
    void Show(engine::Ref<CharacterSelect> list, std::span<const SelectionItem> items) override;
    engine::Ref<CharacterSelectCell> Find(std::string_view id) override;
    void RefreshCellView() override;
};

} // namespace rvx
