/*
 * Groups the character pictures into rows of four, filters them by a search text and stores the
 * picked one. OnStarted builds allRows once, and the list reads only shownRows, so clearing the
 * search can bring back the full set without grouping it again. Code that changes shownRows must
 * also reload the list, because the number of cells comes from its size.
 */
#include "game/menus/profile/SelectPlayerAvatarPopup.h"

#include "engine/base/Unicode.h"
#include "engine/object/Describe.h"
#include "game/ads/AdsManager.h"
#include "game/core/language/Searching.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/levels/SongCatalog.h"
#include "game/menus/profile/PlayerAvatarRowItem.h"
#include "game/progress/PlayerInfoController.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(SelectPlayerAvatarPopup)
{
    FIELDS(imgAvatar, playerAvatarRowItemTemplate, scroller, searchInputField)
    CALLABLE(Open, OnSearchValueChanged)
}

static PlayerSettingStorage& Stored() { return ApplicationStorageFactory::Instance().PlayerSettingStorage; }

static std::vector<AvatarGroup> RowsOf(const std::vector<SpriteRef>& icons)
{
    constexpr size_t RowLength = 4;
    const std::string chosen = Stored().GetAvatarId();
    std::vector<AvatarGroup> rows;
    for (const SpriteRef& icon : icons) {
        // Ten icons give rows of 4, 4 and 2. The test for an empty vector comes first because
        // back() needs an element.
        if (rows.empty() || rows.back().entries.size() == RowLength)
            rows.emplace_back();
        rows.back().entries.push_back({icon->name, icon, icon->name == chosen});
    }
    return rows;
}

void SelectPlayerAvatarPopup::OnStarted()
{
    allRows = RowsOf(SongCatalog::ins->songData->CharacterIcons());
    shownRows = allRows;
    scroller->SetSource(this);
}

void SelectPlayerAvatarPopup::OnSearchValueChanged()
{
    const std::string key = ToLower(searchInputField->Text());
    if (key.empty()) {
        shownRows = allRows;
        return scroller->Reload();
    }
    std::vector<SpriteRef> found;
    for (const CharacterAvatarData& icon : SongCatalog::ins->songData->CharacterIconDatas()) {
        // One matching field is enough, so a song's name or singer also finds its pictures.
        const std::string* fields[] = {&icon.id, &icon.songId, &icon.songName, &icon.singer, &icon.weekId, &icon.modId};
        const auto matches = [&](const std::string* field) { return IsFoundBy(key, *field); };
        if (std::ranges::any_of(fields, matches))
            found.push_back(icon.sprite);
    }
    shownRows = RowsOf(found);
    scroller->Reload();
}

Ref<CellView> SelectPlayerAvatarPopup::GetCellView(List& list, int dataIndex, int)
{
    Ref<PlayerAvatarRowItem> row = list.Take(playerAvatarRowItemTemplate).As<PlayerAvatarRowItem>();
    // dataIndex counts rows of up to four pictures, not single pictures.
    row->SetData(shownRows[size_t(dataIndex)]);
    return row;
}

void SelectPlayerAvatarPopup::OnSelectAvatar(PlayerAvatarItem& item)
{
    // Stored before the cells and the player info are updated, so that code reading the setting
    // from there gets the new id.
    Stored().SetAvatarId(item.id);
    if (AdsManager::ins)
        AdsManager::ins->ShowAdsAndLoading(true);
    if (imgAvatar)
        imgAvatar->SetSprite(item.avatarImg->sprite);
    scroller->RefreshVisible();
    GetObject().SetActive(false);
    PlayerInfoController::Instance().UpdatePlayerInfo();
}

} // namespace rvx
