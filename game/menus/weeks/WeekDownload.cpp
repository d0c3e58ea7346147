// Downloads the songs of a week for offline play, and handles new song data.

#include "game/ads/AdForDownload.h"
#include "game/ads/AdsManager.h"
#include "game/content/songs/AssetDeliveryDownload.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongOwnership.h"
#include "game/levels/Weeks.h"
#include "game/menus/freeplay/DownloadOffer.h"
#include "game/menus/freeplay/NewSongsOffer.h"
#include "game/menus/weeks/ModListUI.h"
#include "game/menus/weeks/WeekSelect.h"
#include "game/ui/dialogs/ToastManager.h"
#include "game/ui/loading/SceneLoading.h"

#include <algorithm>

namespace rvx {

using namespace engine;

void WeekSelect::UpdateDownloadButton(std::string_view weekId)
{
    if (btnDownloadWeek)
        btnDownloadWeek->SetActive(GameConfig::DOWNLOAD_WEEK_ENABLE >= 1 && !Weeks::ins->IsWeekDownloaded(weekId));
}

// The download starts only when OfferDownload runs the callback, and DownloadWeek looks up the
// current week at that moment.
void WeekSelect::DownloadWeekData()
{
    OfferDownload(this, Weeks::ins->GetWeekIdByWeek(Weeks::ins->currentWeek), [this] { Start(this, DownloadWeek()); });
}

/// Downloads the week that is shown when the download begins.
Routine WeekSelect::DownloadWeek()
{
    // Kept as a copy, because currentWeek may change while the routine waits. The end of the
    // download and the button must concern the week with which it began.
    const std::string weekId = Weeks::ins->GetWeekIdByWeek(Weeks::ins->currentWeek);
    if (Weeks::ins->IsWeekDownloaded(weekId))
        co_return;
    SceneLoading::Instance()->StartLoading();
    Songs songs = SongCatalog::ins->GetWeekSong(weekId);
    // Songs in the build need no download, so they are also left out of the loop over free play at
    // the end.
    std::erase_if(songs, [](const SongRef& song) { return song->isIncludeInBuild; });
    AssetDeliveryDownload& delivery = AssetDeliveryDownload::Instance();
    for (size_t i = 0; i < songs.size(); ++i) {
        const SongRef song = songs[i];
        // Runs between songs, not before the first: for three songs, it is called twice.
        if (i > 0 && AdsManager::ins)
            AdsManager::ins->ShowAdsAndLoading(true);
        co_await SceneLoading::Instance()->UntilCancelled(delivery.CheckAndDownloadMap(song, true, true));
        if (SceneLoading::Instance()->IsCancelled())
            co_return;
        // One song that is missing ends the whole download, so EndPaidDownload isn't reached.
        if (!delivery.IsDownloaded(*song)) {
            DebugLog::Log("The song {} could not be downloaded", song->id);
            SceneLoading::Instance()->EndLoading();
            TellPlayer("Download failed");
            co_return;
        }
        TellPlayer("Downloaded successfully");
    }
    EndPaidDownload(weekId);
    std::ranges::for_each(songs, [](const SongRef& song) { OpenInFreePlay(*song); });
    UpdateDownloadButton(weekId);
    SceneLoading::Instance()->EndLoading();
}

void WeekSelect::OnDownloadedSongData()
{
    if (ModListUI::ins)
        ModListUI::ins->needReloadData = true; // if the player declines the offer, the list changes at the next visit
    // The list is looked up again inside the callback. Its rows are rebuilt before the player's
    // week is shown, because new songs can change the order and so the numbers of the weeks.
    OfferNewSongs(this, [this] {
        if (ModListUI::ins)
            ModListUI::ins->ReloadData();
        ShowPlayersWeek();
    });
}

} // namespace rvx
