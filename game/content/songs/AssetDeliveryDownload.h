/// Loads the stage of a song before the song starts. Built-in stages are the templates in content/maps, others are
/// downloaded as bundles.
///
///     co_await AssetDeliveryDownload::Instance().CheckAndDownloadMap(song, true, true, onProgress);
///     if (Ref<Object> map = AssetDeliveryDownload::Instance().GetMap(*song)) ...
#pragma once

#include "engine/object/Routine.h"
#include "engine/scene/Bundles.h"
#include "game/chart/Song.h"
#include "game/core/Singleton.h"

#include <functional>

namespace rvx {

class AssetDeliveryDownload : public NewestSingleton<AssetDeliveryDownload> {
public:
    using Progress = std::function<void(float)>; ///< 0 to 1
    using Callback = std::function<void()>;
    using Bundle = engine::BundleRef; ///< has the name of its song

    void Describe(engine::Describer&);
    void OnCreated() override;

    /// Loads the stage of a song, and downloads it first if necessary. The routine also ends if this fails: afterwards,
    /// IsLoaded and GetMap tell whether the stage is available. For web games, only downloads the file.
    engine::Routine CheckAndDownloadMap(SongRef song, bool autoUnloadAsset, bool, Progress progressCallback = {});
    /// Downloads the file without opening it. Calls onSuccess or onFail at the end.
    engine::Routine DownloadMap(SongRef song, bool autoUnloadAsset, Callback onSuccess, Callback onFail,
                                Progress onProgress = {});

    /// Returns the template of a song's stage: the one for the chosen difficulty, else the song's own, else the only
    /// stage in its bundle. Returns null if none of these is loaded.
    engine::Ref<engine::Object> GetMap(const Song& song) const;
    engine::Ref<engine::Object> GetMapAssetFromBunlde(std::string_view name) const;
    /// Loads a text from the open bundles of songs, or else from the built-in content.
    std::shared_ptr<engine::TextAsset> GetText(std::string_view path) const;
    bool IsDownloaded(const Song& song) const;
    bool IsLoaded(const Song& song) const;
    void RemoveDownloadedSong(const Song& song);

    /// Makes this bundle the current one. It stays open until it is unloaded. Stages that were copied from it before
    /// are kept.
    void TakeMapBundle(SongRef song, Bundle bundle);
    void UnloadAllCurrentAssets(const std::vector<std::string>& ignoreSongIds);

private:
    bool IsCurrent(const Song& song) const;
    engine::Ref<engine::Object> GetNamedMap(const Song& song) const;
    engine::Ref<engine::Object> FindMapObject(const std::string& name, bool isIncludeInBuild) const;
    static engine::Routine LoadBuiltIn(SongRef song, Progress progress);
    engine::Routine LoadDownloaded(SongRef song, bool autoUnloadAsset, Progress progress);
    engine::Routine LoadPack(SongRef song, bool autoUnloadAsset);

    Bundle currentBundle; ///< the bundle of the last TakeMapBundle
    std::vector<Bundle> loadedBundles;
    SongRef currentSong;
    Difficulty currentDifficulty = Difficulty::normal;
    bool debugModeAtStart = false;
};

} // namespace rvx
