/// Opens the bundles that lie on this device, each once, and closes them with the scene that needed them.
#pragma once

#include "engine/object/Routine.h"
#include "engine/scene/Bundles.h"
#include "game/core/Singleton.h"

#include <functional>
#include <string>
#include <vector>

namespace rvx {

class AssetBundleCenter : public NewestSingleton<AssetBundleCenter> {
public:
    using Loaded = std::function<void(engine::BundleRef)>;

    void Describe(engine::Describer&);

    /// Expired when the file is missing or no bundle. With manual release only its owner closes it.
    engine::BundleRef LoadLocalAssetBundle(const std::string& absoluteLocalAssetPath, bool isManualRelease);
    /// The same while the picture moves. The text, if there is one, stands on the loading screen with the percentage.
    engine::Routine LoadLocalAssetBundleAsync(std::string absoluteLocalAssetPath, bool isManualRelease,
                                              std::string loadingText, Loaded onLoaded);
    /// Its file has been replaced: the next load reads the new one.
    void Forget(const std::string& absoluteLocalAssetPath);

    void OnSceneLoaded(std::string_view scene) override;
    void OnSceneUnloaded(std::string_view scene) override;

private:
    struct LoadedAssetBundleEntry {
        std::string AbsoluteLocalAssetPath;
        engine::BundleRef AssetBundle;
        bool IsManualRelease = false;
        std::string ActivatedScene;          ///< in which it was opened
        bool IsActivatedSceneLoaded = false; ///< what is opened later than that outlives the scene's first end
    };

    LoadedAssetBundleEntry* Find(const std::string& path);
    engine::BundleRef Keep(const std::string& path, engine::BundleRef bundle, bool isManualRelease,
                           const std::string& scene);

    std::vector<LoadedAssetBundleEntry> assetBundleInfos;
};

/// For downloads: only whole bundles get into their files.
engine::Outcome CheckBundle(const std::string& file);

} // namespace rvx
