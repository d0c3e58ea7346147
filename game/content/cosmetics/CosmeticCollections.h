/// The looks of one kind, in the order in which they are shown.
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
    /// Where its newer copy lies: the configured address goes before its own.
    virtual const std::string& ConfiguredUrl() const = 0;

    /// By id, in any case; none when it isn't listed.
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

/// Note themes: the same under names of their own.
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

/// All of them in one place, for those who fill them.
class CustomObjectCollectionManager : public engine::Asset {
public:
    void Describe(engine::Describer&);

    engine::AssetRef<HealthBarCollection> healthbarsCollection;
    engine::AssetRef<TouchEffectCollection> touchEffectsCollection;
    engine::AssetRef<ComboTextCollection> comboTextCollection;
    engine::AssetRef<CountDownStartGameCollection> countdownStartGameCollection;
};

} // namespace rvx
