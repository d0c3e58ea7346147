/// The screen for songs that are web games. Each is one HTML file, and covers the screen until the player closes it.
#pragma once

#include "engine/scene/Package.h"
#include "engine/web/WebView.h"
#include "game/content/Html5GameData.h"
#include "game/levels/SceneController.h"
#include "game/stage/PlayUnderWay.h"
#include "game/webgames/PlayerActs.h"

#include <memory>
#include <string>

namespace rvx {

class Html5Game : public SceneController, public IOtherPlay {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::WebView> webView;
    std::shared_ptr<engine::TextAsset> jsStartGame; ///< runs one second after the page has loaded
    std::shared_ptr<Html5GameData> html5GameData;   ///< the game to show
    int tapCount = 0;

    void OnTapScreen();  ///< shows an advertisement after a number of touches
    void OnClickClose(); ///< also called by the escape key
    void OnGoToHome();

    void OnEnabled() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    engine::Routine OpenRoutine();
    engine::Routine LoadRoutine();
    engine::Routine RunJavaScriptDelayed(std::string script, float delay);
    engine::Routine ReturnRoutine();
    void OnLoadFinished(const std::string& error);
    void OnMessage(const engine::WebMessage& message);
    void DestroyWebView();
    void LeaveWithNotice(const std::string& message);

    PlayerActs tapActs{.seen = 0}, deadLinkActs;
    bool isLeaving = false;
};

} // namespace rvx
