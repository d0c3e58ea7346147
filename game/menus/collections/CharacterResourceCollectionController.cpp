/*
 * Adapts the general selection screen to the singers of one role. MakeItems turns a collection
 * into the list and gives some singers a price, the preview methods add skills and place the
 * loaded singer, and UseCellRoutine hands the chosen singer to SelectedCharacterResource. The base
 * class decides when these run, and selectId tells the role.
 */
#include "game/menus/collections/CharacterResourceCollectionController.h"

#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/GameConfig.h"
#include "game/data/RisingPrice.h"
#include "game/ui/dialogs/CommonPopup.h"

namespace rvx {

using namespace engine;

DESCRIBE(CharacterResourceCollectionController)
{
    BASES(CharacterSelect)
    FIELDS(collectionResourcePath, skillContainer)
}

// The items of the list

int CharacterResourceCollectionController::CoinPrice(const CharacterResource& resource, int place)
{
    const int step = GameConfig::NUM_CHARACTER_BEFORE_CHARACTER_MUST_UNLOCK_BY_COIN;
    // The place counts from 0, and the first singer costs no coins. With a step of 5, the places
    // 5, 10 and 15 would have a price. The test for a step of 0 must stand before the remainder,
    // which would otherwise divide by zero.
    if (GameConfig::IS_COIN_SYSTEM_ENABLED < 1 || !resource.canUnlockByAds || place < 1 || step == 0 || place % step)
        return 0;
    return RisingPrice{step, GameConfig::NUM_COIN_UNLOCK_CHARACTER_DEFAULT,
                       GameConfig::NUM_COIN_INCREASE_FOR_EACH_CHARACTER_NEED_UNLOCK,
                       GameConfig::MAX_COIN_NEED_TO_UNLOCK_CHARACTER}
        .At(place);
}

CharacterSelect::Items CharacterResourceCollectionController::MakeItems()
{
    // Without a slash, rfind returns npos, and adding 1 gives 0, so the whole path is the name.
    const std::string name = collectionResourcePath.substr(collectionResourcePath.rfind('/') + 1);
    const auto collection = SelectedCharacterResource::Instance().GetCollection(name);
    Items found;
    if (!collection)
        return found;
    // Singers that can't be had at present are left out, unless the player has already unlocked
    // them.
    for (const AssetRef<CharacterResource>& one : collection->characterResources)
        if (one && (one->canUnlockByAds || one->IsAvaiable() || IsUnlocked(one->Id()))) {
            found.emplace_back(one);
            // The place is the index among the singers kept so far, so those left out don't shift
            // the prices.
            found.back().coin = CoinPrice(*one, int(found.size()) - 1);
        }
    return found;
}

std::string_view CharacterResourceCollectionController::GuideText() const
{
    return IsOnlyWonInEvent() ? "This character is received from event only!" : "";
}

// Previews

Routine CharacterResourceCollectionController::LoadPreviewRoutine(SelectionItem item)
{
    // Skills appear even for a locked singer, for whom the avatar may replace the full preview.
    ShowSkills(item);
    if (IsUnlocked(item.characterModel) ||
        (GameConfig::ENABLE_DOWNLOAD_CHARACTER_BUTTON >= 1 && item.resource->IsDownloaded()))
        return CharacterSelect::LoadPreviewRoutine(std::move(item));
    ShowAvatar(item);
    return {};
}

void CharacterResourceCollectionController::ShowSkills(const SelectionItem& item)
{
    if (!skillContainer)
        return;
    skillContainer->Show(item.resource->Skills(), false, [](const BaseSkill& skill) {
        CommonPopup::ins()->ShowWithIcon(Translated(skill.Name()), skill.Information(), skill.Icon(), Translated("OK"),
                                         [] { CommonPopup::ins()->Hide(); });
    });
}

void CharacterResourceCollectionController::SetupPreview(ObjectRef preview, SelectionItem item)
{
    CharacterSelect::SetupPreview(preview, std::move(item));
    Ref<Character> singer = preview->Get<Character>();
    if (!singer)
        return;
    const bool isPartner = selectId == CHARACTER_SELECT_ID_GF, isOpponent = selectId == CHARACTER_SELECT_ID_OP;
    // True for a boyfriend prefab shown as opponent and for another prefab shown as the player's
    // singer. It is false if prefab and role agree, and for the partner.
    singer->ResetScale(!isPartner && singer->isBoyfriendPrefab == isOpponent);
    singer->SetSortingOrder(isPartner ? 10 : 20);
    if (singer->footTranform)
        singer->SetPosition(tCharacterShow->transform.Position());
    // Ends a jump that the previous singer may have left on this shared transform, so that two
    // don't move it at once.
    KillTweens(tCharacterShow);
    Jump(tCharacterShow, {}, 1, 1, 0.5f);
}

void CharacterResourceCollectionController::OnReselectCell()
{
    // Needs a preview; OnCellClick tests previewObject before it calls this.
    if (Ref<Character> singer = previewObject->Get<Character>())
        singer->RandomAction();
}

void CharacterResourceCollectionController::OnDisabled()
{
    CharacterSelect::OnDisabled();
    if (skillContainer)
        skillContainer->Clear();
}

// Using a singer

Routine CharacterResourceCollectionController::UseCellRoutine(SelectionItem item)
{
    // Copied before the wait, so that the check and the choice below use the role for which the
    // call began.
    const std::string role = selectId;
    co_await CharacterSelect::UseCellRoutine(item);
    if (InUseId(role) != item.characterModel)
        co_return; // the download failed, so the previous singer stays in use
    SelectedCharacterResource& chosen = SelectedCharacterResource::Instance();
    if (role == CHARACTER_SELECT_ID_BF)
        chosen.SetBoyfriend(CharacterResourceLoader::ForBoyfriend(item.resource));
    else if (role == CHARACTER_SELECT_ID_GF)
        chosen.SetGirlfriend(CharacterResourceLoader::ForGirlfriend(item.resource));
    else if (role == CHARACTER_SELECT_ID_OP)
        chosen.SetOpponent(CharacterResourceLoader::ForOpponent(item.resource));
}

void CharacterResourceCollectionController::Reset()
{
    // The base class resets its own part first, then the chosen singers are reset as well.
    CharacterSelect::Reset();
    SelectedCharacterResource::Instance().ResetSelectedCharacter();
}

} // namespace rvx
