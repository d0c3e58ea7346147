/// The looks in use, a service for each kind. Each holds the kind's collection and loads what is chosen in it.
///
///     Routine load = SelectedTouchEffectResource::Instance().GetCustomTouchEffect();    // yields a LoadedAssetResult
#pragma once

#include "engine/scene/Resources.h"
#include "game/content/cosmetics/CosmeticCollections.h"
#include "game/content/loading/CloudAssetFetcher.h"
#include "game/core/Singleton.h"
#include "game/data/PlayerSettingStorage.h"

namespace rvx {

/// Where a kind lies in the built-in content, and the player's choice of it.
struct CosmeticKind {
    const char* label;
    const char* collectionPath;
    const char* itemsPath; ///< single looks that the collection doesn't list. Notes have none: only their templates
    const char* bundleAssetName;
    std::string (PlayerSettingStorage::*inUseId)() const;
    bool (PlayerSettingStorage::*isCustom)() const;

    std::string InUseId() const;
    bool IsCustom() const;
    engine::AssetRef<CustomObjectResource> FindInUse(const IResourceCollection* collection) const;
    /// Yields nothing while the default is in use, or when the chosen one is unknown.
    engine::Routine LoadInUse(const IResourceCollection* collection, engine::Ref<engine::Component> host) const;
};

template<class Service, class CollectionType> class SelectedCosmetic : public NewestSingleton<Service> {
public:
    using CollectionRef = engine::AssetRef<CollectionType>;

    CollectionRef collection; ///< the built-in one, until a newer copy takes its place

    const CollectionRef& Collection() const { return collection; }
    void SetCollection(CollectionRef newer)
    {
        if (newer && newer->Count() > 0) // else a server's slip would leave nothing to choose
            collection = std::move(newer);
    }
    /// From what was downloaded before, however old.
    engine::Routine LoadCollectionCor()
    {
        return CloudAssetFetcher::Load<CollectionType>(DownloadUrl(), Service::Kind.bundleAssetName, Take());
    }
    /// A newer one, unless that is new.
    engine::Routine DownloadCollectionCor()
    {
        return CloudAssetFetcher::LoadCollection<CollectionType>(DownloadUrl(), Service::Kind.bundleAssetName, false,
                                                                 Take());
    }
    void DeleteAllDownloadedAssetFiles()
    {
        if (!collection)
            return;
        for (const auto& item : collection->Collection())
            if (item)
                item->DeleteDownloadedAssetFile();
        collection->DeleteDownloadedCollectionFile();
    }

protected:
    void OnSingletonCreated() override
    {
        if (!collection)
            collection = engine::Resources::Load<CollectionType>(Service::Kind.collectionPath);
    }
    engine::Routine LoadInUse() { return Service::Kind.LoadInUse(collection.get(), this); }

private:
    std::string DownloadUrl() const { return collection ? collection->DownloadUrl() : ""; }
    CloudAssetFetcher::Succeeded Take()
    {
        return [service = engine::Ref<Service>(static_cast<Service*>(this))](const LoadedAssetResult& result) {
            if (service)
                service->SetCollection(result.Get<CollectionType>());
        };
    }
};

class SelectedHealthBarResource : public SelectedCosmetic<SelectedHealthBarResource, HealthBarCollection> {
public:
    void Describe(engine::Describer&);
    static const CosmeticKind Kind;
    engine::Routine GetCustomHealthBar() { return LoadInUse(); }
};

class SelectedTouchEffectResource : public SelectedCosmetic<SelectedTouchEffectResource, TouchEffectCollection> {
public:
    void Describe(engine::Describer&);
    static const CosmeticKind Kind;
    engine::Routine GetCustomTouchEffect() { return LoadInUse(); }
};

class SelectedComboTextResource : public SelectedCosmetic<SelectedComboTextResource, ComboTextCollection> {
public:
    void Describe(engine::Describer&);
    static const CosmeticKind Kind;
    engine::Routine GetCustomComboText() { return LoadInUse(); }
};

class SelectedComboTextEachTurnResource
    : public SelectedCosmetic<SelectedComboTextEachTurnResource, ComboTextEachTurnCollection> {
public:
    void Describe(engine::Describer&);
    static const CosmeticKind Kind;
    engine::Routine GetCustomComboTextEachTurn() { return LoadInUse(); }
};

class SelectedCountDownStartGameResource
    : public SelectedCosmetic<SelectedCountDownStartGameResource, CountDownStartGameCollection> {
public:
    void Describe(engine::Describer&);
    static const CosmeticKind Kind;
    engine::Routine GetCountDownStartGame() { return LoadInUse(); }
};

class SelectedNoteResource : public SelectedCosmetic<SelectedNoteResource, ListNoteResourceCollection> {
public:
    void Describe(engine::Describer&);
    static const CosmeticKind Kind;
    engine::Routine GetInUseNote() { return LoadInUse(); }
    /// What the lists show as chosen: the first one when the chosen one isn't listed, none in an empty list.
    engine::AssetRef<CustomObjectResource> GetCustomNote() const;
};

} // namespace rvx
