/// The game's characters by role. They are in one data asset, so that a single download from the server renews all of
/// them.
#pragma once

#include "game/content/characters/CharacterResourceCollection.h"

namespace rvx {

class ResourceManager : public engine::Asset {
public:
    using CollectionRef = engine::AssetRef<CharacterResourceCollection>;

    void Describe(engine::Describer&);

    std::vector<engine::AssetRef<CharacterResource>> allCharacters;
    CollectionRef boyfriends, girlfriends, opponents;
    std::string assetUrl;

    /// Returns the characters of all three roles. A character with several roles is listed once.
    std::vector<engine::AssetRef<CharacterResource>> SelectedCharacters() const;
    bool HasCharacter(std::string_view characterId);
    void AddCharacter(engine::AssetRef<CharacterResource> resource);

    // Yield a LoadedAssetResult. If this fails or no address is configured, they end without one.
    static engine::Routine LoadCor();     ///< the copy that was downloaded before, however old it is
    static engine::Routine DownloadCor(); ///< a newer one, unless the copy is new enough
    static void DeleteDownloadedAssetFile();
};

} // namespace rvx
