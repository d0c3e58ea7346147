/// The game's characters by role: one data asset, so that a newer copy from the server brings all of them at once.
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

    /// All of the three roles. Whoever has several is listed once.
    std::vector<engine::AssetRef<CharacterResource>> SelectedCharacters() const;
    bool HasCharacter(std::string_view characterId);
    void AddCharacter(engine::AssetRef<CharacterResource> resource);

    // As a LoadedAssetResult. Both end in every case; without a configured address at once.
    static engine::Routine LoadCor();     ///< what was downloaded before, however old
    static engine::Routine DownloadCor(); ///< a newer one, unless that is new
    static void DeleteDownloadedAssetFile();
};

} // namespace rvx
