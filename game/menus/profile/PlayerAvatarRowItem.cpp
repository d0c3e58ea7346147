/*
 * Shows a group of avatars in a row with a fixed number of items, and passes a press on to
 * SelectPlayerAvatarPopup. SetData keeps the group, and RefreshCellView writes it to the items, so
 * a row can be redrawn without new data.
 */
#include "game/menus/profile/PlayerAvatarRowItem.h"

#include "engine/object/Describe.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/menus/profile/SelectPlayerAvatarPopup.h"
#include "game/ui/Palette.h"

namespace rvx {

using namespace engine;

DESCRIBE_ENUM(AvatarItemType, Normal, Custom, SelectCustom)
DESCRIBE(PlayerAvatarItem)
{
    FIELDS(avatarImg, borderImg, selectButton)
    RUNTIME(id, type)
    CALLABLE(OnClickSelectAvatar)
}
DESCRIBE(PlayerAvatarRowItem)
{
    BASES(CellView)
    FIELDS(playerAvatarItems)
}

namespace {

constexpr Color SelectedBorder{1, 0.92156863f, 0.015686275f, 1};
constexpr Color OtherBorder{0.455f, 0.314f, 0.784f, 1}; ///< calm, so that the frame of the arrow keys stands out

} // namespace

void PlayerAvatarItem::SetInfo(const AvatarEntry& entry)
{
    const std::string stored = ApplicationStorageFactory::Instance().PlayerSettingStorage.GetAvatarId();
    // Compares with the storage at each refresh and doesn't use the entry's isSelected, which may
    // be out of date after another choice.
    SetInfo(entry.id, entry.sprite, stored == entry.id, entry.type);
}

void PlayerAvatarItem::SetInfo(const std::string& newId, SpriteRef sprite, bool isSelected, AvatarItemType newType)
{
    id = newId;
    type = newType;
    avatarImg->SetSprite(std::move(sprite));
    // Set for both kinds, because an item that is used again may still have the colour of its last
    // entry.
    avatarImg->color = type == AvatarItemType::SelectCustom ? Palette::Mint : Color{};
    UpdateState(isSelected);
}

void PlayerAvatarItem::UpdateState(bool isSelected)
{
    selectButton->SetActive(!isSelected);
    borderImg->color = isSelected ? SelectedBorder : OtherBorder;
}

void PlayerAvatarItem::OnClickSelectAvatar()
{
    // An item of this type stands for an action, so its id isn't passed on as a choice.
    if (type == AvatarItemType::SelectCustom)
        SelectPlayerAvatarPopup::ins->OnSelectCustomAvatar();
    else
        SelectPlayerAvatarPopup::ins->OnSelectAvatar(*this);
}

void PlayerAvatarRowItem::SetData(AvatarGroup group)
{
    avatarGroup = std::move(group);
    RefreshCellView();
}

void PlayerAvatarRowItem::RefreshCellView()
{
    for (size_t i = 0; i < playerAvatarItems.size(); ++i) {
        // With 4 items and 3 entries, the last item is hidden, and a later group of 4 shows it
        // again. Entries beyond the number of items aren't shown, so a group must not be longer
        // than the row.
        const bool isUsed = i < avatarGroup.entries.size();
        playerAvatarItems[i]->GetObject().SetActive(isUsed);
        if (isUsed)
            playerAvatarItems[i]->SetInfo(avatarGroup.entries[i]);
    }
}

} // namespace rvx
