/*
 * Gets files over HTTP and keeps copies on the device. DownloadOrLoadCached uses a copy if it may,
 * and otherwise goes through DownloadAnew, Fetch and Ask to the network, where Finish turns the
 * answer into a response or a problem text. Routines that want the same local file share one
 * request through the attempts map. If an address fails, the same steps run with the backup
 * address, and an old copy is the last resort. Download is the way for callers who only need the
 * file: it reports through callbacks and doesn't fall back to an old copy after a failure.
 */
#include "game/content/downloads/CachedFileDownloader.h"

#include "engine/base/Files.h"
#include "engine/base/Unicode.h"
#include "engine/object/Time.h"
#include "game/content/downloads/AssetBundleCenter.h"
#include "game/core/AnalyticsHub.h"
#include "game/core/IFpsCounter.h"
#include "game/core/ProgressValue.h"
#include "game/core/RoutineHosts.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/stage/PlayUnderWay.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/loading/SceneLoading.h"

#include <filesystem>

namespace rvx {

using namespace engine;

/// A request to one address, and its result.
struct CachedFileDownloader::Attempt {
    bool mayAsk = false; ///< the player may be asked whether to try another server
    bool isAsked = false, isChangedServer = false;
    Ref<CommonPopup> question; ///< the dialog with the question, while it is open
    std::string url;
    float progress = 0;
    bool isOver = false;                          ///< also true if the routine was ended early
    std::shared_ptr<HttpClientResponse> response; ///< null if the request failed
    std::string problem;                          ///< why it failed; empty if it was cancelled

