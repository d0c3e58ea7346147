/*
 * Gets the HTML text of a game and the address under which it runs. Load reads a delivered file
 * directly; for other games it first runs Download, which stores the page on disk, and then reads
 * that file. Failures are logged and leave the page empty, which the caller must check.
 */
#include "game/webgames/html5/HtmlPage.h"

#include "engine/base/Files.h"
#include "engine/base/Hash.h"
#include "engine/base/Numbers.h"
#include "game/content/downloads/CachedFileDownloader.h"
#include "game/core/IFpsCounter.h"
#include "game/core/ProgressValue.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/DebugLog.h"
#include "game/data/SettingController.h"
#include "game/data/StoredKey.h"
#include "game/ui/loading/SceneLoading.h"

namespace rvx {

using namespace engine;

// Browsers keep stored data apart by host, so each file gets its own. The ending "invalid" is
// reserved and never leads to a real server.
std::string HtmlPage::LocalAddress(const std::string& file) { return "https://" + Sha1Hex(file) + ".page.invalid/"; }

std::string HtmlPage::FirstFileOf(const Html5GameData& game)
{
    if (game.bannerId.empty())
        return game.fileUrl;
    const StoredKey key("web_song_home_", game.bannerId);
    // The first address of a song is stored and returned from then on. If the song's file moves
    // later, the page keeps its host and with it the data it has saved.
    if (StoredText(key).empty())
        Store(key, game.fileUrl);
    return StoredText(key);
}

Result<std::string> HtmlPage::ReadDelivered(const std::string& path)
{
    const Result<std::string> file = JoinInside(GetFolders().streaming, path);
    // A bad path is passed on as the result, so both kinds of failure are logged below.
    Result<std::string> page = file ? ReadTextFile(*file) : file;
    if (!page)
        DebugLog::LogError("{}", page.Message());
    return page;
}

Routine HtmlPage::Download(std::shared_ptr<Html5GameData> game)
{
    const std::string path = game->LocalFilePath();
    if (path.empty())
        co_return;
    // Without the old file, the downloader has to fetch the page again.
    if (SettingController::IgnoreWebCache)
        (void)DeleteFile(path);
    DebugLog::Log("WebShellGame download file to: {} used mem: {}", path, IFpsCounter::UseMem);
    Routine download = CachedFileDownloader::Instance().DownloadOrLoadCached({.fileUrl = game->fileUrl,
                                                                              .absoluteLocalFilePath = path,
                                                                              .isFileNeeded = true,
                                                                              .isAwaited = true,
                                                                              .isUsable = CheckGamePage});
    while (download.Step()) {
        if (const ProgressValue* part = download.Current().As<ProgressValue>())
            SceneLoading::Instance()->ShowCustomLoadingText(
                Format("{0}...{1}%", Translated("Downloading map"), int(part->Progress * 100)));
        co_yield download.Current();
    }
    // Tells Load that the file has just been fetched.
    game->isNew = true;
    DebugLog::Log("WebShellGame download file done: {} used mem: {}", path, IFpsCounter::UseMem);
}

Routine HtmlPage::Load(std::shared_ptr<Html5GameData> game, std::shared_ptr<std::string> page)
{
    if (!game->isStreamming && !game->isNew)
        co_await Download(game);
    // Reset after one use: a game that is already marked as new skips one download, and the next
    // Load goes through Download again.
    game->isNew = false;
    const Result<std::string> text =
        game->isStreamming ? ReadDelivered(game->fileUrl) : ReadTextFile(game->LocalFilePath());
    if (text)
        *page = *text;
    if (page->empty())
        DebugLog::LogWarning("HTML content is empty or failed to read: {}", game->fileUrl);
}

} // namespace rvx
