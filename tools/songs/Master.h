/// The last step: adjusts the spectrum and the loudness of both tracks, and keeps them from clipping when they are
/// played together.
#pragma once

#include "tools/songs/Sound.h"

namespace rvx::songs {

/// Brings the spectrum of both tracks together closer to that of popular music: the level falls by 2 dB an octave up to
/// 4 kHz, and by 4 dB above. Both tracks get the same filters.
void Colour(Stereo& band, Stereo& voices);

constexpr double peakCeiling = -2.8; ///< dB; Vorbis encoding adds up to 1 dB

/// Applies the same gain to both tracks at every moment, so that the band stays the same if the voices are silent.
/// `loudness` is that of both together, in LUFS.
void Master(Stereo& band, Stereo& voices, double loudness);

} // namespace rvx::songs
