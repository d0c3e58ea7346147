/*
 * Brings the player from a chosen song to its play scene. FetchSong makes the song available and
 * leaves the result in a SongFetch that it shares with the caller. GoToPlay waits for the overlay
 * and passes `load` through LoadAfterAd, and LoadPlayScene shows the percentage until the scene is
 * loaded.
 */
#include "game/levels/SongEntry.h"

#include "engine/scene/Scenes.h"
#include "game/ads/AdsManager.h"
#include "game/content/songs/AssetDeliveryDownload.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/SceneController.h"
#include "game/levels/SongRun.h"
#include "game/ui/loading/SceneLoading.h"

namespace rvx {

using namespace engine;

Routine FetchSong(SongRef song, std::shared_ptr<SongFetch> fetch)
{
    AssetDeliveryDownload& delivery = AssetDeliveryDownload::Instance();
    // A failed download also reports a progress of 1, but callers take 1 for a song that can be played.
    auto tell = [song, fetch](float part) {
        // Progress below 1 is passed on as it is. A value of 1 gets through only if the song is
        // built in or really loaded.
        if (fetch->onProgress &&
            (part < 1 || song->isIncludeInBuild || AssetDeliveryDownload::Instance().IsLoaded(*song)))
            fetch->onProgress(part);
    };
    if (song->isIncludeInBuild)
        tell(1);
    else
        co_await SceneLoading::Instance()->UntilCancelled(delivery.CheckAndDownloadMap(song, true, true, tell));
    auto isAdOver = [fetch] { return fetch->isAdOver; };
    // The download runs while the advertisement is shown, but the result is held back until the
    // caller sets isAdOver.
    co_await Until(isAdOver);
    fetch->isThere = song->isIncludeInBuild;
    // After a cancellation isThere stays false for a downloaded song and no failure popup appears.
    if (song->isIncludeInBuild || SceneLoading::Instance()->IsCancelled())
        co_return;
    fetch->isThere = delivery.IsLoaded(*song);
    if (!fetch->isThere)
        SceneController::DownloadSongFailPopup(song->id);
}

void LoadAfterAd(Ref<Component> host, std::function<void()> load)
{
    // Players with fewer plays than the configured number skip the advertisement, and `load` runs
    // immediately.
    if (PlayerDataPrefs::GetNumberTimePlayGame() >= GameConfig::TIME_PLAY_GAME_SHOW_CHANGE_SCREEN_ADS)
        AdsManager::ShowBefore(false, {host, std::move(load)});
    else
        load();
}

Routine GoToPlay(Ref<Component> host, std::function<void()> load)
{
    co_await Seconds(GameConfig::ANIM_TIME);
    LoadAfterAd(host, load);
}

Routine LoadPlayScene()
{
    const std::shared_ptr<SceneLoad> load = LoadSceneAsync(SongRun::ins->GetSceneGameName());
    while (!load->IsDone()) {
        SceneLoading::Instance()->ShowCustomLoadingText(std::to_string(int(load->Progress() * 100)) + "%");
        co_await NextFrame();
    }
}

} // namespace rvx
