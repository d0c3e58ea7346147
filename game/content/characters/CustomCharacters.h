/// The ids of the characters that the player has made from GIF files, the newest first.
#pragma once

#include <string>
#include <vector>

namespace rvx::CustomCharacters {

std::vector<std::string> Ids();
/// Adds the id at the front, unless the list already contains it.
void AddNewCharacter(const std::string& id);
void RemoveCharacter(const std::string& id);

} // namespace rvx::CustomCharacters
