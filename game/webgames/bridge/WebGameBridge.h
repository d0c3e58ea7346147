/// The game's end of the bridge to a web page: takes its requests, lets the services serve them one after the other,
/// and sends the answers. docs/webgames.md lists what pages can ask for.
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
        const char* disabled; ///< what pages are told then
    };
    struct Action {
        const char* name;
        const ActionGroup* group;
        void (*serve)(WebGameBridge& bridge, const Json& payload, const BridgeReply& reply);
        std::vector<const char*> needs = {}; ///< members of the payload
    };
    struct Service; ///< makes `serve`

    static const std::vector<Action>& Actions(); ///< in the order in which pages are told of them

    static std::string MissingMembers(const Action& action, const Json& payload);
    void EnqueueRequest(const WebGameBridgeRequest& request);
    void Dispatch(const WebGameBridgeRequest& request, const WebGameBridgeRequestQueue::Done& done);
    void SendError(const Json& requestId, std::string_view action, std::string_view code, std::string_view message);
    void Send(const Json& message) { RunJavaScript(BuildMessageScript(message)); }
    void RunJavaScript(const std::string& script, std::function<void()> onComplete = {});
    void ForgetRequests(); ///< their page goes

    // BridgeActions.cpp: what the bridge itself serves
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
    int touchOfLastLink = 0; ///< by the web view's count
    /// Since the player last chose no file.
    std::shared_ptr<PlayerActs> pickActs = std::make_shared<PlayerActs>();
    int loadListener = 0, crashListener = 0;
    /// A new one for each page: answers that come later go to nobody else.
    std::shared_ptr<char> page = std::make_shared<char>();
};

} // namespace rvx
