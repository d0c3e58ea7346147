/// Services for the looks that the player has chosen, one for each kind. Each contains the collection of its kind and
/// loads the chosen look.
///
///     Routine load = SelectedTouchEffectResource::Instance().GetCustomTouchEffect();    // yields a LoadedAssetResult
#pragma once

#include "engine/scene/Resources.h"
#include "game/content/cosmetics/CosmeticCollections.h"
#include "game/content/loading/CloudAssetFetcher.h"
#include "game/core/Singleton.h"
#include "game/data/PlayerSettingStorage.h"

namespace rvx {

/// The paths of one kind of look in the built-in content, and the player's choice.
struct CosmeticKind {
    const char* label;
    const char* collectionPath;
    const char* itemsPath; ///< folder of looks that aren't in the collection. Null for notes, which only have templates
    const char* bundleAssetName;
    std::string (PlayerSettingStorage::*inUseId)() const;
    bool (PlayerSettingStorage::*isCustom)() const;

    std::string InUseId() const;
    bool IsCustom() const;
    engine::AssetRef<CustomObjectResource> FindInUse(const IResourceCollection* collection) const;
    /// Loads the chosen look. Yields nothing if that is the default or unknown.
    engine::Routine LoadInUse(const IResourceCollection* collection, engine::Ref<engine::Component> host) const;
};

template<class Service, class CollectionType> class SelectedCosmetic : public NewestSingleton<Service> {
public:
    using CollectionRef = engine::AssetRef<CollectionType>;

    CollectionRef collection; ///< the built-in collection, or a newer copy that has replaced it

    const CollectionRef& Collection() const { return collection; }
    void SetCollection(CollectionRef newer)
    {
        if (newer && newer->Count() > 0) // an empty list is a mistake of the server, and would leave nothing to choose
            collection = std::move(newer);
    }
    /// Loads the collection that was downloaded before, however old it is.
    engine::Routine LoadCollectionCor()
    {
        return CloudAssetFetcher::Load<CollectionType>(DownloadUrl(), Service::Kind.bundleAssetName, Take());
    }
    /// Downloads a newer collection, unless the copy is new enough.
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
    /// Returns the note theme that lists show as chosen. If the collection doesn't contain the chosen one, returns the
    /// first. Returns null if the collection is empty.
    engine::AssetRef<CustomObjectResource> GetCustomNote() const;
};

} // namespace rvx
