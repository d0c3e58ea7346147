/// Loads the character that was chosen for a role, for a play.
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
    const std::string& DefaultId() const { return defaultId; } ///< id of the role's default character
    bool IsVoiceEnabled() const { return resource->IsVoiceEnabled(); }
    const CharacterResource::SkillList& Skills() const { return resource->Skills(); }
    int CoinMultiplier() const { return resource->GetCoinMultiplier(); }

    /// Yields waits, then a LoadedAssetResult. If the character can't be loaded, ends without a result.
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
