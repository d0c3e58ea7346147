/// The way from a chosen song to its play.
#include <fmt/format.h>

#include "engine/input/Links.h"
#include "engine/object/Time.h"
#include "game/core/AnalyticsHub.h"
#include "game/core/DebugLog.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/menus/levels/LevelController.h"
#include "game/play/music/AudioManager2.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/dialogs/ToastManager.h"
#include "game/ui/loading/SceneLoading.h"
#include "game/ui/scenes/SceneController.h"

namespace rvx {

using namespace engine;

// Leaves the current screen, waits for the advertisement if one is asked for, starts or continues
// the level and then, if wanted, loads its scene. `onLoadedSceneCb` runs once the level has been
// started, but before the scene is loaded. A song that isn't in the build leads to
// DownloadSongFailPopup instead, without a level start or that callback.
Routine SceneController::EnterGameCor(SongRef song, GameMode mod, Difficulty mode, bool isTryWeek, bool isContinueGame,
                                      bool isChangeSceneAfterLoaded, OwnedCall onLoadedSceneCb, bool isShowShortAds,
                                      std::function<void(float)> onProgress)
{
    if (isChangingScene)
        co_return;
    // Set before the first wait, so that a call arriving meanwhile is turned away above. A call
    // that won't change the scene sets no such block.
    isChangingScene = isChangeSceneAfterLoaded;
    co_await LeaveScreen();

    LevelController& level = *LevelController::ins;
    level.gameDifficultMode = mode;
    if (!song->isIncludeInBuild) {
        SceneLoading::Instance()->EndLoading();
        DownloadSongFailPopup(*song);
        co_return;
    }
    // Shared with the callback, so the flag stays alive even if the callback outlasts this
    // routine. Without an advertisement it starts as true, and the wait below has nothing to wait
    // for.
    auto isAdOver = std::make_shared<bool>(!isShowShortAds);
    if (isShowShortAds)
        ShowAdBefore(true, [isAdOver] { *isAdOver = true; });
    if (onProgress)
        onProgress(1);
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

// Tells the player that the song can't be played. With a popup, its OK button leads home and the
// other two open links. Without one, a toast is shown and the home scene is loaded right away,
// because there is no button to do it.
void SceneController::DownloadSongFailPopup(View songId)
{
    const std::string country = PlayerDataPrefs::GetCountryCode();
    // Song 12 and country VN give the lines "gId: RVX", "sId: 12" and "cId: VN". Without a country
    // the third line is left out, label included.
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
