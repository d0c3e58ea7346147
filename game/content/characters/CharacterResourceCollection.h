/// The characters of one role, in the order in which they are shown. The collection has the name of its file.
#pragma once

#include "game/content/characters/CharacterResourceList.h"

namespace rvx {

class CharacterResourceCollection : public engine::Asset {
public:
    void Describe(engine::Describer&);

    std::vector<engine::AssetRef<CharacterResource>> characterResources; ///< the first one is the default

    CharacterResourceList Resources() { return CharacterResourceList(characterResources); }

    /// Returns the locked characters that can be unlocked with advertisements. The prefix stands for the role in stored
    /// keys: "", "GF-" or "OP-".
    std::vector<engine::AssetRef<CharacterResource>> GetLockedAdCharacters(std::string_view charPrefix) const;
    bool HasLockedAdCharacter(std::string_view charPrefix) const;
};

} // namespace rvx
