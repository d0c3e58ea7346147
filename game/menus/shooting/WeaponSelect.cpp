/*
 * Keeps a row of weapon cells in step with the stored settings, and shows the selected weapon in a
 * singer's hand. The settings hold the unlocked weapons and the one in use by id, and the flags in
 * the cells are copies that UpdateState refreshes. A click sets selectedCell, then UpdateState
 * must run before ShowChoice, which picks the buttons by these flags. Advertisements and coins
 * both lead to OnCellUnlock, which stores the unlock and then puts the weapon in use.
 */
#include "game/menus/shooting/WeaponSelect.h"

#include "engine/app/Analytics.h"
#include "engine/base/Settings.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/ui/InterfaceTweens.h"
#include "game/ads/AdsManager.h"
#include "game/core/TextUtil.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerProperty.h"
#include "game/progress/Purchases.h"
#include "game/ui/dialogs/ToastManager.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(WeaponProperty) { FIELDS(scale, offsetPosition, offsetRotation, offsetScale, description) }
DESCRIBE(WeaponSelectCell)
{
    FIELDS(BGSelect, gLock, gSelect, gInUse, weaponModel, coin)
    RUNTIME(isLock, isSelect, isInUse)
    CALLABLE(OnClick)
}
DESCRIBE(WeaponSelect)
{
    FIELDS(listDefault, tParentIcon, tWeaponShow, gButtonUse, gButtonUnlockAds, gButtonUnlockCoin, tCoinNumber, tName)
    FIELDS(scrollRect)
    RUNTIME(selectedCell)
    CALLABLE(Open, Close, OnPreviewUse, OnPreviewUnlockWithAds, OnUnlockWithCoin)
}

static std::string ReadableName(std::string name)
{
    // The name is passed by value, so the id in the cell keeps its hyphens: "ice-sword" is only
    // shown as "ice sword".
    std::ranges::replace(name, '-', ' ');
    return name;
}

// The cells

void WeaponSelectCell::Init(Ref<WeaponSelect> panel, ObjectRef model)
{
    BGSelect = panel;
    weaponModel = model;
}

void WeaponSelectCell::OnClick() { BGSelect->OnCellClick(this); }

void WeaponSelectCell::UpdateStatus(bool locked, bool selected, bool inUse)
{
    // Each call stores the flag and shows its mark with the same value, so the two can't differ.
    // The single = is an assignment and not a comparison.
    gLock->SetActive(isLock = locked);
    gSelect->SetActive(isSelect = selected);
    gInUse->SetActive(isInUse = inUse);
}

std::string WeaponSelectCell::GetDisplayName() const
{
    // The finished readable name is what gets translated, so translations must be listed under
    // that name and not under the id.
    return Translated(TextUtil::UppercaseFirstLetter(ReadableName(GetId())));
}

// Stored state

static std::string UnlockKey(const std::string& id) { return "UnlockWeapon" + id; }
// A single key holds one id, so putting a weapon in use replaces the previous one. Unlocks have a
// key for each weapon instead.
static const char* const InUseKey = "InUseWeapon";

std::vector<WeaponSelect::CellRef> WeaponSelect::Cells() const
{
    std::vector<CellRef> cells;
    // The row is read again on each call, so no list has to be updated when cells are added or
    // hidden.
    for (size_t i = 0; i < tParentIcon->ChildCount(); ++i)
        if (const CellRef cell = tParentIcon->Child(i)->Get<WeaponSelectCell>(); cell && cell->GetObject().IsActive())
            cells.push_back(cell);
    return cells;
}

/// Returns the weapon in use. At first, this is the first one in the row.
std::string WeaponSelect::IdInUse() const
{
    // This takes the first child even if it is inactive, unlike Cells(). It serves only as the
    // default while no weapon is stored.
    const CellRef first = tParentIcon->ChildCount() > 0 ? tParentIcon->Child(0)->Get<WeaponSelectCell>() : nullptr;
    return StoredSettings().GetText(InUseKey, first ? first->GetId() : "");
}

WeaponSelect::ObjectRef WeaponSelect::GetWeapon() const
{
    // The selected weapon comes first, even if it is still locked or not in use. The stored one
    // counts only while nothing is selected, and the result is null if no active cell has its id.
    if (selectedCell)
        return selectedCell->weaponModel;
    for (const CellRef& cell : Cells())
        if (cell->GetId() == IdInUse())
            return cell->weaponModel;
    return {};
}

// The panel

void WeaponSelect::Open()
{
    GetObject().SetActive(true);
    // The rest runs only on the first opening. Later ones show the panel with the selection it
    // had.
    if (std::exchange(isInitialized, true))
        return;
    // The default weapons get the same stored mark as bought ones, so UpdateState needs only one
    // test. This has to come before it.
    for (const std::string& id : listDefault)
        StoredSettings().SetInt(UnlockKey(id), 1);
    if (GameConfig::IS_COIN_SYSTEM_ENABLED < 1) // the player has no coins
        for (const CellRef& cell : Cells())
            cell->coin = 0;
    UpdateState();
    if (selectedCell) {
        OnCellClick(selectedCell);
        // This also stores the weapon, so the first one in the row, which was only a default until
        // now, becomes the stored choice.
        OnWeaponUse(selectedCell);
    }
    ScrollTo(scrollRect, {0, scrollRect->VerticalPosition()}, 1);
}

