// How the selected item is unlocked and put into use.
#include "engine/app/Analytics.h"
#include "engine/base/Log.h"
#include "engine/base/Settings.h"
#include "game/content/characters/CharacterFetching.h"
#include "game/content/characters/SelectedCharacterResource.h"
#include "game/content/cosmetics/CustomObjectCacheManager.h"
#include "game/content/downloads/DownloadManager.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SceneController.h"
#include "game/menus/collections/CharacterSelect.h"
#include "game/progress/Purchases.h"
#include "game/ui/dialogs/ToastManager.h"
#include "game/ui/loading/SmallLoadingUI.h"

#include <map>

namespace rvx {

using namespace engine;

// Unlocking

void CharacterSelect::OnUnlockWithCoin()
{
    // The dialog stays open for a while, so its callback works with this copy and not with
    // `selected`, which may change.
    const SelectionItem item = selected;
    if (item.coin < 1 || IsUnlocked(item.characterModel))
        return;
    AskToBuy(item.characterName, "Buy this for {0} coins?", item.coin, this, [this, item] {
        // Whether the item is unlocked is checked again at the time of the purchase, because that
        // may have changed since the dialog was opened.
        BuyForCoins(item.coin, IsUnlocked(item.characterModel), [&] {
            Unlock(item);
            Analytics::Resource(Analytics::Flow::Sink, "Coin", float(item.coin), "BonusCoin",
                                "UnlockCharacter" + item.characterModel);
        });
    });
}

void CharacterSelect::OnPreviewUnlockWithAds()
{
    const SelectionItem item = selected;
    if (IsUnlocked(item.characterModel))
        return;
    // The event takes precedence: an item with an event id leads to the event and not to an
    // advertisement, even if `canUnlockByAds` is set.
    if (!item.eventId.empty())
        return OpenEvent(item.eventId);
    ad.Watch(this, [this, item] { Unlock(item); });
}

void CharacterSelect::OpenEvent(const std::string& eventId)
{
    Ref<SceneController> screen = FindFirst<SceneController>();
    if (!screen)
        return LogError("NOT FOUND SceneController in scene");
    ActiveEventFinder& events = ModeChoice::ins->eventService;
    if (!events.FindById(eventId))
        return TellPlayer("This item is received from event only!"); // the event is over
    // The event must be selected before its scene is loaded.
    events.SelectEvent(eventId);
    screen->LoadScene(std::string(SceneController::SCENE_EVENT_REGULAR));
}

void CharacterSelect::Unlock(const SelectionItem& item)
{
    // The flag is set and saved before the check whether the list is still open, so that a player
    // who has left keeps the unlocked item.
    PlayerDataPrefs::SetUnlockFlag(selectId, item.characterModel, 1);
    OnUnlocked(item);
    StoredSettings().Save();
    Analytics::Design("Game:" + selectId + "CharacterUnlock:" + item.characterModel, 1);
    onUnlockCharacter();
    if (!GetObject().IsActiveInTree())
        return; // the player has left while the advertisement ran
    // If the player has selected another item in the meantime, that selection and its preview
    // stay. The unlocked item is put into use in either case.
    if (item.characterModel == selected.characterModel)
        Select(item); // now with a live preview
    UseCell(item);
    if (const Ref<CharacterSelectCell> cell = VisibleCell(item.characterModel))
        cell->OnUnlock();
}

// Using

void CharacterSelect::OnPreviewUse()
{
    if (!IsUnlocked(selected.characterModel))
        return;
    UseCell(selected);
    Analytics::Design("Game:" + selectId + "CharacterSelect:" + selected.characterModel, 1);
}

void CharacterSelect::UseCell(SelectionItem item)
{
    // Only the latest choice may be stored, so the routine of an earlier one is stopped. Its
    // `continueDownload` must go too, or closing the list would carry on with the earlier item.
    Stop(useRoutine);
    continueDownload = nullptr;
    SmallLoadingUI::Instance()->HideLoading(); // the stopped routine may have shown it
    useRoutine = Start(this, UseCellRoutine(std::move(item)));
}

/// Returns true for a GIF singer who has at least an idle picture, and so can be used even if other pictures couldn't
/// be downloaded.
static bool CanSingAlready(const CharacterResource& singer)
{
    return singer.IsGifCharacter() && singer.gifCharacterData->HasIdlePose();
}

Routine CharacterSelect::UseCellRoutine(SelectionItem item)
{
    const std::string list = selectId; // the player may select another role during the download
    // Items without a resource, such as songs and stages, skip the download and are stored at
    // once.
    if (item.resource && !item.resource->IsDownloaded()) {
        SmallLoadingUI::Instance()->ShowLoading();
        // Set before the wait below, during which the list may be closed. UseAfterLeaving is
        // called only when this function runs, so it compares with the choice that is stored at
        // that moment.
        continueDownload = [this, item, list] {
            const auto use = UseAfterLeaving(item.characterModel, list);
            const auto useIfPossible = [use](const DownloadManager::Singer& singer) {
                if (CanSingAlready(*singer))
                    use();
            };
            if (DownloadManager::Instance)
                DownloadManager::Instance->DownloadCharacter(
                    item.resource, [use](const auto&) { use(); }, useIfPossible);
        };
        // Shared with FetchCharacter, which reports through it whether the item has arrived.
        auto isThere = std::make_shared<bool>(false);
        co_await FetchCharacter(item.resource, this, isThere);
        continueDownload = nullptr;
        SmallLoadingUI::Instance()->HideLoading();
        // Leaves before anything is stored, so the previous choice remains in use.
        if (!*isThere && !CanSingAlready(*item.resource))
            co_return TellPlayer("Download failed");
    }
    StoreInUse(item.characterModel, list);
    ApplyInUseObjectToCache(item.characterModel, list);
}

void CharacterSelect::StoreInUse(const std::string& id, const std::string& list)
{
    // The comparison needs the old choice, so it comes before the new one is stored. Listeners of
    // onCharacterChange therefore run while the settings still hold the old id.
    if (InUseId(list) != id)
        onCharacterChange();
    StoredSettings().SetText(list + "InUseCharacter", id);
    StoredSettings().Save();
    scroller->RefreshVisible();
    ShowState();
}

std::function<void()> CharacterSelect::UseAfterLeaving(const std::string& id, const std::string& list)
{
    // Static, because the returned functions may run when the list no longer exists. It holds the
    // last requested id for each settings key, such as "GF-InUseCharacter".
    static std::map<std::string, std::string> latest; // several downloads may be running
    const std::string key = list + "InUseCharacter";
    latest[key] = id;
    return [self = Ref<CharacterSelect>(this), key, id, before = StoredSettings().GetText(key)] {
        // Suppose A is in use, and the downloads of B and then C continue after leaving. When B
        // arrives, `latest` is C, so B is dropped. C is stored if the setting is still A; if the
        // player has chosen D since, the second comparison drops C as well.
        if (latest[key] != id || StoredSettings().GetText(key) != before)
            return;
        // Writes the setting directly, because StoreInUse also updates the widgets of the list,
        // which may be closed or gone.
        StoredSettings().SetText(key, id);
        StoredSettings().Save();
        SelectedCharacterResource::Instance().ResetSelectedCharacter();
        if (self && self->GetObject().IsActiveInTree()) { // the player has opened the list again
            self->scroller->RefreshVisible();
            self->ShowState();
        }
    };
}

void CharacterSelect::Reset()
{
    // Without a stored choice, the list falls back to its first default item.
    StoredSettings().Erase(selectId + "InUseCharacter");
    scroller->RefreshVisible();
    ShowState();
}

/// Keeps the template of the preview for the next play, so that the play doesn't have to load it again.
void CharacterSelect::ApplyInUseObjectToCache(const std::string& id, const std::string& list)
{
    using Cache = CustomObjectCacheManager;
    // Maps the prefix of each list to the member of the cache that holds its template. For a list
    // that isn't in the table, nothing is kept.
    static constexpr std::pair<std::string_view, Cache::Slot Cache::*> Slots[] = {
        {CHARACTER_SELECT_ID_BF, &Cache::boyfriend},
        {CHARACTER_SELECT_ID_GF, &Cache::girlfriend},
        {CHARACTER_SELECT_ID_OP, &Cache::opponent},
        {CHARACTER_SELECT_ID_NOTE, &Cache::noteTheme},
        {CHARACTER_SELECT_ID_COUNT_DOWN_START_GAME, &Cache::countDownStartGame},
        {CHARACTER_SELECT_ID_COMBO_TEXT, &Cache::comboText},
        {CHARACTER_SELECT_ID_HEALTH_BAR, &Cache::healthBar},
        {CHARACTER_SELECT_ID_TOUCH_EFFECT, &Cache::touchEffect},
    };
    // `loadedPreview` belongs to the selected item. If the player has selected another one during
    // the download, its template must not be stored under this id.
    if (loadedPreview && id == selected.characterModel)
        for (const auto& [prefix, slot] : Slots)
            if (prefix == list)
                (Cache::Instance().*slot).Set(loadedPreview, id);
}

} // namespace rvx
