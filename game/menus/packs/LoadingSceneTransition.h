/// Fills GameAssetManager before the scene that shows its pictures. Loads the packs first, then the pictures in them
/// and those with files of their own.
#pragma once

#include "engine/object/Routine.h"
#include "game/content/downloads/GameAssetManager.h"
#include "game/ui/controls/ProgressBar.h"

#include <deque>

namespace rvx {

enum class LoadingState {
    LOADING_STARTUP,
    LOADING_ASSETBUNDLES,
    LOADING_DISCRETE,
    LOADING_ASSETS,
    LOADING_COMPLETE,
    LOADING_ERROR, ///< a pack can't be loaded, so the next scene isn't opened
};

class LoadingSceneTransition : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::string sceneToLoad;
    engine::Ref<engine::Label> headerText;
    engine::Ref<ProgressBar> progressBar;
    engine::Ref<GameAssetManager> gameAssetManager;
    LoadingState currentState = LoadingState::LOADING_STARTUP;

    void LoadNextScene();
    void OnStarted() override;

private:
    struct LoadingTask {
        std::string assetName;
        engine::BundleRef assetBundle; ///< expired if the picture has a file of its own
    };

    void SetState(LoadingState state);
    engine::Routine Load();
    engine::Routine LoadBundles();
    engine::Routine LoadAssets();
    engine::Routine LoadAsset(LoadingTask task);
    std::deque<LoadingTask> FindAssets() const;
    void Count(size_t loaded, size_t total);
};

} // namespace rvx
