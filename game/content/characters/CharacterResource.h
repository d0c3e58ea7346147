/// A character that players can choose: its name, its price, and where its template comes from.
///
///     # content/characters/bram.asset
///     CharacterResource  id=bram  Name=Bram  iconSprite=icons/bram-calm  prefabFolder=cast
#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/view/SpriteRenderer.h"
#include "game/content/characters/BaseSkill.h"
#include "game/content/characters/CharacterGifData.h"
#include "game/content/loading/CloudAssetResource.h"
#include "game/content/loading/ResourceLoadQueue.h"
#include "game/stage/characters/Character.h"

namespace rvx {

class CharacterResource : public engine::Asset, public ICloudAssetResource, public ICharacterResource {
public:
    using SkillList = std::vector<engine::AssetRef<BaseSkill>>;

    void Describe(engine::Describer&);
    /// Create a character with only an id and an icon, for lists.
    static engine::AssetRef<CharacterResource> CreateWithIcon(std::string id, engine::SpriteRef icon);
    static engine::AssetRef<CharacterResource> CreateWithIconRenderer(std::string id,
                                                                      engine::Ref<engine::SpriteRenderer> icon);
    /// Creates a character from the data that a player has made. If `removeSingAndMiss` is true, removes the poses for
    /// singing and missing from the data, because a character that only dances doesn't need them.
    static engine::AssetRef<CharacterResource> CreateFromGifData(std::shared_ptr<CharacterGifData> data,
                                                                 bool removeSingAndMiss);

    std::string id;
    std::string Name; ///< shown to players; if empty, it is made from the id
    engine::SpriteRef iconSprite;
    engine::Ref<engine::SpriteRenderer> iconRenderer; ///< its sprite is the icon if iconSprite is null
    std::string prefabFolder = "chars";               ///< folder of the template, which has the id as its name
    std::string assetBundleFilePath;                  ///< a bundle among the delivered files, or a pack of a store
    /// Address of a bundle that is used instead of all local sources.
    std::string cloudAssetUrl;
    std::vector<CloudAssetItem> cloudAssetItems;
    std::shared_ptr<CharacterGifData> gifCharacterData; ///< if set, it is used instead of all other sources
    SkillList skills;
    bool canUnlockByAds = true;
    int coin = 0;
    std::string avaiableInEventId; ///< offered only while this event runs

    std::string Id() const override { return id; }
    std::string& CloudAssetUrl() override { return cloudAssetUrl; }
    std::vector<CloudAssetItem>& CloudAssetItems() override { return cloudAssetItems; }
    std::string GetDisplayName() const;
    engine::SpriteRef Icon() const;
    const SkillList& Skills() const; ///< empty if skills are disabled
    bool IsGifCharacter() const { return gifCharacterData && !gifCharacterData->id.empty(); }
    int GetCoinMultiplier() const override;
    bool IsBundled() const { return !assetBundleFilePath.empty(); }
    bool IsAvaiable() const;
    /// Returns the player's choice, which is kept in the stored settings.
    bool IsVoiceEnabled() const override;
    void SetVoiceEnabled(bool value);

    /// Yields waits, then a LoadedAssetResult or a LoadYieldMarker. The routine doesn't need this resource or the host
    /// any more.
    virtual engine::Routine LoadRoutine(engine::Ref<engine::Component> host);
    virtual bool IsDownloaded() const; ///< true if it can be loaded without a download
    void DeleteDownloadedAssetFile();

protected:
    ResourceLoadQueue Sources(engine::Ref<engine::Component> host) const;
    ResourceLoadQueue LocalSources(engine::Ref<engine::Component> host) const;
};

/// Stands for a missing character. Loading it always fails.
class EmptyCharacterResource : public CharacterResource {
public:
    void Describe(engine::Describer&);
    static engine::AssetRef<CharacterResource> Default() { return std::make_shared<EmptyCharacterResource>(); }
    engine::Routine LoadRoutine(engine::Ref<engine::Component> host) override;
};

} // namespace rvx
