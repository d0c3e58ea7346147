/// The ids of all characters that the player has made of moving pictures, the newest first.
#pragma once

#include <string>
#include <vector>

namespace rvx::CustomCharacters {

std::vector<std::string> Ids();
/// In front, unless it is there already.
void AddNewCharacter(const std::string& id);
void RemoveCharacter(const std::string& id);

} // namespace rvx::CustomCharacters
