/// Collections: each lists the looks of one kind, in the order in which they are shown.
///
///     # content/toucheffects/TouchEffectResourceCollection.asset
///     TouchEffectCollection  collection=[toucheffects/items/default-touch-effect toucheffects/items/stars]
#pragma once

#include "game/content/CachedFilePath.h"
#include "game/content/cosmetics/CustomObjectResource.h"

#include <vector>

namespace rvx {

class IResourceCollection : public ICloudAssetResource {
public:
    virtual size_t Count() const = 0;
    virtual engine::AssetRef<CustomObjectResource> Item(size_t index) const = 0;
    /// Returns the configured address of a newer copy. If it isn't empty, it overrides the collection's own address.
    virtual const std::string& ConfiguredUrl() const = 0;

    /// Finds a look by its id, ignoring upper and lower case. Returns null if the collection doesn't contain it.
    engine::AssetRef<CustomObjectResource> Find(std::string_view id) const;
    std::string DownloadUrl() { return ConfiguredUrl().empty() ? CloudAssetUrl() : ConfiguredUrl(); }
    void DeleteDownloadedCollectionFile() { DeleteDownloadedFile(DownloadUrl()); }
};

template<class T> class BaseCustomObjectCollection : public engine::Asset, public IResourceCollection {
public:
    std::vector<engine::AssetRef<T>> collection;
    std::string _cloudAssetUrl;
    std::vector<CloudAssetItem> cloudAssetItems;

    std::vector<engine::AssetRef<T>>& Collection() { return collection; }
    size_t Count() const override { return collection.size(); }
    engine::AssetRef<CustomObjectResource> Item(size_t index) const override { return collection[index]; }
    std::string Id() const override { return name; }
    std::string& CloudAssetUrl() override { return _cloudAssetUrl; }
    std::vector<CloudAssetItem>& CloudAssetItems() override { return cloudAssetItems; }
};

struct HealthBarCollection : BaseCustomObjectCollection<CustomObjectResource> {
    void Describe(engine::Describer&);
    const std::string& ConfiguredUrl() const override;
};
struct TouchEffectCollection : BaseCustomObjectCollection<TouchEffectResource> {
    void Describe(engine::Describer&);
    const std::string& ConfiguredUrl() const override;
};
struct ComboTextCollection : BaseCustomObjectCollection<ComboTextResource> {
    void Describe(engine::Describer&);
    const std::string& ConfiguredUrl() const override;
};
struct ComboTextEachTurnCollection : BaseCustomObjectCollection<ComboTextEachTurnResource> {
    void Describe(engine::Describer&);
    const std::string& ConfiguredUrl() const override;
};
struct CountDownStartGameCollection : BaseCustomObjectCollection<CountDownStartGameResource> {
    void Describe(engine::Describer&);
    const std::string& ConfiguredUrl() const override;
};

/// The collection of note themes. It works like the others, but its fields have other names in data files.
class ListNoteResourceCollection : public engine::Asset, public IResourceCollection {
public:
    void Describe(engine::Describer&);

    std::vector<engine::AssetRef<NoteThemeDataResource>> listNotesThemeData;
    std::string cloudAssetUrl;
    std::vector<CloudAssetItem> cloudAssetItems;

    std::vector<engine::AssetRef<NoteThemeDataResource>>& Collection() { return listNotesThemeData; }
    size_t Count() const override { return listNotesThemeData.size(); }
    engine::AssetRef<CustomObjectResource> Item(size_t index) const override { return listNotesThemeData[index]; }
    std::string Id() const override { return "ListNoteResourceCollection"; }
    std::string& CloudAssetUrl() override { return cloudAssetUrl; }
    std::vector<CloudAssetItem>& CloudAssetItems() override { return cloudAssetItems; }
    const std::string& ConfiguredUrl() const override;
};

/// Lists four of the collections in one asset, for authors. The game doesn't read it.
class CustomObjectCollectionManager : public engine::Asset {
public:
    void Describe(engine::Describer&);

    engine::AssetRef<HealthBarCollection> healthbarsCollection;
    engine::AssetRef<TouchEffectCollection> touchEffectsCollection;
    engine::AssetRef<ComboTextCollection> comboTextCollection;
    engine::AssetRef<CountDownStartGameCollection> countdownStartGameCollection;
};

} // namespace rvx
