/// The way from a chosen song to its play.
#include "engine/input/Links.h"
#include "engine/object/Time.h"
#include "game/content/songs/AssetDeliveryDownload.h"
#include "game/core/AnalyticsHub.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/LevelController.h"
#include "game/levels/SceneController.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/dialogs/ToastManager.h"
#include "game/ui/loading/SceneLoading.h"

#include <fmt/format.h>

namespace rvx {

using namespace engine;

Routine SceneController::EnterGameCor(SongRef song, GameMode mod, Difficulty mode, bool isTryWeek, bool isContinueGame,
                                      bool isChangeSceneAfterLoaded, OwnedCall onLoadedSceneCb, bool isShowShortAds,
                                      std::function<void(float)> onProgress)
{
    if (isChangingScene)
        co_return;
    isChangingScene = isChangeSceneAfterLoaded;
    co_await LeaveScreen();

    LevelController& level = *LevelController::ins;
    level.gameDifficultMode = mode;
    auto isAdOver = std::make_shared<bool>(!isShowShortAds);
    RoutineRef download;
    if (!song->isIncludeInBuild) {
        // A failed download ends with 1 too, but callers take that for a song that can be played.
        auto forward = [song, onProgress](float part) {
            if (onProgress && (part < 1 || AssetDeliveryDownload::Instance().IsLoaded(*song)))
                onProgress(part);
        };
        download = Start(this, AssetDeliveryDownload::Instance().CheckAndDownloadMap(song, true, true, forward));
    }
    if (isShowShortAds) {
        auto hidesDownload = std::make_shared<bool>(false);
        ShowAdBefore(true, [isAdOver, hidesDownload] {
            *isAdOver = true;
            if (*hidesDownload)
                SceneLoading::Instance()->ShowCustomLoadingText("100%");
        });
        *hidesDownload = download && !*isAdOver; // without an advertisement it is over already
    }
    // The stage comes while the advertisement is shown.
    if (download)
        co_await download;
    else if (onProgress)
        onProgress(1);
    if (download && !AssetDeliveryDownload::Instance().IsLoaded(*song)) {
        SceneLoading::Instance()->EndLoading();
        DownloadSongFailPopup(*song);
        co_return;
    }
    auto isReady = [isAdOver] { return *isAdOver; };
    co_await Until(isReady);

    DebugLog::Log("Time CheckAndDownloadMapData : {}", float(Time::RealNow()) - level.timeStartLoadGame);
    if (isContinueGame)
        level.ContinueGame(mod, song->id, isTryWeek);
    else
        level.StartGame(mod, song->id, isTryWeek);
    onLoadedSceneCb();
    if (!isChangeSceneAfterLoaded)
        co_return;

    const std::string scene = level.GetSceneGameName();
    SetScreenOrientation(scene);
    AudioManager2::Instance().PlaySFX("confirmMenu");
    co_await LoadSceneAsync(scene);
    StayWithout(scene);
}

static void HideAndGoHome()
{
    CommonPopup::ins()->Hide();
    LoadScene(SceneController::SCENE_HOME);
}

void SceneController::DownloadSongFailPopup(View songId)
{
    const std::string country = PlayerDataPrefs::GetCountryCode();
    const std::string ids = fmt::format("gId: RVX\nsId: {}{}{}", songId, country.empty() ? "" : "\ncId: ", country);
    const std::string advice = Translated(
        "Download song fail, please turn on internet connection or use VPN to download again!\n\nContact us via "
        "discord to request song and feature!");
    if (Ref<CommonPopup> popup = CommonPopup::ins()) {
        popup->ShowWithIcon(
            "", fmt::format("<color=#f54900>{}</color>\n\n{}", ids, advice), popup->iconGame, Translated("OK"),
            HideAndGoHome, Translated("Contact Us"), [] { OpenLink(GameConfig::DISCORD_URL); }, Translated("Use VPN"),
            [] { OpenLink(GameConfig::GUIDE_USE_VPN_URL); }, false);
    } else {
        ToastManager::Instance().showToast(Translated("Download failed"));
        engine::LoadScene(SCENE_HOME);
    }
    AnalyticsHub::Instance().CustomGameEvents->DesignEventWithValue(fmt::format("DownloadSongFail:{}", songId), 1);
}

} // namespace rvx
