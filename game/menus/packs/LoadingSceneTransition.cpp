/*
 * Runs one coroutine that opens the packs, then loads the pictures, then opens the next scene. The
 * packs must come first, because FindAssets takes the names of the pictures from the bundles that
 * LoadBundles has registered. A pack that fails ends the sequence through the error state, while a
 * picture that fails is only logged.
 */
#include "game/menus/packs/LoadingSceneTransition.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "engine/scene/Preload.h"
#include "engine/scene/Scenes.h"
#include "game/content/downloads/AssetBundleCenter.h"
#include "game/content/downloads/ImageDownloader.h"
#include "game/core/language/TextTranslator.h"

namespace rvx {

using namespace engine;

DESCRIBE_ENUM(LoadingState, LOADING_STARTUP, LOADING_ASSETBUNDLES, LOADING_DISCRETE, LOADING_ASSETS, LOADING_COMPLETE,
              LOADING_ERROR)

DESCRIBE(LoadingSceneTransition)
{
    FIELDS(sceneToLoad, headerText, progressBar, gameAssetManager)
    RUNTIME(currentState)
    CALLABLE(LoadNextScene)
}

void LoadingSceneTransition::OnStarted() { Start(this, Load()); }

void LoadingSceneTransition::LoadNextScene() { LoadScene(sceneToLoad); }

void LoadingSceneTransition::SetState(LoadingState state)
{
    // Indexed by the value of LoadingState, so the order and the number of entries must match that
    // enum.
    constexpr const char* Headers[] = {
        "", "Loading AssetBundles", "", "Loading assets", "Loading complete", "Error loading assets"};
    currentState = state;
    headerText->SetText(Translated(Headers[int(state)]));
}

void LoadingSceneTransition::Count(size_t loaded, size_t total)
{
    // A total of 0 counts as complete, which avoids a division by zero. 1 of 4 gives 0.25.
    progressBar->SetPercentComplete(total ? float(loaded) / float(total) : 1);
}

Routine LoadingSceneTransition::Load()
{
    SetState(LoadingState::LOADING_ASSETBUNDLES);
    co_await LoadBundles();
    // A co_return in LoadBundles ends that routine alone, so the failure is passed on through the
    // state. Without this test the next scene would open after an error.
    if (currentState == LoadingState::LOADING_ERROR)
        co_return;
    SetState(LoadingState::LOADING_ASSETS);
    co_await LoadAssets();
    SetState(LoadingState::LOADING_COMPLETE);
    LoadNextScene();
}

static std::string Delivered(const std::string& name)
{
    const Result<std::string> path = JoinInside(GetFolders().streaming, name);
    // A name that can't be joined gives an empty path. The callers don't test for it, but look at
    // whether a bundle or a sprite has arrived.
    return path ? *path : "";
}

Routine LoadingSceneTransition::LoadBundles()
{
    const GameAssetManager::Names names = gameAssetManager->GetAssetPackNameList();
    for (size_t i = 0; i < names.size(); ++i) {
        // Made anew for each pack, so that after a failed load it is expired and doesn't still
        // refer to the pack before.
        BundleRef bundle;
        auto take = [&bundle](BundleRef opened) { bundle = opened; };
        co_await AssetBundleCenter::Instance().LoadLocalAssetBundleAsync(Delivered(names[i]), true, "", take);
        if (bundle.expired()) {
            LogError("The pack \"{}\" can't be loaded", names[i]);
            SetState(LoadingState::LOADING_ERROR);
            progressBar->SetPercentComplete(0);
            co_return;
        }
        gameAssetManager->AddAssetBundle(names[i], bundle);
        Count(i + 1, names.size());
    }
}

std::deque<LoadingSceneTransition::LoadingTask> LoadingSceneTransition::FindAssets() const
{
    std::deque<LoadingTask> tasks;
    // An empty bundle reference marks a picture with a file of its own. LoadAsset tells the two
    // kinds apart by it.
    for (const std::string& name : gameAssetManager->discreteAssetNameList)
        tasks.push_back({name, {}});
    for (const auto& [name, bundle] : gameAssetManager->AssetBundles)
        if (const std::shared_ptr<Package> open = bundle.lock())
            for (const std::string& file : Bundles::Names(*open))
                if (!file.ends_with(".json")) // these files describe the pictures
                    tasks.push_back({file, bundle});
    return tasks;
}

/// Loads the pictures. The progress also counts those that can't be loaded, because the next scene is opened in any
/// case.
Routine LoadingSceneTransition::LoadAssets()
{
    const std::deque<LoadingTask> tasks = FindAssets();
    for (size_t i = 0; i < tasks.size(); ++i) {
        co_await LoadAsset(tasks[i]);
        Count(i + 1, tasks.size());
    }
}

Routine LoadingSceneTransition::LoadAsset(LoadingTask task)
{
    SpriteRef sprite;
    // The lock keeps the package open until the request has finished, because the pointer lives
    // across the co_await.
    if (const std::shared_ptr<Package> bundle = task.assetBundle.lock()) {
        // The package is asked without the extension: "pets/cat.png" is loaded as "pets/cat". A
        // name without a dot stays whole, since substr accepts npos as a length. The sprite is
        // still registered under the full name.
        const auto request = bundle->LoadAsync<Sprite>(task.assetName.substr(0, task.assetName.rfind('.')));
        co_await request;
        sprite = request->Get();
    } else {
        auto take = [&sprite](SpriteRef loaded) { sprite = loaded; };
        co_await ImageDownloader::DownloadImageCor("", Delivered(task.assetName), take, {});
    }
    if (sprite)
        gameAssetManager->AddSpriteAsset(task.assetName, sprite);
    else
        LogError("The picture \"{}\" can't be loaded", task.assetName);
}

} // namespace rvx
