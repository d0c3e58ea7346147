/// Reads and writes whole Ogg Vorbis files. The same samples always give the same bytes.
#pragma once

#include "engine/base/Result.h"
#include "tools/songs/Sound.h"

#include <string>

namespace rvx::songs {

/// Writes a file. `quality` is Vorbis's own measure, from 0 to 10. An existing file is only replaced when everything is
/// written.
engine::Outcome WriteOgg(const std::string& path, const Stereo& sound, double quality);
engine::Result<Stereo> ReadOgg(const std::string& path);

} // namespace rvx::songs
