#include "engine/base/Files.h"
#include "engine/base/Numbers.h"
#include "engine/object/Time.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/DebugLog.h"
#include "game/ui/loading/SceneLoading.h"
#include "game/webgames/shell/WebShellGame.h"

namespace rvx {

using namespace engine;

namespace {

constexpr double LongestStandstill = 30; ///< seconds; then the page is shown as it is, and can be closed

bool IsWebAddress(const std::string& address)
{
    return address.starts_with("http://") || address.starts_with("https://");
}

} // namespace

Routine WebShellGame::LoadWebContentRoutine()
{
    const Text address = html5GameData ? html5GameData->fileUrl : "";
    if (!html5GameData)
        DebugLog::LogError("WebShellGame html5GameData is null.");
    if (address.empty()) {
        LeaveWithNotice(Translated("This page can't be opened."));
        co_return;
    }
    co_await PrepareOrientationRoutine();
    loadError.clear();
    if (IsWebAddress(address)) {
        if (bridge)
            bridge->Admit({address});
        webView->LoadUrl(address);
    } else {
        const Result<Text> file = JoinInside(GetFolders().streaming, address);
        const Result<Text> page = file ? ReadTextFile(*file) : file;
        if (!page) {
            DebugLog::LogError("{}", page.Message());
            LeaveWithNotice(Translated("This page can't be opened."));
            co_return;
        }
        if (bridge)
            bridge->Admit({Text(WebView::LocalPage)});
        webView->LoadHtml(*page);
    }
    co_await WaitForLoadRoutine(address);
}

Routine WebShellGame::WaitForLoadRoutine(Text source)
{
    co_await NextFrame();
    co_await NextFrame();
    float progress = 0;
    double since = Time::RealNow();
    while (webView && webView->IsLoading() && Time::RealNow() - since < LongestStandstill) {
        if (std::exchange(progress, webView->Progress()) != progress)
            since = Time::RealNow();
        SceneLoading::Instance()->ShowCustomLoadingText(
            Format("{0} {1}%", Translated("Loading..."), int(progress * 100)));
        co_await NextFixedStep();
    }
    DebugLog::Log("WebShellGame load content done: {}", source);
    if (!webView)
        co_return;
    SceneLoading::Instance()->EndLoading();
    webView->Show();
    if (!loadError.empty())
        LeaveWithNotice(Translated("This page can't be opened."));
}

bool WebShellGame::TryGoBack() { return false; }

} // namespace rvx
