/*
 * Offers songs from the catalogue as a source of music or stages. ItemsOf builds both lists, with
 * a default item in front and a filter for the songs. Using an item downloads its song if needed
 * and stores the choice only when the song is available. Selecting an item shows just a picture;
 * for a stage, PreviewMap then starts a separate routine that downloads it and puts a copy behind
 * the interface.
 */
#include "game/menus/collections/SongLists.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "engine/view/SpriteRenderer.h"
#include "game/content/downloads/DownloadManager.h"
#include "game/content/songs/AssetDeliveryDownload.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/PlayerSettingStorage.h"
#include "game/data/SongLeaderboards.h"
#include "game/levels/SongCatalog.h"
#include "game/play/stage/AllModLoader.h"
#include "game/stage/MapData.h"
#include "game/ui/dialogs/ToastManager.h"
#include "game/ui/loading/SmallLoadingUI.h"

namespace rvx {

using namespace engine;

DESCRIBE(SongItemList) { BASES(CharacterSelect) }
DESCRIBE(ListSongSelectController) { BASES(SongItemList) }

DESCRIBE(MapSelect)
{
    BASES(SongItemList)
    FIELDS(buttonPreview)
    CALLABLE(PreviewMap)
}

CharacterSelect::Items SongItemList::ItemsOf(std::string_view defaultId, std::string_view defaultName,
                                             std::string_view defaultText, std::string_view text,
                                             bool (*isOffered)(const Song&))
{
    // Starts with one blank item, which the next lines turn into the default item, so the list is
    // never empty.
    Items found(1);
    found.front().characterModel = defaultId;
    found.front().characterName = Translated(defaultName);
    found.front().characterDescription = Translated(defaultText);
    for (const SongRef& song : SongCatalog::ins->Catalogue())
        if (isOffered(*song)) {
            // The reference holds only until the next emplace_back, which may move the items.
            SelectionItem& item = found.emplace_back();
            item.characterModel = song->id;
            item.characterName = song->songName + "\n" + Translated(song->singer);
            item.characterDescription = Format(Translated(text), song->songName);
            item.sprite = song->opCharacterIcon;
        }
    // The default item has no song to take a picture from, so it borrows that of the first song
    // offered. If none is offered, it has no picture.
    if (found.size() > 1)
        found.front().sprite = found[1].sprite;
    return found;
}

Routine SongItemList::Fetch(SongRef song)
{
    SmallLoadingUI::Instance()->ShowLoading();
    co_await AssetDeliveryDownload::Instance().CheckAndDownloadMap(song, true, true);
    SmallLoadingUI::Instance()->HideLoading();
}

/// Returns true if a play can load the song without a download. Also true for the default item, which has no song.
static bool IsAvailable(const SongRef& song) { return !song || AssetDeliveryDownload::Instance().IsLoaded(*song); }

Routine SongItemList::UseCellRoutine(SelectionItem item)
{
    const SongRef song = SongCatalog::ins->GetSong(item.characterModel);
    if (!IsAvailable(song)) {
        // Set before the wait and cleared after it, so that the download can be handed to
        // DownloadManager meanwhile. The choice is then stored through UseAfterLeaving, and the
        // callback captures only `use`, so it doesn't depend on this list.
        continueDownload = [this, song, id = item.characterModel] {
            const auto use = UseAfterLeaving(id, selectId);
            if (DownloadManager::Instance)
                DownloadManager::Instance->DownloadSong(song, [use](const auto&) { use(); }, {});
        };
        co_await Fetch(song);
        continueDownload = nullptr;
    }
    // Fetch also ends after a failure, so availability has to be checked again before the choice
    // is stored.
    if (IsAvailable(song))
        StoreInUse(item.characterModel, selectId);
    else
        TellPlayer("Download failed"); // a play couldn't load the song
}

Routine SongItemList::LoadPreviewRoutine(SelectionItem item)
{
    ShowAvatar(item);
    co_return;
}

CharacterSelect::Items ListSongSelectController::MakeItems()
{
    // The default id belongs to no song, so UseCellRoutine can store it without a download.
    return ItemsOf("default-song", "Default Song", "Use default song!",
                   "The music of song <color=#FF9800>{0}</color> will be used for the next song!",
                   [](const Song& song) { return song.gameType == SongGameType::RVX; }); // other songs have no notes
}

std::string_view ListSongSelectController::GuideText() const
{
    return SongLeaderboards::IsSongLeaderboardEnable() ? "Use custom song will not submit score to leaderboard" : "";
}

CharacterSelect::Items MapSelect::MakeItems()
{
    return ItemsOf(PlayerSettingStorage::DefaultMapId, "Default Map", "Use default map!",
                   "The map of song <color=#FF9800>{0}</color> will be used for the next song!",
                   [](const Song& song) { return song.isSelectBackground; });
}

// Previews of stages

Routine MapSelect::LoadPreviewRoutine(SelectionItem item)
{
    // Stops the preview of the item selected before, whose stage could otherwise appear late, over
    // the new selection.
    Stop(previewRoutine);
    previewRoutine = nullptr;
    // The default map has no song whose stage could be shown.
    buttonPreview->SetActive(item.characterModel != PlayerSettingStorage::DefaultMapId);
    return SongItemList::LoadPreviewRoutine(std::move(item));
}

void MapSelect::PreviewMap(float delay)
{
    // Further presses are ignored while a preview is still waiting or loading. After it has ended,
    // even without a stage, a new one can start.
    if (previewRoutine && !previewRoutine->IsDone())
        return;
    if (selected.characterModel.empty())
        return TellPlayer("Can not preview this map, please try again later!");
    previewRoutine = Start(this, PreviewRoutine(selected, delay));
}

/// Moves a stage behind the interface. The backdrop of the dressing room is still further behind.
static constexpr int BehindInterface = 10000;

// Works on its own copy of the item, so a change of `selected` during the waits doesn't affect it.
Routine MapSelect::PreviewRoutine(SelectionItem item, float delay)
{
    co_await Seconds(delay);
    SongRef song = SongCatalog::ins->GetSong(item.characterModel);
    if (!song)
        co_return;
    co_await Fetch(song);
    // A failed download shows only here, as a missing map. The picture and the button haven't been
    // touched yet, so the screen stays as it was.
    const ObjectRef source = AssetDeliveryDownload::Instance().GetMap(*song);
    if (!source) {
        TellPlayer("Can not preview this map, please try again later!");
        co_return;
    }
    gCharacterAvatar->SetActive(false);
    if (tDescription)
        tDescription->SetText("");
    buttonPreview->SetActive(false);
    // ShowAvatar has hidden this parent, so the stage would be invisible without it.
    tCharacterShow->SetActive(true);
    ObjectRef stage = Instantiate(source, tCharacterShow);
    co_await ShowFirstStage(stage->Get<MapData>());
    // The stage may have been destroyed during the wait, for example by ClearPreview.
    if (!stage)
        co_return;
    for (const Ref<Character>& singer : stage->AllInChildren<Character>())
        singer->GetObject().SetActive(false); // a play chooses the singers
    // The same amount is taken from each part, so their order among themselves is kept: 5 becomes
    // -9995 and 6 becomes -9994.
    for (const Ref<SpriteRenderer>& part : stage->AllInChildren<SpriteRenderer>(true))
        part->sortingOrder -= BehindInterface;
    // Makes the stage the current preview, and also applies the beat, position and scale that
    // other previews get.
    SetupPreview(stage, item);
}

} // namespace rvx
