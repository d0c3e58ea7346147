/// A character that can be chosen: who it is, what it costs, and where its figure comes from.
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
    /// With only a name and an icon, for lists.
    static engine::AssetRef<CharacterResource> CreateWithIcon(std::string id, engine::SpriteRef icon);
    static engine::AssetRef<CharacterResource> CreateWithIconRenderer(std::string id,
                                                                      engine::Ref<engine::SpriteRenderer> icon);
    /// Made by a player. Who only dances needs no pictures for singing and missing: they are taken out of the data.
    static engine::AssetRef<CharacterResource> CreateFromGifData(std::shared_ptr<CharacterGifData> data,
                                                                 bool removeSingAndMiss);

    std::string id;
    std::string Name; ///< for players; empty: made of the id
    engine::SpriteRef iconSprite;
    engine::Ref<engine::SpriteRenderer> iconRenderer; ///< shows the icon when there is no sprite
    std::string prefabFolder = "chars";               ///< the figure is the template named like the id in there
    std::string assetBundleFilePath;                  ///< a bundle among the delivered files, or a store's pack
    std::string cloudAssetUrl;                        ///< a bundle to download, in place of everything else
    std::vector<CloudAssetItem> cloudAssetItems;
    std::shared_ptr<CharacterGifData> gifCharacterData; ///< before all other sources
    SkillList skills;
    bool canUnlockByAds = true;
    int coin = 0;
    std::string avaiableInEventId; ///< offered only while this event runs

    std::string Id() const override { return id; }
    std::string& CloudAssetUrl() override { return cloudAssetUrl; }
    std::vector<CloudAssetItem>& CloudAssetItems() override { return cloudAssetItems; }
    std::string GetDisplayName() const;
    engine::SpriteRef Icon() const;
    const SkillList& Skills() const; ///< none while skills are switched off
    bool IsGifCharacter() const { return gifCharacterData && !gifCharacterData->id.empty(); }
    int GetCoinMultiplier() const override;
    bool IsBundled() const { return !assetBundleFilePath.empty(); }
    bool IsAvaiable() const;
    /// The player's choice, kept in the stored settings.
    bool IsVoiceEnabled() const override;
    void SetVoiceEnabled(bool value);

    /// Yields a LoadedAssetResult or a LoadYieldMarker, between waits. Needs neither this nor the host afterwards.
    virtual engine::Routine LoadRoutine(engine::Ref<engine::Component> host);
    virtual bool IsDownloaded() const; ///< can be loaded at once
    void DeleteDownloadedAssetFile();

protected:
    ResourceLoadQueue Sources(engine::Ref<engine::Component> host) const;
    ResourceLoadQueue LocalSources(engine::Ref<engine::Component> host) const;
};

/// Nobody: loading it fails.
class EmptyCharacterResource : public CharacterResource {
public:
    void Describe(engine::Describer&);
    static engine::AssetRef<CharacterResource> Default() { return std::make_shared<EmptyCharacterResource>(); }
    engine::Routine LoadRoutine(engine::Ref<engine::Component> host) override;
};

} // namespace rvx
