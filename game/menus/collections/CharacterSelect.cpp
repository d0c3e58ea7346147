/*
 * Runs a screen on which items are searched, previewed, unlocked and put to use. MakeItems
 * supplies the items, shown holds the indexes of those that match the search, and the scroller
 * asks for rows made from these. A click leads through OnCellClick to Select, which stores the
 * item and starts a routine for texts, buttons and preview. Unlocks and the item in use are read
 * from stored data under selectId, so that each list has its own.
 */
#include "game/menus/collections/CharacterSelect.h"

#include "engine/base/Settings.h"
#include "engine/base/Unicode.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "game/ads/AdsManager.h"
#include "game/core/language/Searching.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ComingPlay.h"
#include "game/ui/loading/SmallLoadingUI.h"

#include <algorithm>

namespace rvx {

using namespace engine;

constexpr double DoubleClickTime = 0.5; // seconds between the two clicks

DESCRIBE(CharacterSelect)
{
    FIELDS(selectId, listSpriteDefault, isResetPosition, customScale, tCharacterShow, gCharacterAvatar)
    FIELDS(imgCharacterAvatar, gButtonUse, gButtonUnlockAds, gButtonUnlockCoin, unlockAdsText, unlockAdsIcon)
    FIELDS(gButtonVoice, tCoinNumber, tName, tDescription, guideText, scroller, cellView, searchInputField)
    FIELDS(tabCharacter, nextButton, onCharacterChange, onUnlockCharacter)
    RUNTIME(previewObject)
    CALLABLE(Close, OnPreviewUse, OnUnlockWithCoin, OnPreviewUnlockWithAds, OnSearchValueChanged, Reset)
}

// Opening and closing

void CharacterSelect::Open()
{
    if (tabCharacter)
        tabCharacter->setActive(true);
    GetObject().SetActive(true);
}

void CharacterSelect::Open(OwnedCall next)
{
    onNext = std::move(next);
    // The button's handler calls onNext without a test, so the button is hidden if there is
    // nothing to call.
    if (nextButton)
        nextButton->GetObject().SetActive(bool(onNext));
    Open();
}

void CharacterSelect::Close()
{
    GetObject().SetActive(false);
    if (AdsManager::ins)
        AdsManager::ins->ShowAdsAndLoading(false);
}

void CharacterSelect::OnEnabled()
{
    if (!isInitialized)
        InitializeSelection();
    // Before the first start isFilled is false, and OnStarted does the filling. Later visits fill
    // the list here.
    if (isFilled)
        Refill();
}

/// Fills the list again, because items may have been added since the last visit, or the language changed.
void CharacterSelect::Refill()
{
    // Replaces the items, so the indexes in shown and earlier pointers from FindItem no longer
    // hold. The search on the next line rebuilds the indexes.
    items = MakeItems();
    OnSearchValueChanged();
    // An item wanted by a banner goes before the one selected last, and that one before the first
    // of the list.
    const SelectionItem* next = TakeWanted();
    if (!next)
        next = FindItem(selected.characterModel);
    if (!next && !items.empty())
        next = &items.front(); // the selected item is no longer offered
    // Cleared after the search for the old selection, which still needs its id. If the list is
    // empty, nothing stays selected.
    selected = {};
    if (!next)
        return;
    Select(*next);
    JumpToSelected();
}

/// Returns the item that a banner has led to, and forgets that banner. Returns null if there is none.
const SelectionItem* CharacterSelect::TakeWanted()
{
    // The id is removed even if this list doesn't contain it, so a later visit isn't led there
    // again.
    const std::string id = ComingPlay::ins ? std::exchange(ComingPlay::ins->screenId, "") : "";
    return id.empty() ? nullptr : FindItem(id);
}

// The pointer leads into items and is valid until that list changes.
const SelectionItem* CharacterSelect::FindItem(std::string_view model) const
{
    const auto found = std::ranges::find(items, model, &SelectionItem::characterModel);
    return found == items.end() ? nullptr : &*found;
}

void CharacterSelect::InitializeSelection()
{
    isInitialized = true;
    for (const std::string& id : listSpriteDefault)
        PlayerDataPrefs::SetUnlockFlag(selectId, id, 1);
}

void CharacterSelect::OnStarted()
{
    isFilled = true;
    scroller->SetSource(this);
    if (nextButton)
        nextButton->click.Add(this, [this] { onNext(); });
    // Makes the item in use the one that Refill selects, unless a banner asks for another.
    selected.characterModel = InUseId();
    Refill();
}

void CharacterSelect::OnDisabled()
{
    ClearPreview();
    SmallLoadingUI::Instance()->HideLoading();
    // The call is taken out of the field before it runs, so it can't run twice.
    if (const auto goOn = std::exchange(continueDownload, nullptr))
        goOn();
    if (searchInputField)
        searchInputField->SetText(""); // this also ends the search
}

// The rows

void CharacterSelect::OnSearchValueChanged()
{
    const std::string wanted = searchInputField ? ToLower(searchInputField->Text()) : "";
    shown.clear();
    for (size_t i = 0; i < items.size(); ++i)
        if (IsFoundBy(wanted, items[i].characterName) || IsFoundBy(wanted, items[i].characterModel))
            shown.push_back(i);
    scroller->Reload();
}

int CharacterSelect::GetNumberOfCells(List&)
{
    const size_t inRow = cellView->Capacity();
    // Rounds up, so that a last row that isn't full counts too: 7 items with 3 in a row give (7 +
    // 2) / 3 = 3 rows.
    return int((shown.size() + inRow - 1) / inRow);
}

float CharacterSelect::GetCellViewSize(List&, int) { return cellView->GetTransform().Shape()->sizeDelta.y; }

std::span<const size_t> CharacterSelect::ItemsOf(int row) const
{
    // Both limits keep the span inside shown. With 7 items and 3 in a row, row 2 begins at 6 and
    // holds one item, and a row behind the end is empty.
    const size_t inRow = cellView->Capacity(), begin = std::min(shown.size(), size_t(row) * inRow);
    return std::span(shown).subspan(begin, std::min(shown.size() - begin, inRow));
}

// Looks just at the rows in view, so null can also mean that the item is scrolled away.
Ref<CharacterSelectCell> CharacterSelect::VisibleCell(std::string_view model) const
{
    for (int row = scroller->FirstVisible(); row <= scroller->LastVisible(); ++row)
        if (const Ref<CharacterSelectCell> view = scroller->ViewOf(row).As<CharacterSelectCell>())
            if (const Ref<CharacterSelectCell> cell = view->Find(model))
                return cell;
    return {};
}

Ref<CellView> CharacterSelect::GetCellView(List& list, int row, int)
{
    Items inThis;
    // The row gets copies of its items and doesn't depend on the list afterwards.
    for (size_t index : ItemsOf(row))
        inThis.push_back(items[index]);
    Ref<CharacterSelectCell> view = list.Take(cellView).As<CharacterSelectCell>();
    view->Show(this, inThis);
    return view;
}

void CharacterSelect::UpdateStateCell(CharacterSelectCell& cell)
{
    cell.UpdateStatus(!IsUnlocked(cell.characterModel), selected.characterModel, InUseId() == cell.characterModel);
}

void CharacterSelect::JumpToSelected()
{
    auto isSelected = [this](size_t i) { return items[i].characterModel == selected.characterModel; };
    const auto found = std::ranges::find_if(shown, isSelected);
    // JumpTo takes a row, so the item at place 7 with 3 in a row leads to row 2. An item hidden by
    // the search causes no jump.
    if (found != shown.end())
        scroller->JumpTo(int(size_t(found - shown.begin()) / cellView->Capacity()));
}

// Selecting

void CharacterSelect::OnCellClick(SelectionItem item)
{
    // The first click selects, and a further click on the same item acts on it.
    if (item.characterModel != selected.characterModel)
        return Select(std::move(item));
    // An unlocked item without a preview is selected again, which starts its loading anew.
    if (IsUnlocked(item.characterModel))
        return previewObject ? OnReselectCell() : Select(std::move(item));
    if (Time::RealNow() < selectedAt + DoubleClickTime)
        return; // a double click on an item only selects it, so that nobody buys by mistake
    // An item from an event takes the first way even if it has a price, as ShowState does with the
    // buttons.
    if (selected.coin < 1 || !selected.eventId.empty())
        OnPreviewUnlockWithAds();
    else
        OnUnlockWithCoin();
}

void CharacterSelect::Select(SelectionItem item)
{
    selected = item;
    selectedAt = Time::RealNow();
    ClearPreview();
    // Stops the routine of the previous item, so that its preview can't arrive late and replace
    // the new one.
    Stop(selectRoutine);
    selectRoutine = Start(this, SelectCellRoutine(std::move(item)));
}

Routine CharacterSelect::SelectCellRoutine(SelectionItem item)
{
    scroller->RefreshVisible();
    ShowTexts();
    ShowState();
    // Comes last because it may wait for a while; the texts and buttons are right by then. The
    // routine has its own copy of the item for that time.
    co_await ShowPreviewRoutine(item);
}

void CharacterSelect::ShowTexts()
{
    tName->SetText(selected.characterName);
    if (guideText)
        guideText->SetText(Translated(GuideText()));
    tCoinNumber->SetText(std::to_string(selected.coin));
    unlockAdsText->SetText(Translated(selected.eventId.empty() ? "FREE" : "EVENT"));
    unlockAdsIcon->SetActive(selected.eventId.empty());
}

// At most one of the three buttons is active. An item in use shows none, and neither does a locked
// one without price, event or advertisement.
void CharacterSelect::ShowState()
{
    const bool isLocked = !IsUnlocked(selected.characterModel);
    const bool isFromEvent = !selected.eventId.empty();
    const bool isInUse = InUseId() == selected.characterModel;
    if (tDescription)
        tDescription->SetText(isInUse ? selected.characterDescription : "");
    gButtonUse->SetActive(!isLocked && !isInUse);
    gButtonUnlockCoin->SetActive(isLocked && selected.coin > 0 && !isFromEvent);
    gButtonUnlockAds->SetActive(isLocked && (isFromEvent || (selected.coin <= 0 && selected.canUnlockByAds)));
}

// Stored choices

bool CharacterSelect::IsUnlocked(std::string_view id) const { return PlayerDataPrefs::IsUnlockFlagSet(selectId, id); }

std::string CharacterSelect::InUseId(const std::string& list) const
{
    // The first default is used until a choice is stored. It is read in each call, so
    // listSpriteDefault must not be empty.
    return StoredSettings().GetText(list + "InUseCharacter", listSpriteDefault.front());
}

} // namespace rvx
