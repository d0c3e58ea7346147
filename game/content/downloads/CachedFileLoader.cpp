/*
 * Brings a file from its address to something usable: an opened bundle, or a JSON text handed to a
 * callback. An address is first turned into a path, then CachedFileDownloader refreshes the file
 * at that path, and only after that is the file opened or its content passed on. The variants that
 * load from the copy skip the middle step and work without a server. Bundles are always opened
 * from the stored file, while a downloaded text is taken from the response.
 */
#include "game/content/downloads/CachedFileLoader.h"

#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "game/content/CachedFilePath.h"
#include "game/content/downloads/AssetBundleCenter.h"
#include "game/content/downloads/CachedFileDownloader.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"

namespace rvx {

using namespace engine;

static Routine OpenBundle(std::string path)
{
    // Shared, because the callback fills the handle and the routine yields it afterwards. It stays
    // empty if no bundle arrives.
    auto handle = std::make_shared<AssetBundleHandle>();
    auto take = [handle](BundleRef bundle) { handle->AssetBundle = bundle; };
    co_await AssetBundleCenter::Instance().LoadLocalAssetBundleAsync(path, false, "", take);
    co_yield handle;
}

Routine CachedFileLoader::DownloadAssetBundle(std::string fileUrl, int numCachedHours, bool isAwaited)
{
    // The path is empty for an address that would lead out of the folder, so this must be checked
    // before the download gets a target.
    const std::string path = CachedFilePath(fileUrl);
    if (path.empty()) {
        co_yield DownloadErrorMessage{"This address leads out of the folder for downloads"};
        co_return;
    }
    // The bundle is opened from the file, so the file must be kept even if numCachedHours is 0:
    // then cachedHours > 0 is false, but isFileNeeded makes IsKept() true.
    Routine download = CachedFileDownloader::Instance().DownloadOrLoadCached({.fileUrl = fileUrl,
                                                                              .absoluteLocalFilePath = path,
                                                                              .cachedHours = numCachedHours,
                                                                              .isFileNeeded = true,
                                                                              .isAwaited = isAwaited,
                                                                              .isUsable = CheckBundle});
    // Passes progress on to the caller. After a failure, the last item passed on is the
    // DownloadErrorMessage, and nothing may follow it.
    while (download.Step())
        co_yield download.Current();
    if (download.Current().As<HttpClientResponse>())
        co_await OpenBundle(path);
}

Routine CachedFileLoader::LoadCachedAssetBundle(std::string fileUrl, bool ignoreCacheExpired, int numCachedHours)
{
    const std::string path = CachedFilePath(fileUrl);
    // With ignoreCacheExpired, the age doesn't matter and numCachedHours isn't used, but the file
    // must still exist.
    if (FileExists(path) && (ignoreCacheExpired || HasValidCache(fileUrl, numCachedHours)))
        co_await OpenBundle(path);
    else
        co_yield DownloadErrorMessage{"Empty downloaded file!"};
}

bool CachedFileLoader::HasValidCache(const std::string& fileUrl, int numCachedHours)
{
    // The time of the download is stored apart from the file, so a time that is still valid
    // doesn't prove that the file is there.
    return !ApplicationStorageFactory::Instance().CloudAssetStorage.IsExpired(fileUrl, numCachedHours) &&
           FileExists(CachedFilePath(fileUrl));
}

/// Returns an error if the file isn't JSON, so that a sign-in page doesn't replace the list.
static Outcome CheckJson(const std::string& file)
{
    // A file that can't be read is refused like one that isn't JSON, with the message of the read
    // error.
    const Result<std::string> text = ReadTextFile(file);
    const Result<Json> json = text ? Json::Parse(*text) : Error{text.Message()};
    return json ? Outcome(Done{}) : Error{json.Message()};
}

Routine CachedFileLoader::DownloadText(std::string fileUrl, std::function<void(std::string)> take)
{
    // isLoadData is needed because the text is read from the response below, not from the file.
    Routine download =
        CachedFileDownloader::Instance().DownloadOrLoadCached({.fileUrl = fileUrl,
                                                               .absoluteLocalFilePath = CachedFilePath(fileUrl),
                                                               .cachedHours = GameConfig::NUM_HOUR_EXPIRE_SONGDATA,
                                                               .isLoadData = true,
                                                               .isUsable = CheckJson});
    while (download.Step())
        co_yield download.Current();
    // Current() still holds the last item after the loop. It is no HttpClientResponse if the
    // download failed, and then the pointer is null.
    const HttpClientResponse* response = download.Current().As<HttpClientResponse>();
    if (response && !response->Data.empty())
        take(response->Text());
}

Routine CachedFileLoader::LoadCachedText(std::string fileUrl, std::function<void(std::string)> take)
{
    const std::string path = fileUrl.empty() ? "" : CachedFilePath(fileUrl);
    if (!FileExists(path))
        co_return;
    if (const Result<std::string> text = ReadTextFile(path))
        take(*text);
}

Routine CachedFileLoader::CopyStreamingAssetToFile(std::string streamingPath, std::string filePath)
{
    DebugLog::Log("Load from streaming asset : {}", streamingPath);
    if (FileExists(filePath)) {
        DebugLog::Log("File is exist: {}", filePath);
        co_return;
    }
    // A failure is only logged, so a caller that needs the file has to look whether it exists
    // afterwards.
    const HttpCallRef call = SendHttp({.url = streamingPath, .file = filePath});
    co_await call;
    if (call->Result() == HttpResult::Success)
        DebugLog::Log("Asset bundle loaded successfully and saved to {}", filePath);
    else
        DebugLog::LogError("Couldn't copy {}: {}", streamingPath, call->Problem());
}

} // namespace rvx
