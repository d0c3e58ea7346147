/// Songs that are web games.
#pragma once

#include <memory>
#include <string>

namespace rvx {

struct Html5GameData;
class Song;

/// As their list says: "portrait" for a game that stands. Others lie.
std::string OrientationOfWebSong(const std::string& songId);
/// What opens it.
std::shared_ptr<Html5GameData> LaunchOf(const Song& song);

} // namespace rvx
