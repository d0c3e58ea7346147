/// Loads the built-in files of songs. Each song has a folder in content/songs, and the names of its files begin with
/// the name of the folder: tutorial/tutorial-easy, tutorial/tutorial_Inst.
#pragma once

#include "engine/scene/Resources.h"

#include <string>

namespace rvx {

/// Loads a file by its name, as in `LoadSongFile<AudioClip>("tutorial_Inst")`. Returns null if there is no such file.
template<class T> std::shared_ptr<T> LoadSongFile(const std::string& name)
{
    std::string song = name.substr(0, name.find_last_of("-_"));
    auto file = engine::Resources::Load<T>("songs/" + song + "/" + name);
    return file || song == name ? file : engine::Resources::Load<T>("songs/" + name + "/" + name);
}

} // namespace rvx