    void CloseQuestion();
};

static std::string Question() { return Translated("The server is too slow, do you want to change to another server?"); }

/// Closes the dialog, unless it already shows another message.
void CachedFileDownloader::Attempt::CloseQuestion()
{
    // Taking the reference out first makes a second call do nothing. That happens regularly,
    // because both the player's answer and the end of Ask call this.
    const Ref<CommonPopup> popup = std::exchange(question, nullptr);
    if (popup && popup->messageText->Text() == Question())
        popup->Hide();
}

std::string HttpClientResponse::Text() const { return DecodeText(Data); }

CachedFileDownloader& CachedFileDownloader::Instance()
{
    static CachedFileDownloader instance;
    return instance;
}

static CloudAssetStorage& Ages() { return ApplicationStorageFactory::Instance().CloudAssetStorage; }
static FileStorage& Storage() { return ApplicationStorageFactory::Instance().DeviceStorage; }

static void CountBackup(std::string_view file)
{
    AnalyticsHub::Instance().CustomGameEvents->OnDownloadFromBackup(file);
}

// Puts the backup address in the place of the main one and leaves no further backup. This ends the
// recursion in DownloadAnew and DownloadRoutine after one more try.
static FileDownload BackupOf(FileDownload wanted)
{
    wanted.fileUrl = std::exchange(wanted.backupUrl, "");
    return wanted;
}

static Routine Twice(Item item)
{
    co_yield item;
    co_yield item;
}

/// Reads the content of the copy, if isLoadData is true. If the copy can't be read, the response stays without content.
static Routine ReadCopy(FileDownload wanted, std::shared_ptr<HttpClientResponse> response)
{
    if (!wanted.isLoadData)
        co_return;
    Routine read = Storage().ReadBytes(wanted.absoluteLocalFilePath);
    while (read.Step())
        co_await NextFrame();
    // LoadCopy has set FromCache before the read, so it is taken back here if no bytes arrive.
    if (FileBytes* file = read.HasFailed() ? nullptr : read.Current().As<FileBytes>())
        response->Data = std::move(file->bytes);
    else
        response->FromCache = false;
}

static Routine LoadCopy(FileDownload wanted, bool isOutdated)
{
    co_yield ProgressValue(1);
    DebugLog::Log("Load From cached file: {} used mem: {}", wanted.fileUrl, IFpsCounter::UseMem);
    auto response = std::make_shared<HttpClientResponse>();
    response->FromCache = true;
    response->IsOutdated = isOutdated;
    co_await ReadCopy(wanted, response);
    co_yield response;
}

static bool HasCopy(const FileDownload& wanted) { return wanted.IsKept() && FileExists(wanted.absoluteLocalFilePath); }

/// Returns true if the copy is too old. Its age is counted from the last answer of either address.
static bool IsOld(const FileDownload& wanted)
{
    // The time of an answer is stored for each address. With cachedHours 24, a copy isn't old if
    // the main address answered 30 hours ago but the backup 2 hours ago.
    return Ages().IsExpired(wanted.fileUrl, wanted.cachedHours) &&
           (wanted.backupUrl.empty() || Ages().IsExpired(wanted.backupUrl, wanted.cachedHours));
}

// Decides whether an old copy may be used before the download has failed. After a failure,
// DownloadAnew takes any copy that exists, even if cachedHours is Never.
static bool CanOldCopyServe(const FileDownload& wanted)
{
    return wanted.isAwaited && wanted.cachedHours != FileDownload::Never && HasCopy(wanted);
}

Routine CachedFileDownloader::DownloadOrLoadCached(FileDownload wanted)
{
    DebugLog::Log("DOWNLOAD FILE or load cached : {}, {} cachedHours: {} isLoadData: {} backupUrl: {} used mem: {}",
                  wanted.fileUrl, wanted.absoluteLocalFilePath, wanted.cachedHours, wanted.isLoadData, wanted.backupUrl,
                  IFpsCounter::UseMem);
    // There is one value for the whole downloader. Each new request moves it, and both
    // AskIfTooSlow and ReportDownloadTime measure from it.
    lastDownloadStartTime = Time::RealNow();
    if (HasCopy(wanted) && !IsOld(wanted))
        return LoadCopy(std::move(wanted), false);
    // UntilSilent has lately met a silent server. Without this shortcut, each further awaited file
    // would cost the full patience again.
    if (CanOldCopyServe(wanted) && lastDownloadStartTime < oldCopiesServeUntil)
        return LoadCopy(std::move(wanted), true);
    return DownloadAnew(std::move(wanted));
}

/// Runs the download, but ends it early if the server is silent and an old copy can be used. The patience must be
/// shorter than that of CustomObjectCacheManager, because a song would otherwise start without the copy.
Routine CachedFileDownloader::UntilSilent(FileDownload wanted, Routine fetch)
{
    // Example: the progress last changed at second 10. At the first step after second 14 the
    // routine may end, and until about second 74 awaited files get their old copies without a
    // request.
    constexpr double Patience = 4, Grudge = 60; // seconds
    float progress = 0;
    double since = Time::RealNow();
    while (fetch.Step()) {
        const ProgressValue* part = fetch.Current().As<ProgressValue>();
        const double now = Time::RealNow();
        // Only a changed value counts as a sign of life. Fetch repeats the last progress while
        // nothing arrives, so counting each item would hide the silence.
        if (part && std::exchange(progress, part->Progress) != part->Progress)
            since = now;
        if (now - since > Patience) {
            // Set even if this file has no old copy, because other awaited files may have one.
            // While the silence lasts, each further step moves the end of this period.
            oldCopiesServeUntil = now + Grudge;
            if (CanOldCopyServe(wanted))
                co_return;
        }
        co_yield fetch.Current();
    }
}

/// Downloads the file. The old copy is only replaced when the new file is complete.
Routine CachedFileDownloader::DownloadAnew(FileDownload wanted)
{
    auto attempt = std::make_shared<Attempt>();
    attempt->mayAsk = !wanted.backupUrl.empty();
    Routine fetch = Fetch(wanted, attempt);
    co_await (wanted.isAwaited ? UntilSilent(wanted, std::move(fetch)) : std::move(fetch));
    // A null response means a failure, the player's wish for another server, or an early end by
    // UntilSilent. All three continue with the backup address if there is one.
    if (attempt->response) {
        if (wanted.IsKept()) {
            // Stored under the address that answered, which is the backup address on the second
            // try. IsOld relies on this.
            Ages().SetCachedTime(UtcNow(), wanted.fileUrl);
            co_await ReadCopy(wanted, attempt->response);
        }
        co_await Twice(Item(attempt->response));
    } else if (!wanted.backupUrl.empty()) {
        CountBackup(std::filesystem::path(wanted.absoluteLocalFilePath).filename().string());
        // After an early end by UntilSilent, oldCopiesServeUntil has just been set, so this call
        // returns the old copy at once and sends no request to the backup address.
        co_await DownloadOrLoadCached(BackupOf(wanted));
    } else if (HasCopy(wanted)) {
        DebugLog::Log("Load file from cached after download error {}", wanted.absoluteLocalFilePath);
        co_await LoadCopy(wanted, true);
    } else {
        // Reached only if there is neither a backup address nor a copy.
        co_await Twice(Item::Of(DownloadErrorMessage{attempt->problem}));
    }
}

// A length that can't be read counts as empty too.
static Outcome CheckNotEmpty(const std::string& file)
{
    const Result<int64_t> length = FileLength(file);
    if (length && *length > 0)
        return Done{};
    return Error{"Empty downloaded file!"};
}

// Finds the running request for the same local file. Files that aren't kept have no shared path,
// so they are never joined. The map doesn't keep attempts alive, and entries that are over are
// ignored, so nobody has to remove them.
std::shared_ptr<CachedFileDownloader::Attempt> CachedFileDownloader::UnderWay(const FileDownload& wanted) const
{
    const auto found = wanted.IsKept() ? attempts.find(wanted.absoluteLocalFilePath) : attempts.end();
    const std::shared_ptr<Attempt> attempt = found == attempts.end() ? nullptr : found->second.lock();
    return attempt && !attempt->isOver ? attempt : nullptr;
}

// First waits for another routine that is getting the same file. Its response is taken over, and
// so is its problem if it asked the same address, because a second request would hardly end
// differently. If it failed at another address or was cancelled, the loop checks again for a
// running request, and then this routine sends its own.
Routine CachedFileDownloader::Fetch(FileDownload wanted, std::shared_ptr<Attempt> attempt)
{
    while (const std::shared_ptr<Attempt> other = UnderWay(wanted)) {
        while (!other->isOver)
            co_await Twice(Item::Of(ProgressValue(other->progress)));
        // A copy of the response, because each caller fills in the content according to its own
        // isLoadData.
        if (other->response)
            attempt->response = std::make_shared<HttpClientResponse>(*other->response);
        else if (other->url == wanted.fileUrl)
            attempt->problem = other->problem;
        if (attempt->response || !attempt->problem.empty())
            co_return;
    }
    // Nothing waits between the last UnderWay and the entry in the map, so two routines can't both
    // start a request for one file.
    attempt->url = wanted.fileUrl;
    if (wanted.IsKept())
        attempts[wanted.absoluteLocalFilePath] = attempt;
    // The deleter of this empty pointer runs when the routine ends, also if it is destroyed early.
    // Without it, routines that wait for isOver would wait forever.
    const std::shared_ptr<void> end(nullptr, [attempt](void*) { attempt->isOver = true; });
    co_await Ask(wanted, attempt);
}

/// Sends the request and waits for the answer. Cancels the request if the routine ends early.
Routine CachedFileDownloader::Ask(FileDownload wanted, std::shared_ptr<Attempt> attempt)
{
    DebugLog::Log("START TO DOWNLOAD FILE: {}, {}", wanted.fileUrl, wanted.absoluteLocalFilePath);
    // The size is checked first, so isUsable never gets an empty file. It is optional.
    auto check = [isUsable = wanted.isUsable](const std::string& file) {
        Outcome filled = CheckNotEmpty(file);
        return filled && isUsable ? isUsable(file) : filled;
    };
    HttpRequest request{.url = wanted.fileUrl, .stallSeconds = wanted.stallSeconds};
    // Only kept files are written to the device. Other content stays in memory, and Finish reads
    // it from the call.
    if (wanted.IsKept()) {
        request.file = wanted.absoluteLocalFilePath;
        request.checkFile = check;
    }
    const HttpCallRef call = SendHttp(std::move(request));
    const std::shared_ptr<void> closeQuestion(nullptr, [attempt](void*) { attempt->CloseQuestion(); });
    while (!call->IsDone() && !attempt->isChangedServer) {
        AskIfTooSlow(attempt);
        attempt->progress = call->Progress();
        co_await Twice(Item::Of(ProgressValue(attempt->progress)));
    }
    // If the player has changed the server, the response and the problem both stay empty. The
    // caller then continues with the backup address, and a waiting routine sends its own request.
    if (!attempt->isChangedServer)
        Finish(wanted, *call, *attempt);
}

/// Returns true during a play, unless the loading screen is visible. The player must not be disturbed then.
static bool IsPlayerBusy() { return IsPlayUnderWay() && !SceneLoading::Instance()->content->IsActive(); }

void CachedFileDownloader::AskIfTooSlow(std::shared_ptr<Attempt> attempt) const
{
    const double waited = Time::RealNow() - lastDownloadStartTime;
    if (!attempt->mayAsk || waited <= GameConfig::TIME_WAIT_DOWNLOAD_TO_CHANGE_SERVER)
        return;
    if (IsPlayerBusy()) {
        // Must come before CloseQuestion, which clears the question. If the player has already
        // answered No, the question is null here, so isAsked stays true and the dialog doesn't
        // return.
        attempt->isAsked &= !attempt->question; // a question that is closed here without an answer is asked again
        attempt->CloseQuestion();
    } else if (!attempt->isAsked && !CommonPopup::ins()->IsShown()) {
        // Another open dialog isn't replaced. The loop in Ask comes back here, so the question
        // appears once that dialog is gone.
        OfferOtherServer(attempt);
    }
}

void CachedFileDownloader::OfferOtherServer(std::shared_ptr<Attempt> attempt) const
{
    attempt->isAsked = true;
    attempt->question = CommonPopup::ins();
    // Each answer shares ownership of the attempt, so it can still be given when the request is
    // over.
    auto answer = [attempt](bool isChange) -> OwnedCall {
        return {&RoutineFunctions::Instance(), [attempt, isChange] {
                    attempt->isChangedServer = isChange;
                    attempt->CloseQuestion();
                }};
    };
    CommonPopup::ins()->SetBGEnable(false);
    CommonPopup::ins()->Show("", Question(), Translated("Yes"), answer(true), Translated("No"), answer(false), false);
}

static std::string ProblemOf(const FileDownload& wanted, const HttpCall& call)
{
    switch (call.Result()) {
    case HttpResult::Refused:
        return "Insecure connection not allowed. Use HTTPS url: " + wanted.fileUrl;
    case HttpResult::ErrorStatus:
        return "Protocol error, checking url again!!!";
    // Finish asks for a problem after a success only if content that isn't kept arrived empty.
    case HttpResult::Success:
        return "Empty downloaded file!";
    case HttpResult::Unusable:
        return call.Problem();
    default:
        return "Connection error!!!";
    }
}

void CachedFileDownloader::Finish(const FileDownload& wanted, const HttpCall& call, Attempt& attempt)
{
    // An address stays in this set only while its latest answer was an error status.
    refused.erase(wanted.fileUrl);
    if (call.Result() == HttpResult::ErrorStatus)
        refused.insert(wanted.fileUrl);
    // Kept files have already passed the check that Ask gave to the request, so only content in
    // memory is tested for emptiness here.
    if (call.Result() != HttpResult::Success || (!wanted.IsKept() && call.Bytes().empty())) {
        attempt.problem = ProblemOf(wanted, call);
        // Insecure addresses, which players can type, and a missing network aren't faults of the game, so they are only
        // warnings.
        const bool hasAnswer = call.Result() != HttpResult::Refused && call.Result() != HttpResult::NoConnection;
        if (hasAnswer)
            DebugLog::LogError("{}: {}", wanted.fileUrl, attempt.problem);
        else
            DebugLog::LogWarning("{}: {}", wanted.fileUrl, attempt.problem);
        return;
    }
    attempt.response = std::make_shared<HttpClientResponse>();
    attempt.response->Data = call.Bytes();
    if (!wanted.IsKept())
        return;
    // Done before any routine goes on, so that a caller who opens this path next gets the new
    // file.
    AssetBundleCenter::Instance().Forget(wanted.absoluteLocalFilePath);
    ReportDownloadTime(wanted);
}

void CachedFileDownloader::ReportDownloadTime(const FileDownload& wanted) const
{
    std::string host = Replace(Replace(wanted.fileUrl, "http://", ""), "https://", "");
    host = Replace(host.substr(0, host.find('/')), ".", "");
    const Result<int64_t> length = FileLength(wanted.absoluteLocalFilePath);
    // Dividing by 1048576 rounds down: 5,000,000 bytes are reported as 4 MB, and a file below one
    // megabyte as 0, like a length that can't be read.
    const int64_t megabytes = length ? *length >> 20 : 0;
    const double seconds = Time::RealNow() - lastDownloadStartTime;
    DebugLog::Log("Downloaded file: {} MB in {}s from {} - used mem: {}", megabytes, seconds, host,
                  IFpsCounter::UseMem);
    AnalyticsHub::Instance().CustomGameEvents->DesignEventWithValue(
        "DownloadSongTime:" + host + ":" + std::to_string(megabytes) + "MB", int(seconds));
}

void CachedFileDownloader::Download(Ref<Component> host, FileDownload wanted, bool allowToCache, Answer answer)
{
    Start(host, DownloadRoutine(std::move(wanted), allowToCache, std::move(answer)));
}

// Calls onSuccess with true for an existing file and with false after a download. It must be set,
// while onProgress and onFailed may be empty.
Routine CachedFileDownloader::DownloadRoutine(FileDownload wanted, bool allowToCache, Answer answer)
{
    // The age of the file doesn't matter here, unlike in DownloadOrLoadCached.
    if (allowToCache && FileExists(wanted.absoluteLocalFilePath)) {
        DebugLog::Log("LOAD FILE FROM CACHE: {}", wanted.absoluteLocalFilePath);
        answer.onSuccess(true);
        co_return;
    }
    lastDownloadStartTime = Time::RealNow();
    wanted.isFileNeeded = true;
    auto attempt = std::make_shared<Attempt>();
    Routine fetch = Fetch(wanted, attempt);
    while (fetch.Step()) {
        const Item item = fetch.Current();
        if (const ProgressValue* progress = item.As<ProgressValue>(); progress && answer.onProgress)
            answer.onProgress(progress->Progress);
        co_yield item;
    }
    if (attempt->response) {
        answer.onSuccess(false);
    } else if (!wanted.backupUrl.empty()) {
        CountBackup("SongData");
        // The nested routine reports the result of the second try, so onFailed isn't called for
        // the first address.
        co_await DownloadRoutine(BackupOf(wanted), allowToCache, answer);
    } else if (answer.onFailed) {
        answer.onFailed();
    }
}

} // namespace rvx
