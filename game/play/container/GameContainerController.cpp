/*
 * Brings a song's stage into the scene and later leads back to the mode selection. OnStarted takes
 * the current song from the catalog, and StartLoadLevel starts PrepareLevel, which fetches the
 * stage, places it below this object and sets isMapReady last. GoToHome is the way out: it shows
 * the loading icon, and its routine changes the scene after the icon's animation and a possible
 * advertisement. Start, completion and failure are reported under an id made of mode and song.
 */
#include "game/play/container/GameContainerController.h"

#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "engine/scene/Scenes.h"
#include "game/ads/AdsManager.h"
#include "game/content/songs/AssetDeliveryDownload.h"
#include "game/core/AnalyticsHub.h"
#include "game/data/DebugLog.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/play/start/ITestStage.h"
#include "game/progress/PlayerInfoController.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/loading/ScreenReady.h"

#include <fmt/format.h>

namespace rvx {

using namespace engine;

DESCRIBE(GameContainerController)
{
    BASES(SceneController)
    RUNTIME(isMapReady)
    CALLABLE(GoToHome)
}

void GameContainerController::OnStarted()
{
    // Without a catalog or a current song nothing is loaded, and isMapReady stays false.
    const SongRef song = SongCatalog::ins ? SongCatalog::ins->GetCurrentSong() : SongRef();
    if (!song)
        return LogError("There is no song to play");
    AssetDeliveryDownload::Instance().UnloadAllCurrentAssets({song->id});
    StartLoadLevel(song);
    AudioManager2::Instance().StopBGM();
    LogGASongStart(song->id);
    if (AdsManager::ins && AdsManager::ins->IsBannerNoRefreshInGameEnable())
        AdsManager::ins->showBannerView(false);
}

void GameContainerController::StartLoadLevel(SongRef song)
{
    Start(this, PrepareLevel(song));
    // The scene is also loaded again when the screen turns. This is the same play.
    if (DataTransaction::Instance().currentLoopGameSong != song->id)
        PlayerInfoController::CountTimePlaySong(song->id);
}

Routine GameContainerController::PrepareLevel(SongRef song)
{
    isMapReady = false;
    AssetDeliveryDownload& delivery = AssetDeliveryDownload::Instance();
    // A stage that is being tested takes the place of the song's own, and nothing is downloaded
    // for it.
    const Ref<Object> tested = ITestStage::current ? ITestStage::current->ContainerStage() : nullptr;
    if (tested)
        co_await NextFrame();
    else
        co_await SceneLoading::Instance()->UntilCancelled(delivery.CheckAndDownloadMap(song, false, false));
    DebugLog::Log("Load time CheckAndDownloadMap in game : {}",
                  float(Time::RealNow()) - ComingPlay::ins->timeStartLoadGame);
    // The map can still be absent after the wait. Then OnMapNotFound takes over, and isMapReady
    // stays false.
    const Ref<Object> map = tested ? tested : delivery.GetMap(*song);
    if (!map)
        co_return OnMapNotFound(song);
    // The stage is created and active before isMapReady becomes true, so code that checks the flag
    // finds it in the scene.
    Instantiate(map, &GetObject())->SetActive(true);
    ScreenReady();
    isMapReady = true;
}

void GameContainerController::GoToHome()
{
    // Only the first call counts. A second one, for example from a repeated event of the stage,
    // would start another routine with its own advertisement and scene change.
    if (std::exchange(isLeaving, true))
        return;
    AudioManager2::Instance().StopBGM();
    SceneLoadingIcon::Instance()->StartLoading();
    if (AdsManager::ins)
        AdsManager::ins->showBannerView(false);
    Start(this, GoHomeRoutine());
}

Routine GameContainerController::GoHomeRoutine()
{
    co_await SecondsReal(SceneLoadingIcon::Instance()->AnimTime());
    // The scene change is passed along as a function, so that it waits for the advertisement. It
    // captures nothing and so doesn't depend on this controller.
    ShowAdBefore(true, [] { ChangeScene(SCENE_MODE_SELECT()); });
}

// With the mode name FreePlay and the song id 7 this gives "FreePlay_song_index_7". All three
// reports use it, so that a start can be matched with its end.
static std::string EventId(const std::string& songId)
{
    return fmt::format("{}_song_index_{}", NameOf(ModeChoice::ins->gameMode), songId);
}

void GameContainerController::LogGASongStart(const std::string& songId)
{
    AnalyticsHub::Instance().CustomGameEvents->ProgressionStart(EventId(songId));
}

void GameContainerController::LogGASongComplete(const std::string& songId, int score)
{
    AnalyticsHub::Instance().CustomGameEvents->ProgressionComplete(EventId(songId), score);
}

void GameContainerController::LogGASongFail(const std::string& songId, int score)
{
    AnalyticsHub::Instance().CustomGameEvents->ProgressionFail(EventId(songId), score);
}

} // namespace rvx
