/// The first screen. While the player looks at it, chooses the next scene and loads it. A tap then enters that scene.
#pragma once

#include "game/levels/SceneController.h"
#include "game/webgames/catalog/WebGameCatalogRuntimeLoader.h"

namespace rvx {

/// The part of the game to which a banner leads.
struct MatchedGameEventModel {
    void Describe(engine::Describer&);

    std::string screenType; ///< a panel of the mode selection
    std::string screenId;   ///< a mod or a week
};

class HomeController : public SceneController {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> textIntroPrefab;
    engine::AssetRef<WebGameCatalog> webGameCatalog; ///< the catalog that comes with the program

    bool startupFinished = false; ///< the next scene is being loaded
    bool enterRequested = false;

    void EnterGame();
    void OnLoadFreePlayScene(const MatchedGameEventModel& event);
    void LoadAndShowOpenAds();

    void OnCreated() override;
    void OnStarted() override;

private:
    /// The next scene, and whether it is entered without a tap.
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
