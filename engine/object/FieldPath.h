/// Reads members and calls methods by paths such as `MapData.myPlayer.name`, `LevelController.listSong[0].id` or
/// `GameConfig.DEFAULT_PLAYER_COIN`. For drive scripts, the console and conditions in data.
///
/// A path begins with a class name, which stands for the first active component of that class and for the static
/// members. References are followed. Lists also have `count`, components `name` and `object`, objects `name`, `active`
/// and `position`.
#pragma once

#include "engine/base/Result.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct MemberValue {
    std::string text;             ///< the name of an enum value, the path of a referenced object, "none" for null
    std::optional<double> number; ///< also for enums and bools; the length of a list

    /// Compares numbers by value, enums by name or number, and bools also with "yes" and "no".
    bool Equals(std::string_view other) const;
    /// Returns false for 0, an empty text and "none", true for all others.
    bool IsTrue() const;
};

Result<MemberValue> ReadMember(std::string_view path);
/// Returns the names of all members of the class or object at the path: `GameConfig`, `MapData.myPlayer`.
Result<std::vector<std::string_view>> MemberNames(std::string_view path);

/// Calls a method that data may call, such as `GameController.PauseGame`. Converts the argument to the type that the
/// method takes.
Outcome CallMember(std::string_view path, std::optional<std::string_view> argument = {});

} // namespace engine
