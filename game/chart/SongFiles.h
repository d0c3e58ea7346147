/// The built-in files of songs: content/songs has a folder for each, named like its files: tutorial/tutorial-easy,
/// tutorial/tutorial_Inst.
#pragma once

#include "engine/scene/Resources.h"

#include <string>

namespace rvx {

/// By a file's name: `LoadSongFile<AudioClip>("tutorial_Inst")`. None when there is no such file.
template<class T> std::shared_ptr<T> LoadSongFile(const std::string& name)
{
    std::string song = name.substr(0, name.find_last_of("-_"));
    auto file = engine::Resources::Load<T>("songs/" + song + "/" + name);
    return file || song == name ? file : engine::Resources::Load<T>("songs/" + name + "/" + name);
}

} // namespace rvx
