/// Opens bundles that are stored on this device, each only once. Can close them when the scene ends in which they were
/// opened.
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

    /// Returns an expired reference if the file is missing or isn't a bundle. If `isManualRelease` is true, the bundle
    /// isn't closed when the scene ends.
    engine::BundleRef LoadLocalAssetBundle(const std::string& absoluteLocalAssetPath, bool isManualRelease);
    /// Does the same without blocking the frame. If `loadingText` isn't empty, the loading screen shows it with the
    /// progress in percent.
    engine::Routine LoadLocalAssetBundleAsync(std::string absoluteLocalAssetPath, bool isManualRelease,
                                              std::string loadingText, Loaded onLoaded);
    /// Closes a bundle whose file was replaced, so that the next load reads the new file.
    void Forget(const std::string& absoluteLocalAssetPath);

    void OnSceneLoaded(std::string_view scene) override;
    void OnSceneUnloaded(std::string_view scene) override;

private:
    struct LoadedAssetBundleEntry {
        std::string AbsoluteLocalAssetPath;
        engine::BundleRef AssetBundle;
        bool IsManualRelease = false;
        std::string ActivatedScene; ///< the scene in which it was opened
        /// This scene was loaded after the bundle was opened. If not, the bundle stays open when the scene ends.
        bool IsActivatedSceneLoaded = false;
    };

    LoadedAssetBundleEntry* Find(const std::string& path);
    engine::BundleRef Keep(const std::string& path, engine::BundleRef bundle, bool isManualRelease,
                           const std::string& scene);

    std::vector<LoadedAssetBundleEntry> assetBundleInfos;
};

/// Returns an error if the file isn't a complete bundle. Downloads check this before they replace a file.
engine::Outcome CheckBundle(const std::string& file);

} // namespace rvx
