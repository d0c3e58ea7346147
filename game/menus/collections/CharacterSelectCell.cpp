/*
 * Shows the items of a selection list and passes clicks back to the list. Show copies an item into
 * the cell, fills the picture and the name, and ends with RefreshCellView, which updates the
 * download widgets and has the list update the cell's state. A row of several cells forwards this
 * work to its inner cells, each of which holds one item and talks to the list itself.
 */
#include "game/menus/collections/CharacterSelectCell.h"

#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "game/content/downloads/DownloadManager.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/GameConfig.h"
#include "game/menus/collections/CharacterSelect.h"

namespace rvx {

using namespace engine;

DESCRIBE(CharacterSelectCell)
{
    BASES(CellView)
    FIELDS(image, txtName, gLock, gSelect, gInUse, downloadButton, iconLoading, onUnlock)
    RUNTIME(characterModel, coin, isLock, isSelect, isInUse)
    CALLABLE(OnClick, OnClickDownloadButton)
}

DESCRIBE(CharacterSelectCellMulti)
{
    BASES(CharacterSelectCell)
    FIELDS(cells)
}

SelectionItem::SelectionItem(AssetRef<CharacterResource> from)
    : characterModel(from->Id()), characterName(Translated(from->GetDisplayName())), sprite(from->Icon()),
      coin(GameConfig::IS_COIN_SYSTEM_ENABLED >= 1 ? from->coin : 0), eventId(from->avaiableInEventId),
      canUnlockByAds(from->canUnlockByAds), resource(std::move(from))
{}

void CharacterSelectCell::Show(Ref<CharacterSelect> list, std::span<const SelectionItem> items)
{
    BGSelect = list;
    // Replaces only the item part of the cell; its widgets and flags stay. `items` must not be
    // empty.
    static_cast<SelectionItem&>(*this) = items.front();
    ShowSprite(sprite);
    if (txtName)
        txtName->SetText(characterName);
    RefreshCellView();
}

void CharacterSelectCell::ShowSprite(const SpriteRef& icon)
{
    sprite = icon;
    if (image && sprite) {
        image->sprite = sprite;
        image->preserveAspect = true;
    }
}

void CharacterSelectCell::ShowDownloadState()
{
    // A template without a download button gets no loading icon either; one that has the button
    // must have both. For items without a resource, both stay hidden.
    if (!downloadButton)
        return;
    const Ref<DownloadManager> downloads = DownloadManager::Instance;
    downloadButton->SetActive(GameConfig::ENABLE_DOWNLOAD_CHARACTER_BUTTON >= 1 && downloads && resource &&
                              !resource->IsDownloaded());
    iconLoading->SetActive(downloads && resource && downloads->IsDownloadingCharacter(*resource));
    if (downloads && resource) // another list may start a download of the same item
        downloads->Watch(this, [this] { ShowDownloadState(); });
}

void CharacterSelectCell::OnClickDownloadButton()
{
    DownloadManager::Instance->DownloadCharacter(resource, {}, {});
    ShowDownloadState();
}

void CharacterSelectCell::RefreshCellView()
{
    ShowDownloadState();
    if (BGSelect)
        BGSelect->UpdateStateCell(*this);
}

void CharacterSelectCell::UpdateStatus(bool locked, std::string_view selectedId, bool inUse)
{
    isLock = locked;
    isSelect = selectedId == characterModel;
    isInUse = inUse;
    gLock->SetActive(isLock);
    gSelect->SetActive(isSelect);
    gInUse->SetActive(isInUse);
}

Ref<CharacterSelectCell> CharacterSelectCell::Find(std::string_view id)
{
    return id == characterModel ? this : Ref<CharacterSelectCell>();
}

void CharacterSelectCell::OnClick()
{
    if (BGSelect)
        BGSelect->OnCellClick(*this);
}

void CharacterSelectCell::OnUnlock()
{
    onUnlock();
    if (!image)
        return;
    // A punch that is cut off halfway would leave the picture at an odd size, so the scale is
    // reset before the next one starts.
    KillTweens(image);
    image->GetTransform().SetLocalScale({1, 1, 1});
    PunchScale(image, {0.4f, 0.4f, 0}, 0.5f).Delay(0.3f);
}

void CharacterSelectCellMulti::Show(Ref<CharacterSelect> list, std::span<const SelectionItem> items)
{
    // With three cells and two items, the first two cells get one item each and the third is
    // hidden. The row's own item isn't filled, so Find and RefreshCellView have to go through the
    // inner cells.
    for (size_t i = 0; i < cells.size(); ++i) {
        cells[i]->GetObject().SetActive(i < items.size());
        if (i < items.size())
            cells[i]->Show(list, items.subspan(i, 1));
    }
}

Ref<CharacterSelectCell> CharacterSelectCellMulti::Find(std::string_view id)
{
    // A hidden cell may still hold an item from an earlier use, which must not be found here.
    for (const Ref<CharacterSelectCell>& cell : cells)
        if (cell->GetObject().IsActive() && cell->Find(id))
            return cell;
    return {};
}

void CharacterSelectCellMulti::RefreshCellView()
{
    for (const Ref<CharacterSelectCell>& cell : cells)
        if (cell->GetObject().IsActive())
            cell->RefreshCellView();
}

} // namespace rvx
