/// Loads avatars that are players' own pictures. Their ids come with the records of other players.
#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/object/Routine.h"

#include <functional>
#include <string>

namespace rvx {

/// Returns whether the id belongs to a player's own picture. Only accepts ASCII letters, digits, "-" and "_", because
/// the id becomes part of a path and of an address.
bool IsCustomAvatar(const std::string& avatarId);

/// Loads the picture from its file, or else from the server, which also fills the file. Calls onFailure if there is no
/// picture. Both callbacks may be empty.
engine::Routine LoadCustomAvatar(std::string avatarId, std::function<void(engine::SpriteRef)> onSuccess,
                                 std::function<void()> onFailure);

} // namespace rvx