void WeaponSelect::Close()
{
    GetObject().SetActive(false);
    if (AdsManager::ins)
        AdsManager::ins->ShowAdsAndLoading(false);
}

void WeaponSelect::UpdateState()
{
    const std::string inUse = IdInUse();
    for (const CellRef& cell : Cells()) {
        const std::string& id = cell->GetId();
        const bool isOpen = StoredSettings().GetInt(UnlockKey(id), 0) != 0;
        cell->UpdateStatus(!isOpen, selectedCell && selectedCell->GetId() == id, inUse == id);
        // With nothing selected, the weapon in use becomes the selection. Its cell has already
        // been updated at this point, so its mark of selection appears with the next UpdateState,
        // which Open causes through OnCellClick.
        if (inUse == id && !selectedCell)
            selectedCell = cell;
    }
}

void WeaponSelect::OnCellClick(CellRef cell)
{
    selectedCell = cell;
    UpdateState();
    ShowChoice();
}

void WeaponSelect::ShowChoice()
{
    const WeaponSelectCell& cell = *selectedCell;
    // At most one of the three buttons is visible. A locked weapon with price 0 offers the
    // advertisement, a locked one with price 300 the coins, an unlocked one its use, and the one
    // in use nothing. selectedCell must not be null here.
    gButtonUnlockAds->SetActive(cell.isLock && cell.coin < 1);
    gButtonUnlockCoin->SetActive(cell.isLock && cell.coin > 0);
    gButtonUse->SetActive(!cell.isLock && !cell.isInUse);
    if (tName)
        tName->SetText(cell.GetDisplayName());
    if (tCoinNumber)
        tCoinNumber->SetText(std::to_string(cell.coin));
    ShowInHand();
}

/// Puts the selected weapon into the singer's hand. Its size and place depend on both the singer and the weapon.
void WeaponSelect::ShowInHand()
{
    const Ref<PlayerProperty> holder = tWeaponShow ? tWeaponShow->GetInChildren<PlayerProperty>() : nullptr;
    if (!holder)
        return;
    // The previous model is removed first, so that the hand holds only one.
    if (shownWeapon)
        Destroy(shownWeapon);
    shownWeapon = Instantiate(selectedCell->weaponModel, &holder->GetObject());
    const Ref<WeaponProperty> own = shownWeapon->Get<WeaponProperty>();
    // A model without a WeaponProperty of its own uses these default values, so its scale factors
    // are 1.
    const WeaponProperty usual;
    const WeaponProperty& lies = own ? *own : usual;
    shownWeapon->transform.SetLocalPosition(holder->offsetPosition + lies.offsetPosition);
    shownWeapon->transform.SetLocalRotation(lies.offsetRotation);
    // The scales are multiplied: a singer's 2 and a weapon's 1.5 give 3, and an offsetScale of {1,
    // 1, 2} then gives {3, 3, 6}. The positions are added, while the rotation comes from the
    // weapon alone.
    shownWeapon->transform.SetLocalScale(lies.offsetScale * (holder->scale * lies.scale));
}

void WeaponSelect::OnWeaponUse(CellRef cell)
{
    if (cell)
        selectedCell = cell;
    if (!selectedCell)
        return;
    // The id is stored before UpdateState reads it. ShowChoice then finds isInUse set and hides
    // the button for using the weapon.
    StoredSettings().SetText(InUseKey, selectedCell->GetId());
    UpdateState();
    ShowChoice();
}

void WeaponSelect::OnPreviewUse()
{
    if (!selectedCell)
        return;
    OnWeaponUse(selectedCell);
    Analytics::Design("Game:WeaponSelect:" + selectedCell->GetId(), 1);
}

// Unlocking

void WeaponSelect::OnCellUnlock(CellRef cell, bool use)
{
    if (!cell)
        cell = selectedCell;
    if (!cell)
        return;
    // The unlock must be stored before OnWeaponUse, because UpdateState reads the lock from the
    // settings. If `use` is false, the cells aren't refreshed here.
    StoredSettings().SetInt(UnlockKey(cell->GetId()), 1);
    StoredSettings().Save();
    if (use)
        OnWeaponUse(cell);
    Analytics::Design("Game:WeaponUnlock:" + cell->GetId(), 1);
}

/// Unlocks the weapon that was selected when the advertisement started, even if another one is selected by now.
void WeaponSelect::OnPreviewUnlockWithAds()
{
    if (AdsManager::ins)
        AdsManager::ins->ShowRewardedAd({this, [this, cell = selectedCell] { OnCellUnlock(cell, true); }},
                                        {this, TellNoAds}, {}, true);
    else
        TellNoAds();
}

void WeaponSelect::OnUnlockWithCoin()
{
    if (!selectedCell || !selectedCell->isLock)
        return;
    // The cell is captured when the question is asked, so a later selection doesn't change what is
    // bought. Its lock is read again after the answer, because it may have been unlocked in the
    // meantime. The inner function captures by reference, so it may only be called while
    // BuyForCoins runs.
    AskToBuy(
        selectedCell->GetDisplayName(), "Buy this for {0} coins?", selectedCell->coin, this,
        [this, cell = selectedCell] { BuyForCoins(cell->coin, !cell->isLock, [&] { OnCellUnlock(cell, true); }); });
}

} // namespace rvx
