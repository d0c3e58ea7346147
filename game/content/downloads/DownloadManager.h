/// Gets songs and characters for later while the player goes on, one after the other.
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

    // One of the two calls comes, to everybody who has asked. What is queued already isn't queued again.
    void DownloadSong(SongRef song, OnItem<SongRef> onSuccess, OnItem<SongRef> onFailure);
    void DownloadCharacter(Singer character, OnItem<Singer> onSuccess, OnItem<Singer> onFailure);
    bool IsDownloadingSong(const Song& song) const { return IsQueued(&song); }
    bool IsDownloadingCharacter(const CharacterResource& character) const { return IsQueued(&character); }

    /// Calls after each end, whoever has asked for the item. A later call of the same listener takes the place of this.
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
    std::deque<ItemDownloadInfo> listItemDownloads; ///< the first is under way
    bool isDownloading = false;
};

} // namespace rvx
