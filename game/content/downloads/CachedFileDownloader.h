/// Fetches files and keeps them: a copy that is young enough, else what the address sends, else what a second address
/// sends, else the old copy. The player is asked before he waits too long for the first one. A file that is on its way
/// already is waited for, and not asked for again.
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

/// The last item of a download that succeeded.
struct HttpClientResponse {
    std::string Data; ///< only when it was asked for
    bool FromCache = false;
    bool IsOutdated = false; ///< nobody sent a newer one
    std::string Text() const;
};

/// The last item of a download that failed.
struct DownloadErrorMessage {
    std::string Message;
};

struct FileDownload {
    static constexpr int Never = -1; ///< as `cachedHours`: who has a copy wants it anew

    std::string fileUrl;
    std::string absoluteLocalFilePath;
    int cachedHours = 0;                 ///< how long a copy counts as new; 0: none is kept, if no file is needed
    bool isFileNeeded = false;           ///< kept in any case
    bool isLoadData = false;             ///< the answer brings the content, too
    bool isAwaited = false;              ///< by the player: an old copy serves as soon as the server seems silent
    std::string backupUrl;               ///< may be empty
    int stallSeconds = 60;               ///< without a byte, until the server is given up
    engine::HttpFileCheck isUsable = {}; ///< what fails counts as not arrived: a sign-in page is no song

    bool IsKept() const { return cachedHours > 0 || isFileNeeded; }
};

class CachedFileDownloader {
public:
    static CachedFileDownloader& Instance();

    /// Each item comes twice: whoever steps the routine looks at the one and waits for the other.
    engine::Routine DownloadOrLoadCached(FileDownload wanted);

    struct Answer {
        std::function<void(bool isFromCache)> onSuccess;
        std::function<void()> onFailed;
        std::function<void(float)> onProgress;
    };
    /// The same by calls, without question and without an age of copies. Ends with its host.
    void Download(engine::Ref<engine::Component> host, FileDownload wanted, bool allowToCache, Answer answer);

    /// The server was reached the last time, and had nothing: the network isn't at fault.
    bool IsRefused(const std::string& fileUrl) const { return refused.contains(fileUrl); }

private:
    struct Attempt;

    engine::Routine DownloadAnew(FileDownload wanted);
    engine::Routine UntilSilent(FileDownload wanted, engine::Routine fetch);
    engine::Routine Fetch(FileDownload wanted, std::shared_ptr<Attempt> attempt);
    engine::Routine Ask(FileDownload wanted, std::shared_ptr<Attempt> attempt);
    std::shared_ptr<Attempt> UnderWay(const FileDownload& wanted) const;
    void MindPatience(std::shared_ptr<Attempt> attempt) const;
    void OfferOtherServer(std::shared_ptr<Attempt> attempt) const;
    void Finish(const FileDownload& wanted, const engine::HttpCall& call, Attempt& attempt);
    void CountTime(const FileDownload& wanted) const;
    engine::Routine DownloadRoutine(FileDownload wanted, bool allowToCache, Answer answer);

    std::map<std::string, std::weak_ptr<Attempt>> attempts; ///< by their files
    std::set<std::string> refused;                          ///< addresses
    double lastDownloadStartTime = 0; ///< of the newest download: the player's patience begins anew with it
    double oldCopiesServeUntil = 0;   ///< for who waits: the server was silent a moment ago
};

} // namespace rvx
