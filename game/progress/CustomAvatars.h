/// Pictures that players have made of themselves. Their ids come with other players' records.
#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/object/Routine.h"

#include <functional>
#include <string>

namespace rvx {

/// Only plain ones: they become part of a path and of an address.
bool IsCustomAvatar(const std::string& avatarId);

/// From its file, else from the server, which fills the file. One of the calls comes, if it is given.
engine::Routine LoadCustomAvatar(std::string avatarId, std::function<void(engine::SpriteRef)> onSuccess,
                                 std::function<void()> onFailure);

} // namespace rvx
