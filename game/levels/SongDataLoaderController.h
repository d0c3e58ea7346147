/// Downloads new song lists when the program starts. The first screens wait for its flags, so that they show the new
/// lists and not those of the last run. It is kept when the scene changes.
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Event.h"
#include "game/content/downloads/CachedFileDownloader.h"
#include "game/content/songs/SongDataFile.h"

namespace rvx {

class SongDataLoaderController : public engine::Component {
public:
    void Describe(engine::Describer&);

    static inline engine::Ref<SongDataLoaderController> ins;

    engine::AssetRef<SongData> defaultSongData, defaultSongDataAds; ///< contain the URLs of newer lists

    // `isDownloaded...` becomes true when a list was loaded, couldn't be loaded, or is disabled. To load it again,
    // clear both flags
    bool isStartDownloadSongData = false, isDownloadedSongData = false;
    bool isStartDownloadSongDataAds = false, isDownloadedSongDataAds = false;
    bool isStartDownloadListSongsHtml5 = false;
    bool isDownloadedListSongsHtml5 = false; ///< true only if no such list is configured
    bool isSkipDownload = false;             ///< screens don't wait for the song list
    engine::Event<> onDownloadedSongData;    ///< the catalogue has received a list

    void OnCreated() override;
    void OnFrame() override;

private:
    /// Receives the loaded list, or null if it couldn't be loaded.
    using Take = std::function<void(engine::AssetRef<SongData>, bool isNew)>;

    void LoadSongData();
    void LoadSongDataAds();
    void DownloadList(SongListUse use, FileDownload list, bool isCopyNewEnough, Take take);
    engine::Routine OpenList(SongListUse use, std::string arrived, std::string kept, bool isNew, Take take);

    bool isStartDownloadCollections = false; ///< lists of singers and looks; once per run of the program
};

} // namespace rvx
