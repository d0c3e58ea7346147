/*
 * Asks the hosted service for banners and songs, and keeps the songs on the device. Each request
 * is a JSON object that goes through `Ask`, which turns a failure into an empty text, so the
 * callbacks here need only one path. Banners are handed to the caller, a single song is written to
 * its own file, and a list of songs is split up and stored in `GameRecords`.
 */
#include "game/online/GSHelper.h"

#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "engine/object/RecordJson.h"
#include "game/data/GameConfig.h"
#include "game/data/GameRecords.h"
#include "game/online/GSRestAPI.h"

namespace rvx {

using namespace engine;

DESCRIBE(GSHelper) {}

using OnAnswer = std::function<void(const std::string&)>; ///< gets "" if there is no answer

// If there is no `GSRestAPI` yet, creates it and passes "" to `take` at once, before returning.
// Otherwise `take` gets its text when the call has ended.
static void Ask(const Json& request, const char* backupObject, OnAnswer take)
{
    if (GameConfig::IS_CALL_API_REQUEST <= 0)
        return;
    if (!GSRestAPI::Instance) {
        CreateObject("GSRestAPI")->Add<GSRestAPI>();
        return take("");
    }
    // `GameService::Ask` passes on whatever text the server sends. A reply that contains "No have
    // function" is therefore sorted out here and treated as no answer.
    const auto takeWhatIsMeant = [take](const std::string& text) {
        take(text.find("No have function") == text.npos ? text : "");
    };
    // Copied before each request, so a changed configuration applies from the next one on.
    GSRestAPI::Instance->service.isUseBackupServer = GameConfig::IS_USE_BACKUP_SERVER > 0;
    GSRestAPI::Instance->GetRequest(request.Write(), takeWhatIsMeant, [take] { take(""); }, backupObject);
}

/// Returns a request. Its first key is the name of the service's function.
static Json Request(const char* function, std::initializer_list<std::pair<const char*, Json>> values)
{
    Json request = Json::Object();
    // For example, `Request("get_song_data", {{"song_id", "abc"}})` gives `{"get_song_data": true,
    // "song_id": "abc"}`.
    request.Set(function, true);
    for (const auto& [key, value] : values)
        request.Set(key, value);
    return request;
}

/// If the answer contains no banners, passes nothing to the callback, as after a failure, because the answer may be an
/// error page.
void GSHelper::RQGetAdsData(const std::string& gameId, const std::string& adsId, OnAdsData callback)
{
    Ask(Request("get_banner_ads", {{"gameId", gameId}, {"adsId", adsId}}), "ads_master.json",
        [callback](const std::string& text) {
            const auto banners = FromJson<BannerDataList>(text);
            const bool hasBanners = banners && *banners && !(*banners)->list.empty();
            if (callback)
                callback(hasBanners ? *banners : std::nullopt);
        });
}

// Returns true only if the file was written. An empty text returns before that, so a failed
// request leaves an earlier file of this song as it was.
static bool KeepSong(const std::string& songId, const std::string& text)
{
    // The id becomes part of a path, so it must be checked before the file name is built: "abc"
    // gives "abc.json" in the persistent folder.
    if (text.empty() || !IsPlainName(songId))
        return false;
    const Outcome written = WriteFile(GetFolders().persistent + "/" + songId + ".json", text);
    if (!written)
        LogError("The data of the song {} can't be stored: {}", songId, written.Message());
    return bool(written);
}

void GSHelper::RQGetSongData(const std::string& songID, OnDone callback)
{
    // The empty `backupObject` means that songs are requested from the service even if the backup
    // server is switched on.
    Ask(Request("get_song_data", {{"song_id", songID}}), "", [songID, callback](const std::string& text) {
        const bool isKept = KeepSong(songID, text);
        if (callback)
            callback(isKept);
    });
}

static void KeepAllSongs(const std::string& text)
{
    const Result<Json> answer = Json::Parse(text);
    if (!answer)
        return LogWarning("The list of songs can't be read: {}", answer.Message());
    const Json& songs = (*answer)["list_songs"];
    LogInfo("ALL SONG DATA DOWNLOAD new song count  : {} new version {}", songs.Size(),
            (*answer)["new_version"].AsInt());
    // Each song is stored as its own JSON text under its `song_id`. Entries that aren't objects
    // are skipped, and the rest are still stored.
    for (const Json& song : songs)
        if (song.IsObject())
            GameRecords::setSongInfo(song["song_id"].AsText(), song.Write());
}

void GSHelper::RQGetAllSongData(int version, int id, OnDone callback)
{
    Ask(Request("get_all_song_data", {{"version", version}, {"id", id}}), "", [callback](const std::string& text) {
        // The callback runs before the songs are stored. True only means that a text has arrived,
        // not that it could be read.
        if (callback)
            callback(!text.empty());
        if (!text.empty())
            KeepAllSongs(text);
    });
}

} // namespace rvx
