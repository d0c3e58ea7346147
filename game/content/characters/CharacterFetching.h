/// Downloads everything that a character needs, for a later play.
#pragma once

#include "game/content/characters/CharacterResource.h"

namespace rvx {

/// Sets `isThere` to true if the character can be used. The routine also ends if the download fails.
engine::Routine FetchCharacter(engine::AssetRef<CharacterResource> character, engine::Ref<engine::Component> host,
                               std::shared_ptr<bool> isThere);

} // namespace rvx
