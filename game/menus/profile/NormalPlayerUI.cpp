/*
 * Offers the character icons of the song data in a dropdown, and stores the name of the chosen
 * one. The positions in the dropdown equal those in avatarSprites, so an index is enough to find
 * the sprite. The song catalogue must be loaded before the first start.
 */
#include "game/menus/profile/NormalPlayerUI.h"

#include "engine/object/Describe.h"
#include "game/ads/AdsManager.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/DebugLog.h"
#include "game/levels/SongCatalog.h"
#include "game/progress/PlayerInfoController.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(NormalPlayerUI)
{
    FIELDS(dropdownAvatar)
    CALLABLE(UpdateAvatar)
}

static PlayerSettingStorage& Stored() { return ApplicationStorageFactory::Instance().PlayerSettingStorage; }

void NormalPlayerUI::OnStarted()
{
    if (avatarSprites.empty())
        avatarSprites = SongCatalog::ins->songData->CharacterIcons();
    std::vector<DropdownOption> options;
    for (const SpriteRef& sprite : avatarSprites)
        options.push_back({.picture = sprite});
    dropdownAvatar->SetOptions(std::move(options));
    ShowChosen();
    // Added after ShowChosen, so that selecting the stored avatar at the start doesn't reach this
    // handler.
    dropdownAvatar->changed.Add(this, [this](int index) { UpdateAvatar(index); });
}

void NormalPlayerUI::ShowChosen()
{
    const auto chosen =
        std::ranges::find(avatarSprites, Stored().GetAvatarId(), [](const SpriteRef& sprite) { return sprite->name; });
    // -1 selects nothing. It is used if the stored name belongs to no icon here, or if the list is
    // still empty.
    dropdownAvatar->SetValue(chosen == avatarSprites.end() ? -1 : int(chosen - avatarSprites.begin()));
}

void NormalPlayerUI::UpdateAvatar(int index)
{
    if (index < 0 || size_t(index) >= avatarSprites.size())
        return;
    const std::string& name = avatarSprites[size_t(index)]->name;
    if (name == Stored().GetAvatarId())
        return; // already stored, and only selected in the list by ShowChosen
    DebugLog::Log("UpdateAvatar " + name);
    // Stored before UpdatePlayerInfo, because displays such as PlayerNameButtonController read the
    // id from the storage.
    Stored().SetAvatarId(name);
    if (AdsManager::ins)
        AdsManager::ins->ShowAdsAndLoading(true);
    PlayerInfoController::Instance().UpdatePlayerInfo();
}

} // namespace rvx
