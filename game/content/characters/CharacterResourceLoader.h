/// A chosen character in its role, as plays take it.
#pragma once

#include "game/content/characters/CharacterResource.h"

namespace rvx {

class CharacterResourceLoader;
using CharacterLoaderRef = std::shared_ptr<CharacterResourceLoader>;

class CharacterResourceLoader {
public:
    using ResourceRef = engine::AssetRef<CharacterResource>;

    static CharacterLoaderRef ForBoyfriend(ResourceRef resource);
    static CharacterLoaderRef ForGirlfriend(ResourceRef resource);
    static CharacterLoaderRef ForOpponent(ResourceRef resource);

    const ResourceRef& Resource() const { return resource; }
    const std::string& DefaultId() const { return defaultId; } ///< of the role
    bool IsVoiceEnabled() const { return resource->IsVoiceEnabled(); }
    const CharacterResource::SkillList& Skills() const { return resource->Skills(); }
    int CoinMultiplier() const { return resource->GetCoinMultiplier(); }

    /// Yields one LoadedAssetResult, between waits, or ends without: then there is nobody to show.
    engine::Routine Load(engine::Ref<engine::Component> host) const { return Load(resource, host); }

private:
    CharacterResourceLoader(ResourceRef resource, std::string defaultId)
        : resource(std::move(resource)), defaultId(std::move(defaultId))
    {}
    static engine::Routine Load(ResourceRef resource, engine::Ref<engine::Component> host);

    ResourceRef resource;
    std::string defaultId;
};

} // namespace rvx
