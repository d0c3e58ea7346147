/*
 * Turns a JSON list of web games into banners and opens the game whose banner is tapped. OnStarted
 * starts LoadList, which hands the parsed games to SetData; that builds the banners and starts
 * LoadImages for their pictures. A tap goes from the banner to the screen's OnClickBanner, which
 * starts OpenGame. The chosen game reaches the next scene through ComingPlay.
 */
#include "game/webgames/html5/LoopBannerListScreen.h"

#include "engine/app/Analytics.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "engine/object/RecordJson.h"
#include "engine/object/Time.h"
#include "game/ads/AdsManager.h"
#include "game/content/downloads/CachedFileLoader.h"
#include "game/core/CommonUtils.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/levels/ComingPlay.h"
#include "game/ui/loading/SceneLoading.h"
#include "game/ui/loading/ScreenReady.h"
#include "game/webgames/html5/HtmlPage.h"

namespace rvx {

using namespace engine;

DESCRIBE(LoopGameBanner)
{
    FIELDS(imageLoader, text, gDownloaded)
    CALLABLE(OnClickBanner)
}

DESCRIBE(LoopBannerListScreen)
{
    BASES(SceneController)
    FIELDS(loopGameBannerPrefab, loopGameBannerParent, html5GameJson)
}

// One banner

void LoopGameBanner::SetData(std::shared_ptr<Html5GameData> game)
{
    html5GameData = std::move(game);
    text->SetText(html5GameData->bannerText);
    // This object may be left out. It shows the state at the time of the call; a later download
    // doesn't change it until SetData runs again.
    if (gDownloaded)
        gDownloaded->SetActive(!html5GameData->IsAvailable());
}

Routine LoopGameBanner::LoadImageFromUrl()
{
    const std::string& url = html5GameData->bannerUrl;
    if (!url.empty())
        co_await imageLoader->LoadFromUrlCoroutine(url, CommonUtils::UrlToCachePath(url, ImageLoader::BannerFolder));
}

void LoopGameBanner::OnClickBanner() { loopBannerListScreen->OnClickBanner(html5GameData); }

// The list

void LoopBannerListScreen::OnStarted()
{
    SceneController::OnStarted();
    ScreenReady();
    Start(this, LoadList());
    if (AdsManager::ins)
        AdsManager::ins->ShowAdsAndLoading(true);
}

Routine LoopBannerListScreen::LoadList()
{
    // The text is shared with the callback, which fills it while this routine waits. If nothing
    // arrives, it stays empty and the screen shows no banners.
    auto json = std::make_shared<std::string>(html5GameJson ? html5GameJson->text : "");
    if (!html5GameJson && !GameConfig::HTML5_GAME_URL.empty())
        co_await CachedFileLoader::DownloadText(GameConfig::HTML5_GAME_URL,
                                                [json](std::string text) { *json = std::move(text); });
    if (json->empty())
        co_return;
    const Result<Json> list = Json::Parse(*json);
    if (!list)
        co_return LogError("the list of web games can't be read: {}", list.Message());
    std::vector<Game> games;
    for (const Json& entry : *list)
        FromJson(entry, *games.emplace_back(std::make_shared<Html5GameData>()));
    SetData(games);
}

void LoopBannerListScreen::SetData(const std::vector<Game>& games)
{
    for (const Ref<LoopGameBanner>& banner : bannerViews)
        Destroy(Ref<Object>(&banner->GetObject()));
    bannerViews.clear();
    for (const Game& game : games) {
        Ref<LoopGameBanner> banner = Instantiate(loopGameBannerPrefab, loopGameBannerParent)->Get<LoopGameBanner>();
        banner->SetData(game);
        banner->loopBannerListScreen = this;
        bannerViews.push_back(banner);
    }
    Start(this, LoadImages());
}

Routine LoopBannerListScreen::LoadImages()
{
    co_await NextFixedStep();
    // Works on a copy, because SetData may replace `bannerViews` while a picture is loading, which
    // would break a loop over the member. Pictures load one after another, so a slow one delays
    // those behind it.
    const std::vector<Ref<LoopGameBanner>> banners = bannerViews;
    for (const Ref<LoopGameBanner>& banner : banners)
        if (banner) {
            DebugLog::Log("Load banner image from url: {}", banner->html5GameData->bannerUrl);
            co_await banner->LoadImageFromUrl();
        }
}

void LoopBannerListScreen::OnClickBanner(Game game)
{
    // The first tap finds false and goes on; further taps find true and are ignored. Only a
    // cancelled or failed download sets it back.
    if (std::exchange(isOpening, true))
        return;
    // Must come before the next line, which moves `game` away.
    Analytics::Design("Tuvo_Start:" + game->bannerText);
    Start(this, OpenGame(std::move(game)));
}

/// Downloads the game while an advertisement is shown, so that the download seems shorter. If the advertisement doesn't
/// end within ten seconds, opens the game all the same.
Routine LoopBannerListScreen::OpenGame(Game game)
{
    constexpr double LongestAd = 10; // seconds
    ComingPlay::ins->html5GameData = game;
    const double since = Time::RealNow();
    // Shared, because the advertisement may end after this routine has already returned.
    auto isClosed = std::make_shared<bool>(false);
    AdsManager::ShowBefore(true, {this, [isClosed] { *isClosed = true; }});
    if (!game->isStreamming) {
        const Ref<SceneLoading> overlay = SceneLoading::Instance();
        overlay->StartLoading();
        co_await overlay->UntilCancelled(HtmlPage::Download(game));
        // What counts is whether a page is there, not whether the download worked, so an older
        // copy will do. After a cancel or a failure the player stays on the list, and `isOpening`
        // must be cleared or no banner would react again.
        if (overlay->IsCancelled() || !game->IsAvailable()) {
            if (!overlay->IsCancelled())
                DownloadSongFailPopup(game->bannerId);
            overlay->EndLoading();
            isOpening = false;
            co_return;
        }
    }
    // The time counts from before the download. If that took 7 seconds, at most about 3 more are
    // spent here; after 12 seconds there is no wait at all.
    co_await Until([isClosed, since] { return *isClosed || Time::RealNow() - since > LongestAd; });
    LoadScene(std::string(SCENE_GAME_HTML5));
}

} // namespace rvx
