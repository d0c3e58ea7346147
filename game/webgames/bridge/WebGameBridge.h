/// The game's side of the bridge to a web page. Passes the page's requests to the services, one after the other, and
/// sends their answers. docs/webgames.md lists the actions that pages can request.
#pragma once

#include "game/webgames/bridge/BridgeMessages.h"
#include "game/webgames/bridge/TrustedPages.h"
#include "game/webgames/bridge/WebGameBridgeRequestQueue.h"
#include "game/webgames/services/BridgeFileExportHandler.h"
#include "game/webgames/services/BridgePlayerPrefsHandler.h"
#include "game/webgames/services/WebGameAdsBridge.h"
#include "game/webgames/services/WebGameAudioRecorderService.h"
#include "game/webgames/services/WebGameFilePicker.h"
#include "game/webgames/services/WebGameStorage.h"
#include "game/webgames/shell/WebShellServices.h"

#include <memory>
#include <string>
#include <vector>

namespace rvx {

class WebGameBridge : public IWebGameBridge {
public:
    WebGameBridge(engine::Ref<engine::WebView> webView, Calls calls);
    ~WebGameBridge() override;

    void Admit(const std::string& address, const WebGameEntry* entry) override;
    bool TryHandleUrl(const engine::WebMessage& message) override;
    void AnnounceNativeReady(std::function<void()> onReady) override;

    static engine::Json GetSupportedActions();

private:
    using Json = engine::Json;
    struct ActionGroup {
        bool (*isOn)();
        const char* disabled; ///< the error message if the group is off
    };
    struct Action {
        const char* name;
        const ActionGroup* group;
        void (*serve)(WebGameBridge& bridge, const Json& payload, const BridgeReply& reply);
        std::vector<const char*> needs = {}; ///< required members of the payload
    };
    struct Service; ///< creates the functions for `serve`

    static const std::vector<Action>& Actions(); ///< in the order in which pages get their names

    static std::string MissingMembers(const Action& action, const Json& payload);
    void EnqueueRequest(const WebGameBridgeRequest& request);
    void Dispatch(const WebGameBridgeRequest& request, const WebGameBridgeRequestQueue::Done& done);
    void SendError(const Json& requestId, std::string_view action, std::string_view code, std::string_view message);
    void Send(const Json& message) { RunJavaScript(BuildMessageScript(message)); }
    void RunJavaScript(const std::string& script, std::function<void()> onComplete = {});
    void ForgetRequests(); ///< called when their page is left

    // BridgeActions.cpp: actions that the bridge handles itself
    void CloseGame(const Json& payload, const BridgeReply& reply);
    void ChangeScene(const Json& payload, const BridgeReply& reply);
    void OpenExternalUrl(const Json& payload, const BridgeReply& reply);
    void Vibrate(const Json& payload, const BridgeReply& reply);
    void EmitClientEvent(const Json& payload, const BridgeReply& reply);

    engine::Ref<engine::WebView> webView;
    Calls calls;
    WebGameAdsBridge adsBridge;
    WebGameStorage storage;
    BridgePlayerPrefsHandler playerPrefsHandler;
    WebGameFilePicker filePicker;
    WebGameAudioRecorderService audioRecorder;
    BridgeFileExportHandler fileExportHandler{storage};
    WebGameBridgeRequestQueue requestQueue;
    TrustedPages trusted;
    int touchOfLastLink = 0; ///< the web view's TouchCount at that time
    /// Remembers the player's acts since the file dialog was last closed without a choice.
    std::shared_ptr<PlayerActs> pickActs = std::make_shared<PlayerActs>();
    PlayerActs shareActs; ///< remembers the player's acts since the page was opened or last asked for sharing
    int loadListener = 0, crashListener = 0;
    /// Replaced when the page is left, so that answers to its requests are dropped.
    std::shared_ptr<char> page = std::make_shared<char>();
};

} // namespace rvx
