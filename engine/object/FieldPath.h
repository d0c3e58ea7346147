/// Members of living things by text, for drive scripts, the console and conditions in data:
/// `MapData.myPlayer.name`, `LevelController.listSong[0].id`, `GameConfig.DEFAULT_PLAYER_COIN`.
///
/// A class name comes first and means the first active component of that class, or its static members. References are
/// followed. Lists answer `count`, components `name` and `object`, objects `name`, `active` and `position`.
#pragma once

#include "engine/base/Result.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// What a member holds at this moment.
struct MemberValue {
    std::string text;             ///< of an enum its name, of a reference the object's path, "none" for nothing
    std::optional<double> number; ///< also of enums and flags

    /// Numbers compare as numbers, enums by name or number, flags also as yes and no.
    bool Equals(std::string_view other) const;
    /// A number that isn't 0, a text that isn't empty, something that is there.
    bool IsTrue() const;
};

Result<MemberValue> ReadMember(std::string_view path);
/// The names of all members of what a path leads to: `GameConfig`, `MapData.myPlayer`.
Result<std::vector<std::string_view>> MemberNames(std::string_view path);

/// `GameController.PauseGame`: a method that data may call. The argument is converted to what the method takes.
Outcome CallMember(std::string_view path, std::optional<std::string_view> argument = {});

} // namespace engine
