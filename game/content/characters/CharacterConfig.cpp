/*
 * Looks up singers by id and their note offsets by song. Both searches go through the lists in
 * order, so the first of several equal entries counts, and both results point into the config's
 * own lists.
 */
#include "game/content/characters/CharacterConfig.h"

#include "engine/object/Describe.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(CharacterData) { FIELDS(characterID, characterIcon, voices, commonInstOffsets, instOffsets, songIds) }
DESCRIBE(CharacterConfig) { FIELDS(characterData) }

const std::vector<int>& CharacterData::GetInstOffsets(std::string_view songId) const
{
    auto found = std::ranges::find(instOffsets, songId, &CharacterSongData::songId);
    // A song with an entry of its own gets that list even if it is empty; the common offsets are
    // for songs without an entry.
    return found == instOffsets.end() ? commonInstOffsets : found->instOffsets;
}

const CharacterData* CharacterConfig::Find(std::string_view id) const
{
    auto found = std::ranges::find(characterData, id, &CharacterData::characterID);
    return found == characterData.end() ? nullptr : &*found;
}

} // namespace rvx
