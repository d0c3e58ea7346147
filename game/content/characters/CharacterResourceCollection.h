/// The characters of one role, in the order in which they are shown. The file's name is the collection's.
#pragma once

#include "game/content/characters/CharacterResourceList.h"

namespace rvx {

class CharacterResourceCollection : public engine::Asset {
public:
    void Describe(engine::Describer&);

    std::vector<engine::AssetRef<CharacterResource>> characterResources; ///< the first is in use from the start

    CharacterResourceList Resources() { return CharacterResourceList(characterResources); }

    /// Those that an advertisement could open. The prefix names the role in stored keys: "", "GF-" or "OP-".
    std::vector<engine::AssetRef<CharacterResource>> GetLockedAdCharacters(std::string_view charPrefix) const;
    bool HasLockedAdCharacter(std::string_view charPrefix) const;
};

} // namespace rvx
