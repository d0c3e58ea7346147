/// The first screen. While the player looks at it, it finds out what comes next and loads that scene; a tap lets it in.
#pragma once

#include "game/levels/SceneController.h"
#include "game/webgames/catalog/WebGameCatalogRuntimeLoader.h"

namespace rvx {

/// A banner showed something that the game itself has.
struct MatchedGameEventModel {
    void Describe(engine::Describer&);

    std::string screenType; ///< a panel of the mode selection
    std::string screenId;   ///< a mod or a week
};

class HomeController : public SceneController {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> textIntroPrefab;
    engine::AssetRef<WebGameCatalog> webGameCatalog; ///< as it was delivered

    bool startupFinished = false; ///< the next scene is on its way
    bool enterRequested = false;

    void EnterGame();
    void OnLoadFreePlayScene(const MatchedGameEventModel& event);
    void LoadAndShowOpenAds();

    void OnCreated() override;
    void OnStarted() override;

private:
    /// The scene that follows, and whether it needs no tap.
    struct Next {
        std::string scene;
        bool entersByItself = false;
    };

    engine::Routine StartUp();
    void GreetNewRun(Next& next);
    engine::Routine WaitForSongData();
    void AskToSkipSongData();
    engine::Routine ChooseWebGame(std::shared_ptr<Next> next);
    engine::Routine PlayIntro();
    engine::Routine Enter();
    static std::string FirstMenu();

    WebGameCatalogRuntimeLoader catalogLoader;
    bool isAskingToSkip = false, isSongDataSkipped = false;
};

} // namespace rvx
