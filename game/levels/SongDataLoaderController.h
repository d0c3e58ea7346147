/// Brings the song lists up to date when the program starts. The first screens wait for its flags, so that they show
/// the lists and switches of this run. Lives through all scenes.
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

    engine::AssetRef<SongData> defaultSongData, defaultSongDataAds; ///< know where their newer copies lie

    // A step is over when its list was taken, couldn't be had, or isn't wanted. Cleared flags make it run again.
    bool isStartDownloadSongData = false, isDownloadedSongData = false;
    bool isStartDownloadSongDataAds = false, isDownloadedSongDataAds = false;
    bool isStartDownloadListSongsHtml5 = false;
    bool isDownloadedListSongsHtml5 = false; ///< only when there is no such list
    bool isSkipDownload = false;             ///< those who wait don't
    engine::Event<> onDownloadedSongData;    ///< a newer list is in use

    void OnCreated() override;
    void OnFrame() override;

private:
    /// None: the list couldn't be had.
    using Take = std::function<void(engine::AssetRef<SongData>, bool isNew)>;

    void LoadSongData();
    void LoadSongDataAds();
    void DownloadList(SongListUse use, FileDownload list, bool isCopyNewEnough, Take take);
    engine::Routine OpenList(SongListUse use, std::string arrived, std::string kept, bool isNew, Take take);

    bool isStartDownloadCollections = false; ///< of singers and looks: once in each run
};

} // namespace rvx
