/// Ogg Vorbis files written and read whole. The same samples always give the same bytes.
#pragma once

#include "engine/base/Result.h"
#include "tools/songs/Sound.h"

#include <string>

namespace rvx::songs {

/// `quality` as Vorbis counts it, 0 to 10. Replaces the file only when everything is written.
engine::Outcome WriteOgg(const std::string& path, const Stereo& sound, double quality);
engine::Result<Stereo> ReadOgg(const std::string& path);

} // namespace rvx::songs
