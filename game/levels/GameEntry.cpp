// Starting a play: downloads the chosen song and loads its scene.
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/input/Links.h"
#include "engine/object/Time.h"
#include "game/content/Html5GameData.h"
#include "game/content/downloads/CachedFileDownloader.h"
#include "game/content/songs/AssetDeliveryDownload.h"
#include "game/core/AnalyticsHub.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SceneController.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongEntry.h"
#include "game/levels/SongRun.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/loading/SceneLoading.h"
#include "game/ui/loading/ScreenReady.h"

#include <algorithm>
#include <filesystem>
#include <fmt/format.h>

namespace rvx {

using namespace engine;

// Starts the download first and shows the advertisement beside it, then waits until FetchSong has
// ended. On success SongRun is set up before onLoadedSceneCb runs, and that callback runs before
// the play scene is loaded. If isChangeSceneAfterLoaded is false, the routine ends after the
// callback and the scene stays.
Routine SceneController::EnterGameCor(SongRef song, GameMode mod, Difficulty mode, bool isTryWeek, bool isContinueGame,
                                      bool isChangeSceneAfterLoaded, OwnedCall onLoadedSceneCb, bool isShowShortAds,
                                      std::function<void(float)> onProgress)
{
    // A call during a scene change ends without running onLoadedSceneCb.
    if (isChangingScene)
        co_return;
    // Set before the first wait, because another call can come in while this routine is suspended.
    // Calls that don't change the scene leave the flag false, so they don't block others.
    isChangingScene = isChangeSceneAfterLoaded;
    co_await LeaveScreen();

    // Has to be set before FetchSong starts. The previous value is kept for the case that the
    // download fails.
    const Difficulty before =
        std::exchange(ModeChoice::ins->gameDifficultMode, mode); // a song may have a file for each difficulty
    // Shared by this routine, FetchSong and the callback of the advertisement, so it lives until
    // the last of them lets go of it.
    auto fetch = std::make_shared<SongFetch>();
    fetch->isAdOver = !isShowShortAds;
    fetch->onProgress = onProgress;
    const RoutineRef fetching = Start(this, FetchSong(song, fetch));
    if (isShowShortAds) {
        // The song is downloaded while the advertisement is shown.
        auto hidesDownload = std::make_shared<bool>(false);
        // The callback may run at once, within this call. Then hidesDownload is still false and
        // the text stays as it is, and the assignment below finds isAdOver true. The text changes
        // to 100% only if the advertisement outlasts the call and the song isn't part of the
        // build.
        ShowAdBefore(true, [fetch, hidesDownload] {
            fetch->isAdOver = true;
            if (*hidesDownload)
                SceneLoading::Instance()->ShowCustomLoadingText("100%");
        });
        *hidesDownload = !song->isIncludeInBuild && !fetch->isAdOver; // without an advertisement, isAdOver is true
    }
    co_await fetching;
    // Takes back the difficulty and the flag, so that the player can enter another song.
    // onLoadedSceneCb isn't called.
    if (!fetch->isThere) {
        ModeChoice::ins->gameDifficultMode = before;
        isChangingScene = false;
        SceneLoading::Instance()->EndLoading();
        co_return;
    }

    DebugLog::Log("Time CheckAndDownloadMapData : {}", float(Time::RealNow()) - ComingPlay::ins->timeStartLoadGame);
    if (isContinueGame)
        SongRun::ins->ContinueGame(mod, song->id, isTryWeek);
    else
        SongRun::ins->StartGame(mod, song->id, isTryWeek);
    onLoadedSceneCb();
    if (!isChangeSceneAfterLoaded)
        co_return;

    AudioManager2::Instance().PlaySFX("confirmMenu");
    co_await LoadPlayScene();
    StayWithout(SongRun::ins->GetSceneGameName());
}

// Reasons for a failure that a better network wouldn't help with

/// Returns true if the song was downloaded but failed all the same: its stage or its music is damaged.
static bool IsBroken(std::string_view songId)
{
    // A song that the catalog doesn't know gives false, so the popup goes on to its next reason.
    const SongRef song = SongCatalog::ins ? SongCatalog::ins->GetSong(songId) : nullptr;
    return song && AssetDeliveryDownload::Instance().IsLoaded(*song);
}

// If the free space can't be read, the device counts as not full, and the popup doesn't blame the
// storage.
static bool IsDeviceFull()
{
    // 16 << 20 is 16 * 1,048,576 = 16,777,216 bytes.
    constexpr std::uintmax_t LargeSong = 16 << 20;
    std::error_code error;
    const std::filesystem::space_info room = std::filesystem::space(GetFolders().persistent, error);
    return !error && room.available < LargeSong;
}

/// Returns true if the server was reached but didn't deliver the song.
static bool IsRefused(std::string_view songId)
{
    if (!SongCatalog::ins)
        return false;
    const SongRef song = SongCatalog::ins->GetSong(songId);
    const std::shared_ptr<Html5GameData> page = ComingPlay::ins->html5GameData;
    // An id without a song in the catalog is judged by the file of the current web game, or by an
    // empty address if there is none.
    return CachedFileDownloader::Instance().IsRefused(song ? song->AssetUrl() : page ? page->fileUrl : "");
}

// Shows one specific reason if it finds one, else general advice together with the ids. In both
// cases goOn runs when the player closes the popup with OK.
void SceneController::DownloadSongFailPopup(View songId, OwnedCall goOn)
{
    const std::string country = PlayerDataPrefs::GetCountryCode();
    // Song "abc" and country "XY" give three lines: gId: RVX, sId: abc, cId: XY. Without a country
    // the third line is left out.
    const std::string ids = fmt::format("gId: RVX\nsId: {}{}{}", songId, country.empty() ? "" : "\ncId: ", country);
    std::string advice = Translated(
        "Download song fail, please turn on internet connection or use VPN to download again!\n\nContact us via "
        "discord to request song and feature!");
    Ref<CommonPopup> popup = CommonPopup::ins();
    // The first match wins: on a full device the other two checks aren't made. An empty text means
    // that no specific reason was found.
    const std::string reason =
        IsDeviceFull()      ? Translated("There is no room left on this device for a song. Make some and try again!")
        : IsBroken(songId)  ? Translated("Something is missing in this song, so it can't be played.")
        : IsRefused(songId) ? Translated("This song can't be fetched at the moment. Please try again later!")
                            : "";
    // Hides the popup before goOn, which may leave the screen.
    const OwnedCall close{popup, [popup, goOn] {
                              popup->Hide();
                              goOn();
                          }};
    if (!reason.empty()) {
        popup->ShowWithIcon("", reason, popup->iconGame, Translated("OK"), close, false);
    } else {
        const std::string contact = GameConfig::DISCORD_URL.empty() ? "" : Translated("Contact Us");
        const std::string guide = GameConfig::GUIDE_USE_VPN_URL.empty() ? "" : Translated("Use VPN");
        // A translation may lack the blank line. find then returns npos, which min turns into the
        // full length, so that resize keeps the whole text instead of throwing.
        if (contact.empty())
            advice.resize(std::min(advice.find("\n\n"), advice.size())); // removes the paragraph with the contact
        popup->ShowWithIcon(
            "", fmt::format("<color=#f54900>{}</color>\n\n{}", ids, advice), popup->iconGame, Translated("OK"), close,
            contact, [] { OpenLink(GameConfig::DISCORD_URL); }, guide, [] { OpenLink(GameConfig::GUIDE_USE_VPN_URL); },
            false);
        popup->SetWayBack(popup->button1);
    }
    // Counted for every failure, whichever message was shown.
    AnalyticsHub::Instance().CustomGameEvents->DesignEventWithValue(fmt::format("DownloadSongFail:{}", songId), 1);
}

// A load that the player cancelled goes home without a popup. Otherwise the failure is logged and
// explained first, and closing the popup leads home.
void SceneController::OnMapNotFound(const SongRef& song)
{
    if (SceneLoading::Instance()->IsCancelled())
        return GoToHome();
    LogError("Map is not found from downloaded asset {}", song->id);
    ScreenReady();
    DownloadSongFailPopup(song->id, {this, [this] { GoToHome(); }});
}

} // namespace rvx
