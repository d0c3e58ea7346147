/*
 * Shows a rewarded ad for a song and counts it towards unlocking. Watch sets isWaiting, and the
 * callbacks for success, failure and the remaining case clear it before they go on, so one request
 * runs at a time.
 */
#include "game/menus/results/AdForSong.h"

#include "engine/app/Analytics.h"
#include "engine/base/Log.h"
#include "game/ads/AdsManager.h"
#include "game/levels/ModeChoice.h"
#include "game/progress/SongUnlocking.h"
#include "game/ui/dialogs/ToastManager.h"

namespace rvx {

using namespace engine;

static void CountAd(GameMode mode, const Song& song)
{
    // Zero or less means that no more ads are needed.
    if (CountWatchedAd(mode, song, AdsNeededToUnlock(song)) <= 0)
        TellPlayer("Unlocked successfully");
    Analytics::Design("FreePlay:WatchAds:" + song.id);
}

void AdForSong::Watch(Ref<Managed> owner, SongRef song, std::function<void()> play)
{
    if (!song || isWaiting)
        return;
    const auto fail = [] {
        LogInfo("No ads avaiable now");
        TellNoAds();
    };
    if (!AdsManager::ins)
        return fail();
    isWaiting = true;
    const auto goOn = [this, owner](std::function<void()> call) {
        return OwnedCall(owner, [this, call = std::move(call)] {
            isWaiting = false;
            call();
        });
    };
    // The mode is copied when the ad starts, so the ad counts for that mode. Counting comes before
    // `play`, which therefore sees the new state.
    auto succeed = [song, mode = ModeChoice::ins->gameMode, play = goOn(std::move(play))] {
        CountAd(mode, *song);
        play();
    };
    AdsManager::ins->ShowRewardedAd({AdsManager::ins, succeed}, goOn(fail), goOn([] {}), true);
}

} // namespace rvx
