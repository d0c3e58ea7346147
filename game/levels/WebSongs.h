/// What the list of web songs says of one besides what every song has.
#pragma once

#include <string>

namespace rvx {

/// "portrait" for a game that stands. Others lie.
std::string OrientationOfWebSong(const std::string& songId);

} // namespace rvx
