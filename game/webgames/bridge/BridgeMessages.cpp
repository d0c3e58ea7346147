/*
 * Translates between what a page and the game exchange and the records that the bridge works with.
 * On the way in, ParseQuery splits an address's query, and ReadRequest checks a request's JSON and
 * returns either the request or the error to answer with. On the way out, SuccessMessage,
 * ErrorMessage or EventMessage builds a record, which BuildMessageScript wraps into a script. The
 * script from BuildRuntimeScript is the page's receiver, and matches answers to calls by
 * requestId.
 */
#include "game/webgames/bridge/BridgeMessages.h"

#include "engine/base/Unicode.h"
#include "engine/base/Uri.h"
#include "game/data/DebugLog.h"
#include "game/webgames/bridge/BridgeReply.h"

namespace rvx {

using namespace engine;

namespace {

/// Enough for a write of four megabytes with escaped characters.
constexpr JsonLimits LargestRequest{.bytes = 32 << 20, .values = 200'000, .depth = 64};

// Shared by the two cases in ReadRequest where the JSON is readable but names no action.
const char* const NoAction = "Bridge request action is required.";

// Numbers and booleans pass as well, because ReadText can turn them into text: an id of 7 becomes
// "7".
bool IsTextOrNothing(const Json& value) { return !value.IsList() && !value.IsObject(); }

} // namespace

// Makes "Data" and "data" the same key, so that the later one replaces the earlier.
bool IgnoreCase::operator()(std::string_view a, std::string_view b) const { return ToLower(a) < ToLower(b); }

std::map<std::string, std::string, IgnoreCase> ParseQuery(std::string_view query)
{
    std::map<std::string, std::string, IgnoreCase> values;
    // Drops all leading question marks. The minimum covers a query without any other character,
    // where the search returns npos.
    query.remove_prefix(std::min(query.find_first_not_of('?'), query.size()));
    while (!query.empty()) {
        const std::string_view piece = query.substr(0, query.find('&'));
        // Removes the piece and its "&". For "a=1&b", 4 characters go first and leave "b". The
        // last piece has no "&", and the minimum keeps the cut within the text.
        query.remove_prefix(std::min(piece.size() + 1, query.size()));
        if (piece.empty())
            continue;
        const size_t sign = std::min(piece.find('='), piece.size());
        // Unescapes after splitting, so that an escaped "&" or "=" stays part of its value. Only
        // the first "=" separates: "a=b=c" gives "b=c" for "a". A piece without "=" gets an empty
        // value.
        values[UnescapeUri(piece.substr(0, sign))] = UnescapeUri(piece.substr(std::min(sign + 1, piece.size())));
    }
    return values;
}

std::variant<WebGameBridgeRequest, UnreadableRequest> ReadRequest(std::string_view data)
{
    if (data.empty())
        return UnreadableRequest{.message = "Bridge request does not contain data."};
    const Result<Json> json = Json::Parse(data, Json::Duplicates::KeepLast, LargestRequest);
    // A plain null is valid JSON, so it is told apart from broken JSON and answered as a request
    // without an action.
    const bool isNull = json && json->GetKind() == Json::Kind::Null;
    if (isNull)
        return UnreadableRequest{.action = "unknown", .message = NoAction};
    // The payload may be missing, but a list, a text or a number in its place makes the request
    // invalid. The object check comes first, because the members are read only after it.
    const bool isRequest = json && json->IsObject() && IsTextOrNothing((*json)["requestId"]) &&
                           IsTextOrNothing((*json)["action"]) && (!(*json)["payload"] || (*json)["payload"].IsObject());
    if (!isRequest) {
        DebugLog::LogError("WebGameBridge deserialize error: {}", json ? "not a request" : json.Message());
        // a page that has sent an id waits for an answer
        const Json id = json && json->IsObject() ? (*json)["requestId"] : Json();
        return UnreadableRequest{.requestId = id.IsText() ? id : Json(nullptr),
                                 .message = "Bridge request JSON is invalid."};
    }
    const std::optional<std::string> id = ReadText((*json)["requestId"]), action = ReadText((*json)["action"]);
    const Json requestId = id ? Json(*id) : Json(nullptr);
    // A missing action is reported as "unknown", an empty one as it was sent.
    if (!action || action->empty())
        return UnreadableRequest{requestId, action.value_or("unknown"), NoAction};
    return WebGameBridgeRequest{requestId, *action, (*json)["payload"]};
}

Json SuccessMessage(const Json& requestId, std::string_view action, const Json& payload)
{
    // Has the same five members as an error message, with null for the error, so that a page can
    // read both in the same way.
    return BridgeRecord(
        {{"requestId", requestId}, {"action", action}, {"ok", true}, {"payload", payload}, {"error", nullptr}});
}

Json ErrorMessage(const Json& requestId, std::string_view action, std::string_view code, std::string_view message)
{
    return BridgeRecord({{"requestId", requestId},
                         {"action", action},
                         {"ok", false},
                         {"payload", nullptr},
                         {"error", BridgeRecord({{"code", code}, {"message", message}})}});
}

Json EventMessage(std::string_view name, const Json& payload)
{
    // Has no requestId, by which the page's side tells events from answers.
    return BridgeRecord({{"event", name}, {"payload", payload}});
}

std::string BuildMessageScript(const Json& message)
{
    // The JSON is placed in the script as an expression, so it needs no quotes or further
    // escaping. The function keeps its variable out of the page's globals. Both ways of delivery
    // are tested first, so a page without the runtime can still listen for the event.
    return "(function(){var message=" + message.Write() +
           ";if(window.__zovraBridge&&typeof window.__zovraBridge.onNativeMessage==='function')"
           "{window.__zovraBridge.onNativeMessage(message);}"
           "if(window.dispatchEvent&&typeof CustomEvent==='function')"
           "{window.dispatchEvent(new CustomEvent('zovra-bridge-message',{detail:message}));}})();";
}

// A call waits in pending under its id until the answer removes it, so a second answer to it is
// ignored. An answer without an id can't settle a call, which is why ReadRequest hands back the id
// where it can. Each listener has its own catch, so that one that throws doesn't stop the next.
static const char* const RuntimeScript = R"js((function () {
    if (window.__zovraBridge) return;
    const platform = 'PLATFORM', listeners = {}, pending = {};
    window.__ZOVRA_WEBVIEW__ = true;
    window.__ZOVRA_WEBVIEW_PLATFORM__ = platform;
    try {
        const root = document.documentElement;
        if (root) {
            root.setAttribute('data-zovra-webview', '1');
            root.setAttribute('data-zovra-webview-platform', platform);
        }
        const styleId = '__zovra_webview_android_style__';
        if (platform === 'android' && !document.getElementById(styleId)) {
            const style = document.createElement('style'), phone = 'html[data-zovra-webview-platform="android"] ';
            const plain = '{ backdrop-filter: none !important; -webkit-backdrop-filter: none !important; } ';
            style.id = styleId;
            style.textContent = phone + '.pause-scrim ' + plain + phone + '[style*="backdrop-filter"] ' + plain;
            (document.head || root).appendChild(style);
        }
    } catch (error) {
        console.warn('zovra webview bootstrap style injection failed', error);
    }
    window.__zovraBridge = {
        call(action, payload) {
            return new Promise((resolve, reject) => {
                const requestId = Date.now() + '_' + Math.random().toString(16).slice(2);
                pending[requestId] = {resolve, reject};
                const request = JSON.stringify({requestId, action, payload: payload || {}});
                window.location.href = 'zovra://bridge?data=' + encodeURIComponent(request);
            });
        },
        on(name, handler) {
            (listeners[name] = listeners[name] || []).push(handler);
        },
        onNativeMessage(message) {
            if (!message) return;
            if (message.requestId) {
                const call = pending[message.requestId];
                if (!call) return;
                delete pending[message.requestId];
                if (message.ok) call.resolve(message.payload);
                else call.reject(message.error);
            } else if (message.event) {
                for (const handler of listeners[message.event] || []) {
                    try {
                        handler(message.payload);
                    } catch (error) {
                        console.error('zovra bridge listener error', error);
                    }
                }
            }
        }
    };
})();)js";

std::string BuildRuntimeScript(std::string_view platform)
{
    // The quotes belong to the placeholder: without them, the name __ZOVRA_WEBVIEW_PLATFORM__
    // would be changed too. The platform is inserted as it is, so it must not contain quotes or
    // backslashes. Exactly "android" turns on the extra style.
    return Replace(RuntimeScript, "'PLATFORM'", "'" + std::string(platform) + "'");
}

} // namespace rvx
