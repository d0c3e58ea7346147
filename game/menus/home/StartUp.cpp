// The steps that the program takes in the background while the home screen is shown.
#include "engine/app/Analytics.h"
#include "engine/app/RemoteValues.h"
#include "engine/base/Log.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "engine/scene/Scenes.h"
#include "game/ads/AdOnScreen.h"
#include "game/ads/AppOpenAdsManager.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongDataLoaderController.h"
#include "game/levels/SongRun.h"
#include "game/menus/home/AppLinkFollower.h"
#include "game/menus/home/GameIntroController.h"
#include "game/menus/home/HomeController.h"
#include "game/menus/home/HomeServices.h"
#include "game/menus/home/ModeSelectController.h"
#include "game/menus/notices/SavingNotice.h"
#include "game/online/GeoCountry.h"
#include "game/progress/PlayerInfoController.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/loading/SceneLoading.h"
#include "game/webgames/catalog/PortalLaunch.h"

namespace rvx {

using namespace engine;

static void TellOnOverlay(std::string_view status)
{
    if (!status.empty())
        SceneLoading::Instance()->ShowCustomLoadingText(status);
}

Routine HomeController::StartUp()
{
    SavingNotice::Instance(); // from now on, it warns if progress can't be saved
    TellOnOverlay(Translated("Loading Config"));
    auto next = std::make_shared<Next>(Next{SCENE_MODE_SELECT()});
    if (PlayerDataPrefs::isFirstHomeVisit) {
        GreetNewRun(*next);
        co_await NextFrame(); // an advertisement that is already loaded can appear in this frame
    }
    // nothing here depends on the country, so the start doesn't wait for its server
    if (PlayerDataPrefs::GetCountryCode().empty())
        Start(this, GeoCountry::GetCurrentGeoCountry([](bool isKnown, const std::string& code) {
                  if (isKnown)
                      PlayerDataPrefs::SetCountryCode(code);
              }));
    co_await EndOfFrame();
    if (ITrackingQuestion::current)
        ITrackingQuestion::current->Ask();
    co_await WaitForSongData();
    PlayerInfoController::Instance().UpdatePlayerInfo(); // the song data contains the pictures of players
    co_await ChooseWebGame(next);
    if (isChangingScene)
        co_return; // the player has gone on without waiting
    if (next->scene == SCENE_MODE_SELECT())
        next->scene = FirstMenu();
    loadSceneOperation = LoadSceneAsync(next->scene, false);
    startupFinished = true;
    SceneLoading::Instance()->EndLoading();
    if (isAskingToSkip)
        CommonPopup::ins()->Hide();
    if (next->entersByItself) {
        EnterGame();
        co_return;
    }
    if (!PlayerDataPrefs::IsSameAppVersionAsLastRun())
        Analytics::Design("Application:Version:" + GameConfig::GAME_VERSION_STR);
    co_await PlayIntro();
}

/// Called once in each run of the program.
void HomeController::GreetNewRun(Next& next)
{
    PlayerDataPrefs::IncreaseNumberTimePlayGame();
    const bool isNewcomer = PlayerDataPrefs::GetNumberTimePlayGame() == 1;
    if (isNewcomer && GameConfig::IS_GO_TO_SCENE_GAME_IN_FIRST_TIME == 1) {
        const std::string& tutorial = GameConfig::TUTORIAL_SONG_ID;
        if (const int song = tutorial.empty() ? -1 : SongCatalog::ins->GetCurrentSongIndex(tutorial); song >= 0) {
            SongCatalog::ins->currentSongId = song;
            ModeChoice::ins->gameMode = GameMode::FreePlay;
            PlayerDataPrefs::isFirstRunTutorial = true;
        }
        next.scene = SongRun::ins->GetSceneGameName();
    } else if (isNewcomer) {
        ModeSelectController::preSubscene = "StoryMode"; // which begins with the tutorial
    }
    PlayerDataPrefs::isFirstHomeVisit = false;
    LoadAndShowOpenAds();
    // Drive scripts count their time from the home screen, and play the film themselves.
    if (GameIntroController::ins && !World::Get().IsStepped())
        GameIntroController::ins->PreloadGameIntro();
}

/// Shows an advertisement at the start. If it arrives after the next scene was chosen, it isn't shown here.
void HomeController::LoadAndShowOpenAds()
{
    if (!AppOpenAdsManager::ins)
        return;
    AppOpenAdsManager::ins->AppOpen_LoadAds([home = Ref<HomeController>(this)] {
        if (home && !home->startupFinished)
            AppOpenAdsManager::ins->AppOpen_ShowAdIfAvailable(false);
    });
}

// Song data

/// Waits for the song data. This is mostly over before the player notices it. A longer wait covers the screen and can
/// be skipped.
Routine HomeController::WaitForSongData()
{
    constexpr double Unseen = 0.7; // seconds
    const double since = Time::RealNow();
    auto isOver = [this] {
        Ref<SongDataLoaderController> loader = SongDataLoaderController::ins;
        return !loader || loader->isDownloadedSongData || loader->isSkipDownload || isSongDataSkipped;
    };
    auto isOverOrLong = [isOver, since] { return isOver() || Time::RealNow() - since > Unseen; };
    co_await Until(isOverOrLong);
    if (isOver() || isChangingScene)
        co_return;
    SceneLoading::Instance()->StartLoading();
    SceneLoading::Instance()->ShowCustomLoadingTextWithSkipButton(Translated("Loading Song Data"),
                                                                  {this, [this] { AskToSkipSongData(); }}, false);
    co_await Until(isOver);
}

void HomeController::AskToSkipSongData()
{
    isAskingToSkip = true;
    auto hide = [this] {
        isAskingToSkip = false;
        CommonPopup::ins()->Hide();
    };
    auto skip = [this, hide] {
        hide();
        SceneLoading::Instance()->EndLoading();
        isSongDataSkipped = true;
    };
    CommonPopup::ins()->Show(
        "", Translated("Skip download data will be missing latest song or character data, are you sure?"),
        Translated("Yes"), {this, skip}, Translated("No"), {this, hide});
}

// Web games

/// Chooses a web game as the next scene, if a link or the configuration leads to one. Waits for the list of web games
/// only in this case. Other players would only see the first picture of the film during the wait.
Routine HomeController::ChooseWebGame(std::shared_ptr<Next> next)
{
    const bool mayDownload = !RemoteValues::Get().IsServerSilent();
    if (!AppLinkService::HasPendingPayload() && GameConfig::WEB_GAME_ONLY != 1) {
        if (webGameCatalog)
            Start(this, catalogLoader.EnsureCatalogLoaded(webGameCatalog, mayDownload));
        co_return;
    }
    if (webGameCatalog)
        co_await catalogLoader.EnsureCatalogLoaded(webGameCatalog, mayDownload,
                                                   [](float, const std::string& status) { TellOnOverlay(status); });
    if (isChangingScene)
        co_return; // the next screen handles the link
    const auto& catalog = catalogLoader.Catalog();
    const std::optional<AppLinkPayload> link = AppLinkService::TryConsumePendingPayload();
    if (link && AppLinkFollower::TakeGameOf(*link, catalog)) {
        DebugLog::Log("HomeController prepared web shell app-link launch: {}", link->Url);
        *next = {std::string(SCENE_GAME_WEB_SHELL), true};
    }
    if (GameConfig::WEB_GAME_ONLY == 1 && next->scene == SCENE_MODE_SELECT() && catalog && catalog->HasPortal()) {
        SongCatalog::ins->SetGameMode(GameMode::FreePlayHtml5);
        ComingPlay::ins->html5GameData = MakePortalLaunch(catalog->PortalEntry());
        next->scene = SCENE_GAME_WEB_SHELL;
    }
}

// The film

Routine HomeController::PlayIntro()
{
    Ref<GameIntroController> intro = GameIntroController::ins;
    if (!intro || !intro->HasGameIntroAvailable())
        co_return;
    co_await Until([this, intro] { return enterRequested || !intro || (intro->IsPreloaded() && !IsAdOnScreen()); });
    if (intro)
        intro->PlayGameIntro();
}

} // namespace rvx
