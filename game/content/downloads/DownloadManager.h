/// Downloads songs and characters in the background, one after the other.
///
///     DownloadManager::Instance->DownloadSong(song, [row](SongRef) { ... }, {});
#pragma once

#include "engine/object/Event.h"
#include "game/chart/Song.h"
#include "game/content/characters/CharacterResource.h"

#include <deque>
#include <functional>
#include <vector>

namespace rvx {

class DownloadManager : public engine::Component {
public:
    using Singer = engine::AssetRef<CharacterResource>;
    template<class T> using OnItem = std::function<void(T)>;

    void Describe(engine::Describer&);

    static inline engine::Ref<DownloadManager> Instance;

    // Call onSuccess or onFailure at the end. An item that is already in the queue isn't added again, but the callbacks
    // of all callers are called.
    void DownloadSong(SongRef song, OnItem<SongRef> onSuccess, OnItem<SongRef> onFailure);
    void DownloadCharacter(Singer character, OnItem<Singer> onSuccess, OnItem<Singer> onFailure);
    bool IsDownloadingSong(const Song& song) const { return IsQueued(&song); }
    bool IsDownloadingCharacter(const CharacterResource& character) const { return IsQueued(&character); }

    /// Calls `look` after each download, no matter who has started it. A second call for the same listener replaces the
    /// first.
    void Watch(engine::Ref<engine::Managed> listener, std::function<void()> look);

    void OnCreated() override { Instance = this; }
    void OnFrame() override;

private:
    using End = std::function<void(bool isThere)>;
    struct ItemDownloadInfo {
        std::shared_ptr<const void> item;
        std::string name;
        std::function<engine::Routine(std::shared_ptr<bool> isThere)> load;
        std::vector<End> ends;
    };

    bool IsQueued(const void* item) const;
    void Add(ItemDownloadInfo info);
    engine::Routine DownloadFirst();

    engine::Event<> itemEnded;
    std::deque<ItemDownloadInfo> listItemDownloads; ///< the first one is being downloaded
    bool isDownloading = false;
};

} // namespace rvx
