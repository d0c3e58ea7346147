/// Songs that are web games.
#pragma once

#include <memory>
#include <string>

namespace rvx {

struct Html5GameData;
class Song;

/// Returns the orientation that the list of web games names: "portrait" for upright games, anything else for landscape.
std::string OrientationOfWebSong(const std::string& songId);
/// Returns the data with which the web game is opened.
std::shared_ptr<Html5GameData> LaunchOf(const Song& song);

} // namespace rvx
