#include "game/webgames/bridge/WebGameBridge.h"

#include "engine/base/Log.h"
#include "engine/base/Unicode.h"
#include "engine/base/Uri.h"
#include "game/data/DebugLog.h"

#include <algorithm>

namespace rvx {

using namespace engine;

static const bool isOffered = [] {
    IWebGameBridge::make = [](Ref<WebView> webView, IWebGameBridge::Calls calls) {
        return std::make_unique<WebGameBridge>(webView, std::move(calls));
    };
    return true;
}();

WebGameBridge::WebGameBridge(Ref<WebView> webView, Calls calls)
    : webView(webView), calls(std::move(calls)), adsBridge{webView}
{
    loadListener = WebView::loadStarted.Add(webView, [this](Ref<WebView> view) {
        if (view != this->webView)
            return;
        trusted.OnLoadStarted();
        ForgetRequests();
    });
    crashListener = WebView::loadFinished.Add(webView, [this](Ref<WebView> view, const std::string&) {
        if (view == this->webView && view->HasCrashed())
            ForgetRequests(); // otherwise the microphone would go on recording
    });
}

WebGameBridge::~WebGameBridge()
{
    WebView::loadStarted.Remove(loadListener);
    WebView::loadFinished.Remove(crashListener);
}

void WebGameBridge::Admit(const std::string& address, const WebGameEntry* entry)
{
    ForgetRequests(); // otherwise they could use the files of another game
    trusted.Set({address});
    storage.SetActiveGame(entry);
    playerPrefsHandler.SetActiveGame(entry);
    if (webView)
        shareActs.MarkSeen(*webView);
    audioRecorder.SetPage((entry ? entry->gameId : "") + " " + TrustedPages::OriginOf(address));
}

void WebGameBridge::ForgetRequests()
{
    page = std::make_shared<char>();
    requestQueue.Clear();
    filePicker.Dispose();
    audioRecorder.ForgetPage();
}

// Requests

bool WebGameBridge::TryHandleUrl(const WebMessage& message)
{
    if (message.address.empty())
        return false;
    const std::optional<Uri> address = Uri::Parse(message.address);
    if (!address) {
        DebugLog::LogError("WebGameBridge invalid url: {}", message.address.substr(0, 160));
        return false;
    }
    if (!EqualsIgnoreCase(address->host, "bridge"))
        return false;
    if (!trusted.MaySpeak(message)) {
        LogWarning("[KtqBridge] {} may not use the bridge.", message.origin);
        return true;
    }
    const auto request = ReadRequest(ParseQuery(address->query.value_or(""))["data"]);
    if (const auto* unreadable = std::get_if<UnreadableRequest>(&request))
        SendError(unreadable->requestId, unreadable->action, "INVALID_REQUEST", unreadable->message);
    else
        EnqueueRequest(std::get<WebGameBridgeRequest>(request));
    return true;
}

void WebGameBridge::EnqueueRequest(const WebGameBridgeRequest& request)
{
    requestQueue.Enqueue([this, request](const WebGameBridgeRequestQueue::Done& done) { Dispatch(request, done); });
}

/// Returns the error message if the payload lacks a required member, or "" if it is complete.
std::string WebGameBridge::MissingMembers(const Action& action, const Json& payload)
{
    std::string needs;
    bool isComplete = true;
    for (const char* member : action.needs) {
        needs += (needs.empty() ? " requires payload." : " and payload.") + std::string(member);
        isComplete &= !ReadText(payload[member]).value_or("").empty();
    }
    return isComplete ? "" : action.name + needs + ".";
}

void WebGameBridge::Dispatch(const WebGameBridgeRequest& request, const WebGameBridgeRequestQueue::Done& done)
{
    LogInfo("[KtqBridge] -> {}", request.action);
    const std::weak_ptr<char> asking = page;
    const Json id = request.requestId;
    const std::string name = request.action;
    const BridgeReply reply{[this, asking, id, name, done](const Json& payload) {
                                if (asking.expired())
                                    return;
                                Send(SuccessMessage(id, name, payload));
                                done();
                            },
                            [this, asking, id, name, done](std::string_view code, std::string_view message) {
                                if (asking.expired())
                                    return;
                                SendError(id, name, code, message);
                                done();
                            }};
    const auto action = std::ranges::find(Actions(), name, &Action::name);
    if (action == Actions().end())
        return reply.onError("UNKNOWN_ACTION", "Unsupported bridge action: " + name);
    if (!action->group->isOn())
        return reply.onError("NOT_SUPPORTED", action->group->disabled);
    try {
        if (const std::string missing = MissingMembers(*action, request.payload); !missing.empty())
            return reply.onError("INVALID_REQUEST", missing);
        action->serve(*this, request.payload, reply);
    } catch (const std::exception& error) { // a member has the wrong type
        reply.onError("INVALID_REQUEST", error.what());
    }
}

// Messages to the page

void WebGameBridge::SendError(const Json& requestId, std::string_view action, std::string_view code,
                              std::string_view message)
{
    LogError("[KtqBridge] ERROR {} [{}]: {}", action, code, message);
    Send(ErrorMessage(requestId, action, code, message));
}

void WebGameBridge::RunJavaScript(const std::string& script, std::function<void()> onComplete)
{
    if (!webView) {
        if (onComplete)
            onComplete();
        return;
    }
    const std::weak_ptr<char> told = page;
    webView->Run(trusted.Guard(script), webView, [told, onComplete](const Result<std::string>& result) {
        if (result)
            DebugLog::Log("WebGameBridge javascript executed.");
        else
            DebugLog::Log("WebGameBridge javascript failed: {}", result.Message());
        if (onComplete && !told.expired())
            onComplete();
    });
}

Json WebGameBridge::GetSupportedActions()
{
    Json names = Json::List();
    for (const Action& action : Actions())
        if (action.group->isOn())
            names.Add(action.name);
    return names;
}

void WebGameBridge::AnnounceNativeReady(std::function<void()> onReady)
{
    trusted.OnLoadFinished(webView->Url());
    if (!trusted.Contains(webView->Url()))
        return LogWarning("[KtqBridge] {} gets no bridge, because the shell hasn't opened it.", webView->Url());
    const Json about = BridgeRecord({{"platform", "Linux"}, {"supportedActions", GetSupportedActions()}});
    RunJavaScript(BuildRuntimeScript("zovra") + "\n" + BuildMessageScript(EventMessage("nativeReady", about)),
                  std::move(onReady));
}

} // namespace rvx
