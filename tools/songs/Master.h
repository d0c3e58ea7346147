/// The last step: both tracks are balanced, made as loud as other music and kept from clipping when they sound
/// together.
#pragma once

#include "tools/songs/Sound.h"

namespace rvx::songs {

/// Turns the colour of both together towards that of music which pleases: it falls by 2 dB an octave up to 4 kHz, and
/// by 4 above. Both get the same filters.
void Colour(Stereo& band, Stereo& voices);

constexpr double peakCeiling = -2.8; ///< dB; coding adds up to one more

/// One gain for both tracks at every moment, so that silencing the voices never changes the band.
/// `loudness` is what both are together, LUFS.
void Master(Stereo& band, Stereo& voices, double loudness);

} // namespace rvx::songs
