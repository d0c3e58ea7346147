/*
 * Leads from the wish to download something to the download itself. `OfferDownload` runs the
 * callback at once if the id is already paid for, otherwise it asks and lets `WatchForDownload`
 * handle the advertisement. `BeginSongDownload` hands a song to the manager, and
 * `TakeDownloadedSong` ends the payment when the song has arrived.
 */
#include "game/menus/freeplay/DownloadOffer.h"

#include "game/ads/AdForDownload.h"
#include "game/ads/LocalAds.h"
#include "game/content/downloads/DownloadManager.h"
#include "game/core/language/TextTranslator.h"
#include "game/levels/SongOwnership.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/dialogs/ToastManager.h"

namespace rvx {

void OfferDownload(engine::Ref<engine::Managed> owner, const std::string& id, std::function<void()> download)
{
    if (IsDownloadPaid(id))
        return download();
    const char* offer = LocalAds::AreAll() ? "Have a look at another song, then download this one and play it offline?"
                                           : "Watch an ads to download song and play it offline? Thank for support us!";
    CommonPopup::ins()->Ask(Translated("DOWNLOAD SONG"), Translated(offer), owner,
                            [owner, id, download] { WatchForDownload(owner, id, download); });
}

void OfferSongDownload(engine::Ref<engine::Managed> owner, SongRef song, std::function<void()> download)
{
    if (DownloadManager::Instance && DownloadManager::Instance->IsDownloadingSong(*song))
        return TellPlayer("Downloading");
    OfferDownload(owner, song->id, std::move(download));
}

/// Unlocks the downloaded song in free play, because the player has paid for it with an advertisement.
static void TakeDownloadedSong(const SongRef& song)
{
    // The payment ends only now, so a download that fails can be tried again without a second
    // advertisement.
    EndPaidDownload(song->id);
    OpenInFreePlay(*song);
}

bool BeginSongDownload(const SongRef& song)
{
    if (DownloadManager::Instance)
        DownloadManager::Instance->DownloadSong(song, TakeDownloadedSong, {});
    else
        TellPlayer("Download failed");
    // True means only that the manager was there to take the song, not that the download
    // succeeded.
    return bool(DownloadManager::Instance);
}

} // namespace rvx
