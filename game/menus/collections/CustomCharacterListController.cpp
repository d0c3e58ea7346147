/*
 * Lists the singers made on this device together with those of the server's list, and lets the
 * player use them in one of three roles. MakeItems builds the rows with a placeholder icon,
 * OnFrame starts one icon load for each visible singer, and ShowIcon passes the result to whatever
 * displays that singer. iconRoutines records which loads were started, so its entries decide
 * whether OnFrame tries again. The role lives in selectId, which switching the type changes before
 * the singer is selected again.
 */
#include "game/menus/collections/CustomCharacterListController.h"

#include "engine/object/Describe.h"
#include "game/content/characters/CharacterGif.h"
#include "game/content/characters/CustomCharacters.h"
#include "game/data/DebugLog.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/ui/dialogs/ToastManager.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(CustomCharacterListController)
{
    BASES(CharacterResourceCollectionController)
    FIELDS(spritesIcon, imgIconType, missingIcon)
    RUNTIME(characterTypeIndex)
    CALLABLE(OnSwitchCharacterType)
}

// The items of the list

CustomCharacterListController::Resources CustomCharacterListController::LoadCharacterList()
{
    Resources made;
    for (const std::string& id : CustomCharacters::Ids())
        if (auto data = CharacterGifData::LoadById(id))
            made.push_back(CharacterResource::CreateFromGifData(std::move(data), false));
        else
            DebugLog::LogWarning("The list leaves out the singer {}, because its file can't be read", id);
    return made;
}

CustomCharacterListController::Resources CustomCharacterListController::All()
{
    // The device's singers come first. Their files are read again and new resources are made on
    // each call, so the resources of two calls must not be compared with each other.
    Resources all = LoadCharacterList();
    std::ranges::copy(SelectedCharacterResource::Instance().customCharacters, std::back_inserter(all));
    return all;
}

CharacterSelect::Items CustomCharacterListController::MakeItems()
{
    // The new items may have no icons yet. If old entries stayed, OnFrame would take those singers
    // as already started and leave the placeholder.
    iconRoutines.clear();
    Items found;
    for (const AssetRef<CharacterResource>& one : All()) {
        found.emplace_back(one);
        // The item is already in the list, so its index is the size less one: the first item gets
        // 1 - 1 = 0.
        found.back().coin = CoinPrice(*one, int(found.size()) - 1);
        // The placeholder goes into the item only. In the resource it would count as a loaded
        // icon, and LoadIconRoutine would end at once.
        if (!found.back().sprite)
            found.back().sprite = missingIcon;
    }
    return found;
}

void CustomCharacterListController::OnSwitchCharacterType()
{
    static constexpr std::string_view prefixes[] = {CHARACTER_SELECT_ID_BF, CHARACTER_SELECT_ID_GF,
                                                    CHARACTER_SELECT_ID_OP};
    // With three icons the index runs 0, 1, 2 and then 0 again. With no icons it stays 0.
    if (++characterTypeIndex >= int(spritesIcon.size()))
        characterTypeIndex = 0;
    if (!spritesIcon.empty())
        imgIconType->SetSprite(spritesIcon[size_t(characterTypeIndex)]);
    // Keeps the index inside the three prefixes even if there are more icons: index 3 would still
    // give the opponent's.
    selectId = prefixes[std::min(characterTypeIndex, 2)];
    if (!selected.characterModel.empty())
        Select(selected);
}

// Icons

/// Loads the icons of the visible rows only, because the list can be long.
void CustomCharacterListController::OnFrame()
{
    for (int row = scroller->FirstVisible(); row <= scroller->LastVisible(); ++row)
        for (const size_t index : ItemsOf(row))
            if (const SelectionItem& item = items[index]; !iconRoutines.contains(item.characterModel))
                iconRoutines[item.characterModel] = Start(this, LoadIconRoutine(item));
}

/// Also uses the icon of the loaded preview in the list. If the singer still has no icon because its download has
/// failed, lets OnFrame try again.
Routine CustomCharacterListController::LoadPreviewRoutine(SelectionItem item)
{
    // The base routine must finish first, because previewObject is read below. It is null if no
    // live preview could be made.
    co_await CharacterResourceCollectionController::LoadPreviewRoutine(item);
    const Ref<Character> singer = previewObject ? previewObject->Get<Character>() : nullptr;
    if (singer && singer->icon && singer->icon != missingIcon)
        ShowIcon(item, singer->icon);
    // Only an ended load is forgotten. Erasing a running one would let OnFrame start a second load
    // for the same singer.
    const auto loading = iconRoutines.find(item.characterModel);
    if (!item.resource->iconSprite && loading != iconRoutines.end() && loading->second->IsDone())
        iconRoutines.erase(loading);
}

Routine CustomCharacterListController::LoadIconRoutine(SelectionItem item)
{
    // Other singers have no address here, so their routine ends without loading anything.
    const std::string url = item.resource->IsGifCharacter() ? item.resource->gifCharacterData->health_icon_url : "";
    if (item.resource->iconSprite || url.empty())
        co_return;
    // The callback holds its own copy of the item, because the list can be rebuilt before the
    // picture arrives.
    co_await CharacterGif::LoadPicture(
        url, [this, item](CharacterGif::TextureRef picture) { ShowIcon(item, CharacterGif::CutIcon(picture)); });
}

void CustomCharacterListController::ShowIcon(const SelectionItem& item, const SpriteRef& icon)
{
    // The resource, the list items, the visible cell and the selected item each hold the icon
    // separately, so all of them are updated. Items are matched by resource.
    item.resource->iconSprite = icon;
    for (SelectionItem& one : items)
        if (one.resource == item.resource)
            one.sprite = icon;
    if (const Ref<CharacterSelectCell> cell = VisibleCell(item.characterModel))
        cell->ShowSprite(icon);
    if (selected.resource != item.resource)
        return;
    selected.sprite = icon; // used again when the player changes the role
    if (imgCharacterAvatar)
        imgCharacterAvatar->SetSprite(icon);
}

// Using a singer

Routine CustomCharacterListController::UseCellRoutine(SelectionItem item)
{
    // The data is dereferenced below, so items without it end here.
    if (!item.resource || !item.resource->gifCharacterData)
        co_return;
    // Refused before the base routine runs, so nothing is stored for a role that the singer can't
    // take.
    if (item.resource->gifCharacterData->isGFOnly() && selectId != CHARACTER_SELECT_ID_GF) {
        TellPlayer("This character is GF only");
        co_return;
    }
    co_await CharacterResourceCollectionController::UseCellRoutine(item);
    SelectedCharacterResource::Instance().ResetSelectedCharacter();
    DebugLog::Log("OnCharacterUse: {} {} {} {} {} {}", item.characterModel, item.characterName,
                  item.characterDescription, item.coin, !IsUnlocked(item.characterModel),
                  InUseId() == item.characterModel);
}

/// If the singer can only be the partner, unlocks all three roles at once, so that players who bought it in another
/// role don't pay again.
void CustomCharacterListController::OnUnlocked(const SelectionItem& item)
{
    if (item.resource && item.resource->gifCharacterData && item.resource->gifCharacterData->isGFOnly())
        for (std::string_view role : {CHARACTER_SELECT_ID_BF, CHARACTER_SELECT_ID_GF, CHARACTER_SELECT_ID_OP})
            PlayerDataPrefs::SetUnlockFlag(role, item.characterModel, 1);
}

} // namespace rvx
