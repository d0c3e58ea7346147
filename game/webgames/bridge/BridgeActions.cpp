/*
 * Holds the table of actions that a page can call, and the bridge's own handlers for some of them.
 * Each row joins a name with a group that can be switched off, a function of one common shape and,
 * where needed, the payload members that must be present. Service adapts the methods of the bridge
 * and its parts to that shape. Handlers answer through the reply, and those that may take the
 * player away answer first, because the page and the bridge may not outlive the change.
 */
#include "engine/base/Unicode.h"
#include "engine/base/Uri.h"
#include "engine/input/Haptics.h"
#include "engine/input/Links.h"
#include "engine/scene/Scenes.h"
#include "game/data/DebugLog.h"
#include "game/data/GameFeatureConfig.h"
#include "game/ui/SceneNames.h"
#include "game/webgames/bridge/WebGameBridge.h"

#include <algorithm>
#include <utility>

namespace rvx {

using namespace engine;

// Turns methods into plain functions with the same parameters. The methods are template arguments,
// so each use gives a function of its own whose pointer fits into a table row. As a nested type,
// it can reach the private members of the bridge.
struct WebGameBridge::Service {
    template<auto method> static void Own(WebGameBridge& bridge, const Json& payload, const BridgeReply& reply)
    {
        (bridge.*method)(payload, reply);
    }
    // Here, service points to a member object of the bridge, and method to a method of that
    // object.
    template<auto service, auto method>
    static void With(WebGameBridge& bridge, const Json& payload, const BridgeReply& reply)
    {
        ((bridge.*service).*method)(payload, reply);
    }
    // Takes the id without a check, so a row that uses this has to list "sessionId" among its
    // required members.
    template<auto service, auto method>
    static void WithSession(WebGameBridge& bridge, const Json& payload, const BridgeReply& reply)
    {
        ((bridge.*service).*method)(*ReadText(payload["sessionId"]), reply);
    }
    /// If the player has closed the file dialog without a choice, the page can't open it again until the player touches
    /// the page or presses a key.
    template<auto method> static void Pick(WebGameBridge& bridge, const Json& payload, const BridgeReply& reply)
    {
        const Ref<WebView> view = bridge.webView;
        const std::shared_ptr<PlayerActs> acts = bridge.pickActs; // the answer may come after the bridge was destroyed
        // Only looks at the act and doesn't use it up. After a successful choice, the page can
        // therefore open the next dialog without a new touch.
        if (!view || !acts->AnyNew(*view))
            return reply.onError("USER_CANCELLED", "No file was selected.");
        // Wraps the error answer to notice a cancelled dialog. If that happens at an act count of
        // 5, 5 is marked as seen, and further requests are refused until the count changes. Other
        // errors are passed on without a mark.
        const BridgeReply noted{reply.onSuccess, [view, acts, reply](std::string_view code, std::string_view message) {
                                    if (code == "USER_CANCELLED" && view)
                                        acts->MarkSeen(*view);
                                    reply.onError(code, message);
                                }};
        (bridge.filePicker.*method)(payload, noted);
    }
    /// A page can open the dialog only once for each press. Otherwise, it could open it by itself, again and again.
    static void Share(WebGameBridge& bridge, const Json& payload, const BridgeReply& reply)
    {
        // The press is used up here, even if the export then fails, so another try needs another
        // press.
        if (!bridge.webView || !bridge.shareActs.TakeNew(*bridge.webView))
            return reply.onError("TOUCH_REQUIRED", "shareStorageFile saves one file for each press of the player.");
        bridge.fileExportHandler.ShareStorageFile(payload, reply);
    }
    static void PickFileChunk(WebGameBridge& bridge, const Json& payload, const BridgeReply& reply)
    {
        // The table requires the offset, which can thus be read without a check. The length is
        // optional, and 0 is passed on if it is missing.
        bridge.filePicker.PickFileChunk(*ReadText(payload["sessionId"]), *ReadInt(payload["offset"]),
                                        ReadInt(payload["length"]).value_or(0), reply);
    }
};

const std::vector<WebGameBridge::Action>& WebGameBridge::Actions()
{
    using S = Service;
    using B = WebGameBridge;
    using Ads = WebGameAdsBridge;
    using Storage = WebGameStorage;
    using Values = BridgePlayerPrefsHandler;
    using Picker = WebGameFilePicker;
    using Recorder = WebGameAudioRecorderService;
    // Groups are static because the rows keep their addresses. They hold the function and not its
    // result, because the table is built only once, while the answer may change during the run.
    static constexpr ActionGroup Core{[] { return true; }, ""};
    static constexpr ActionGroup Files{GameFeatureConfig::IsPickFileEnabled, "pickFile feature is disabled."};
    static constexpr ActionGroup Sound{GameFeatureConfig::IsAudioRecorderEnabled,
                                       "Audio recording feature is disabled."};
    static constexpr ActionGroup Export{BridgeFileExportHandler::IsSupported, "Native file export is disabled."};
    // The names are what pages send, so renaming one breaks the pages that use it. The last braces
    // list the payload members that the function reads without a check; a new row must name its
    // own there.
    static const std::vector<Action> actions = {
        {"showInterstitial", &Core, S::With<&B::adsBridge, &Ads::ShowInterstitial>},
        {"showRewardAd", &Core, S::With<&B::adsBridge, &Ads::ShowRewardAd>},
        {"closeGame", &Core, S::Own<&B::CloseGame>},
        {"changeScene", &Core, S::Own<&B::ChangeScene>, {"sceneName"}},
        {"openExternalUrl", &Core, S::Own<&B::OpenExternalUrl>},
        {"vibrate", &Core, S::Own<&B::Vibrate>},
        {"emitClientEvent", &Core, S::Own<&B::EmitClientEvent>},
        {"readStorageFile", &Core, S::With<&B::storage, &Storage::ReadStorageFile>},
        {"readStorageFileChunk", &Core, S::With<&B::storage, &Storage::ReadStorageFileChunk>},
        {"writeStorageFile", &Core, S::With<&B::storage, &Storage::WriteStorageFile>},
        {"writeStorageFileChunk", &Core, S::With<&B::storage, &Storage::WriteStorageFileChunk>},
        {"queryStorageFile", &Core, S::With<&B::storage, &Storage::QueryStorageFile>},
        {"deleteStorageFile", &Core, S::With<&B::storage, &Storage::DeleteStorageFile>},
        {"getPlayerPref", &Core, S::With<&B::playerPrefsHandler, &Values::GetPlayerPref>},
        {"setPlayerPref", &Core, S::With<&B::playerPrefsHandler, &Values::SetPlayerPref>},

        {"pickFile", &Files, S::Pick<&Picker::PickFile>},
        {"pickFileStart", &Files, S::Pick<&Picker::PickFileStart>},
        {"pickFileChunk", &Files, S::PickFileChunk, {"sessionId", "offset"}},
        {"pickFileClose", &Files, S::WithSession<&B::filePicker, &Picker::PickFileClose>, {"sessionId"}},

        {"startRecording", &Sound, S::With<&B::audioRecorder, &Recorder::StartRecording>},
        {"stopRecording", &Sound, S::WithSession<&B::audioRecorder, &Recorder::StopRecording>, {"sessionId"}},
        {"cancelRecording", &Sound, S::WithSession<&B::audioRecorder, &Recorder::CancelRecording>, {"sessionId"}},
        {"getRecordingStatus", &Sound, S::WithSession<&B::audioRecorder, &Recorder::GetRecordingStatus>, {"sessionId"}},

        {"shareStorageFile", &Export, S::Share},
    };
    return actions;
}

void WebGameBridge::CloseGame(const Json&, const BridgeReply& reply)
{
    const std::function<void()> close = calls.close; // a copy, because the call may destroy this bridge
    // Answers before closing, because afterwards there may be no page left to receive it.
    reply.onSuccess(BridgeRecord({{"closed", true}}));
    if (close)
        close();
}

/// Returns true for screens that players can leave by themselves. Excludes rooms for testers, films and other web
/// pages. Also excludes results, because there was no play.
static bool IsForPlayers(std::string_view sceneName)
{
    using S = SceneNames;
    const std::string_view screens[] = {
        S::SCENE_HOME,    S::SCENE_MODE_SELECT(), S::SCENE_LEADERBOARD, S::SCENE_EVENT_REGULAR,
        "CharacterMaker", "LoopBanners",          "OwnMusic",           "SelectCharacter",
    };
    // A listed name alone isn't enough: the scene must also exist in this build.
    return SceneExists(sceneName) && (S::IsPlay(sceneName) || std::ranges::count(screens, sceneName) > 0);
}

void WebGameBridge::ChangeScene(const Json& payload, const BridgeReply& reply)
{
    const std::string sceneName = *ReadText(payload["sceneName"]);
    // An existing scene that isn't meant for players gets the same error as one that doesn't
    // exist.
    if (!IsForPlayers(sceneName))
        return reply.onError("SCENE_NOT_FOUND", "Scene is not available in build settings: " + sceneName);
    // A copy for the same reason as in CloseGame. The scene's name is a copy too, so the call
    // doesn't depend on the payload.
    const auto change = calls.changeScene;
    reply.onSuccess(BridgeRecord({{"sceneName", sceneName}}));
    if (change)
        change(sceneName);
}

void WebGameBridge::OpenExternalUrl(const Json& payload, const BridgeReply& reply)
{
    const std::string text = Trim(ReadText(payload["url"]).value_or(""));
    const std::optional<Uri> address = Uri::Parse(text);
    if (text.empty())
        return reply.onError("INVALID_REQUEST", "openExternalUrl requires payload.url.");
    if (!address)
        return reply.onError("INVALID_REQUEST", "openExternalUrl requires an absolute URL.");
    if (!address->IsWeb())
        return reply.onError("INVALID_REQUEST", "openExternalUrl only supports http/https URLs.");
    // Comes after the checks of the address, so that a malformed one doesn't cost the touch. The
    // exchange returns the count at the last link: if that was 4 and the count is still 4, the
    // request is refused. After another touch, 5 differs from 4, the link opens, and 5 is kept. A
    // link that then fails to open has used its touch.
    if (!webView || std::exchange(touchOfLastLink, webView->TouchCount()) == webView->TouchCount())
        return reply.onError("TOUCH_REQUIRED", "openExternalUrl opens one link for each touch of the player.");
    // Opens the parsed form instead of the page's text, so that what was checked is also what is
    // opened.
    if (!OpenLink(address->Text()))
        return reply.onError("OPEN_URL_FAILED", "Failed to open external browser.");
    reply.onSuccess(BridgeRecord({{"url", address->Text()}, {"opened", true}}));
}

void WebGameBridge::Vibrate(const Json& payload, const BridgeReply& reply)
{
    struct Preset {
        std::string_view word;
        const char* name;
        void (*play)();
    };
    // The words must be in lower case, because the page's word is converted before the search. The
    // first row is the fallback and has to stay first.
    static constexpr Preset Presets[] = {
        {"medium", "MediumImpact", Haptics::MediumImpact}, // also for unknown words
        {"selection", "Selection", Haptics::Selection},
        {"success", "Success", Haptics::Success},
        {"warning", "Warning", Haptics::Warning},
        {"failure", "Failure", Haptics::Failure},
        {"error", "Failure", Haptics::Failure},
        {"light", "LightImpact", Haptics::LightImpact},
        {"lightimpact", "LightImpact", Haptics::LightImpact},
        {"heavy", "HeavyImpact", Haptics::HeavyImpact},
        {"heavyimpact", "HeavyImpact", Haptics::HeavyImpact},
        {"rigid", "RigidImpact", Haptics::RigidImpact},
        {"soft", "SoftImpact", Haptics::SoftImpact},
    };
    // Accepts blanks and capitals around the word: " Heavy " finds "heavy". A missing type becomes
    // an empty word and ends at the fallback.
    const std::string word = ToLower(Trim(ReadText(payload["type"]).value_or("")));
    const auto* preset = std::ranges::find(Presets, word, &Preset::word);
    if (preset == std::end(Presets))
        preset = Presets;
    preset->play();
    // Names the effect that was played, not the word that was sent: "error" is answered with
    // "Failure".
    reply.onSuccess(BridgeRecord({{"type", preset->name}}));
}

/// Errors in the game's handler are logged, but the page doesn't get them.
void WebGameBridge::EmitClientEvent(const Json& payload, const BridgeReply& reply)
{
    try {
        // Without a payload, the game isn't told of the event, though the page still gets its
        // answer.
        if (payload && calls.pageEvent)
            calls.pageEvent(payload.Write());
    } catch (const std::exception& error) {
        DebugLog::LogError("WebGameBridge emitClientEvent failed: {}", error.what());
    }
    // Confirms only that the request has arrived, not that a handler has dealt with it.
    reply.onSuccess(BridgeRecord({{"received", true}}));
}

} // namespace rvx
