// How a row unlocks its song, or downloads it for later.
#include "engine/app/Analytics.h"
#include "engine/base/Log.h"
#include "game/ads/AdsManager.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/SongOwnership.h"
#include "game/menus/freeplay/DownloadOffer.h"
#include "game/menus/freeplay/ListSongController.h"
#include "game/menus/freeplay/SongServices.h"
#include "game/menus/freeplay/SongUI.h"
#include "game/progress/Purchases.h"
#include "game/progress/SongUnlocking.h"
#include "game/ui/dialogs/ToastManager.h"

namespace rvx {

using namespace engine;

static constexpr std::string_view NoAds = "No ads or network is not available, please try again later";
static constexpr std::string_view Skipped = "This ad is skipped";

// Unlocking with advertisements

void SongUI::viewAdsToUnlock()
{
    if (!Choose())
        return;
    onClickSong();
    Start(RoutineOwner(), PrepareSongRoutine(&SongUI::ShowUnlockAd));
}

void SongUI::ShowUnlockAd()
{
    if (GameConfig::AUTO_PLAY)
        return CountAd(false);
    auto stay = [](std::string_view reason) {
        ReturnToList();
        TellPlayer(reason);
    };
    auto fail = [stay] {
        LogInfo("No ads avaiable now");
        stay(NoAds);
    };
    if (!AdsManager::ins)
        return fail();
    const Ref<Component> host = RoutineOwner();
    AdsManager::ins->ShowRewardedAd({host, [this] { OnUnlockAdRewarded(); }}, {host, fail},
                                    {host, [stay] { stay(Skipped); }}, true);
}

void SongUI::OnUnlockAdRewarded()
{
    CountAd(true);
    Analytics::Design(WatchAdsEvent());
}

int SongUI::CountAdOf(const Choice& watched)
{
    return CountWatchedAd(watched.mode, *watched.song, watched.adsToUnlock);
}

/// Counts a watched advertisement, and plays the song once for it. The last advertisement unlocks the song permanently.
/// If `playsAfterwards` is false, the song isn't played after the last one.
void SongUI::CountAd(bool playsAfterwards)
{
    const int left = CountAdOf(chosen);
    const bool isOpen = left <= 0;
    if (song == chosen.song)
        updateSongStatus(isOpen, left);
    if (isOpen && !playsAfterwards) {
        ReturnToList();
        if (listSongController)
            listSongController->loadListSong(listSongController->currentTab, "", 0);
        return;
    }
    if (isOpen)
        TellPlayer("Unlocked successfully");
    PlayLoadedSong();
}

// Unlocking with coins

void SongUI::OnClickUnlockByCoin()
{
    const auto buy = [this, wanted = Choice{song, gameMode, song->GetCoinUnlockPrice(), totalNumAdsToUnlock}] {
        if (!LockSongChoice())
            return;
        chosen = wanted;
        onClickSong();
        Start(RoutineOwner(), PrepareSongRoutine(&SongUI::OnCoinUnlockPrepared));
    };
    if (IsSongOpen(gameMode, *song))
        return buy(); // it was unlocked while the row still showed the price
    AskToBuy(song->songName, "Buy this song for {0} coins?", song->GetCoinUnlockPrice(), this, buy);
}

void SongUI::OnCoinUnlockPrepared()
{
    const bool isOwn = BuyForCoins(chosen.coins, IsSongOpen(chosen.mode, *chosen.song), [this] {
        UnlockSong(chosen.mode, *chosen.song);
        TellPlayer("Unlocked successfully");
    });
    if (!isOwn) // the coins were spent while the song was downloaded
        return ReturnToList();
    if (song == chosen.song)
        updateSongStatus(true, 0);
    PlayLoadedSong();
}

// Downloading for later

void SongUI::DownloadSong()
{
    OfferSongDownload(this, song, [this, wanted = song] { StartDownloadSong(wanted); });
}

void SongUI::StartDownloadSong(SongRef wanted)
{
    if (BeginSongDownload(wanted))
        ShowDownloadState();
}

} // namespace rvx
