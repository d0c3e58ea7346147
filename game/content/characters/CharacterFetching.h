/// Brings all of a character to this device, for a play to come.
#pragma once

#include "game/content/characters/CharacterResource.h"

namespace rvx {

/// Ends in every case, and tells whether the character can be used.
engine::Routine FetchCharacter(engine::AssetRef<CharacterResource> character, engine::Ref<engine::Component> host,
                               std::shared_ptr<bool> isThere);

} // namespace rvx
