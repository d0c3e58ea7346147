/// Downloads files and keeps copies of them. The result is the first of these that is available: a copy that is new
/// enough, the answer of the address, the answer of a second address, the old copy. If the first address takes too
/// long, the player is asked whether to change to the second one. If the same file is already being downloaded, waits
/// for that download instead of starting another.
///
///     Routine download = CachedFileDownloader::Instance().DownloadOrLoadCached({.fileUrl = url, ...});
///     while (download.Step())
///         co_yield download.Current(); // ProgressValues and waits
///     if (download.Current().As<HttpClientResponse>()) ...
#pragma once

#include "engine/net/Http.h"
#include "engine/object/Routine.h"

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>

namespace rvx {

/// The last item of a successful download.
struct HttpClientResponse {
    std::string Data; ///< the content, if isLoadData is true or no copy is kept
    bool FromCache = false;
    bool IsOutdated = false; ///< an old copy, because no server has sent a newer one
    std::string Text() const;
};

/// The last item of a failed download.
struct DownloadErrorMessage {
    std::string Message;
};

struct FileDownload {
    static constexpr int Never = -1; ///< for `cachedHours`: a copy never counts as new

    std::string fileUrl;
    std::string absoluteLocalFilePath;
    /// Hours for which a copy counts as new. 0: keeps no copy, unless isFileNeeded is true.
    int cachedHours = 0;
    bool isFileNeeded = false;           ///< keeps the file even if cachedHours is 0
    bool isLoadData = false;             ///< the response also contains the content
    bool isAwaited = false;              ///< the player is waiting: if the server is silent, an old copy is used soon
    std::string backupUrl;               ///< may be empty
    int stallSeconds = 60;               ///< seconds without any data after which the request fails
    engine::HttpFileCheck isUsable = {}; ///< returns an error for wrong files, such as a sign-in page instead of a song

    bool IsKept() const { return cachedHours > 0 || isFileNeeded; }
};

class CachedFileDownloader {
public:
    static CachedFileDownloader& Instance();

    /// Yields most items twice, so that a caller that steps the routine can read the first one and wait for the second.
    engine::Routine DownloadOrLoadCached(FileDownload wanted);

    struct Answer {
        std::function<void(bool isFromCache)> onSuccess;
        std::function<void()> onFailed;
        std::function<void(float)> onProgress;
    };
    /// Downloads the file and calls the functions of `answer`. If `allowToCache` is true and there is a copy, uses the
    /// copy, however old it is. Doesn't ask the player. Ends early if the host becomes inactive or is destroyed.
    void Download(engine::Ref<engine::Component> host, FileDownload wanted, bool allowToCache, Answer answer);

    /// Returns true if the last request to this address got an error status. Then the server was reached, so the
    /// network works.
    bool IsRefused(const std::string& fileUrl) const { return refused.contains(fileUrl); }

private:
    struct Attempt;

    engine::Routine DownloadAnew(FileDownload wanted);
    engine::Routine UntilSilent(FileDownload wanted, engine::Routine fetch);
    engine::Routine Fetch(FileDownload wanted, std::shared_ptr<Attempt> attempt);
    engine::Routine Ask(FileDownload wanted, std::shared_ptr<Attempt> attempt);
    std::shared_ptr<Attempt> UnderWay(const FileDownload& wanted) const;
    void AskIfTooSlow(std::shared_ptr<Attempt> attempt) const;
    void OfferOtherServer(std::shared_ptr<Attempt> attempt) const;
    void Finish(const FileDownload& wanted, const engine::HttpCall& call, Attempt& attempt);
    void ReportDownloadTime(const FileDownload& wanted) const;
    engine::Routine DownloadRoutine(FileDownload wanted, bool allowToCache, Answer answer);

    std::map<std::string, std::weak_ptr<Attempt>> attempts; ///< by the path of their file
    std::set<std::string> refused;                          ///< addresses whose last request got an error status
    /// Start of the newest download. The time until the player is asked is counted from here.
    double lastDownloadStartTime = 0;
    /// Until this time, downloads for which the player waits use an old copy at once, because the server didn't answer
    /// a moment ago.
    double oldCopiesServeUntil = 0;
};

} // namespace rvx
