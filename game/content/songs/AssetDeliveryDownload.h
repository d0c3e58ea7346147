/// Brings the stage of a song to hand before the song starts, and hands it out. Built-in stages are the templates below
/// content/maps; others come in bundles.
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
    using Bundle = engine::BundleRef; ///< named like its song

    void Describe(engine::Describer&);
    void OnCreated() override;

    /// Ends in every case. Then IsLoaded or GetMap tells whether the stage is there. Web games only get their file.
    engine::Routine CheckAndDownloadMap(SongRef song, bool autoUnloadAsset, bool unloadAllLoadedObjects,
                                        Progress progressCallback = {});
    /// Only gets the file; one of the two calls comes.
    engine::Routine DownloadMap(SongRef song, bool autoUnloadAsset, Callback onSuccess, Callback onFail,
                                Progress onProgress = {});

    /// A template, for the chosen difficulty or else the song's own, or the only stage of its bundle; none when it
    /// isn't at hand.
    engine::Ref<engine::Object> GetMap(const Song& song) const;
    engine::Ref<engine::Object> GetMapAssetFromBunlde(std::string_view name) const;
    /// From the bundles that the play has at hand, or else one of ours.
    std::shared_ptr<engine::TextAsset> GetText(std::string_view path) const;
    bool IsDownloaded(const Song& song) const;
    bool IsLoaded(const Song& song) const;
    void RemoveDownloadedSong(const Song& song);

    /// The bundle stays until it is unloaded. What a stage already shows lives on without it.
    void TakeMapBundle(SongRef song, Bundle bundle);
    void UnloadAllCurrentAssets(const std::vector<std::string>& ignoreSongIds);

private:
    bool IsCurrent(const Song& song) const;
    engine::Ref<engine::Object> GetNamedMap(const Song& song) const;
    engine::Ref<engine::Object> FindMapObject(const std::string& name, bool isIncludeInBuild) const;
    static engine::Routine LoadBuiltIn(SongRef song, Progress progress);
    engine::Routine LoadDownloaded(SongRef song, bool autoUnloadAsset, Progress progress);
    engine::Routine LoadPack(SongRef song, bool autoUnloadAsset);

    Bundle currentBundle; ///< the last one taken
    std::vector<Bundle> loadedBundles;
    SongRef currentSong;
    Difficulty currentDifficulty = Difficulty::normal;
    bool debugModeAtStart = false;
};

} // namespace rvx
