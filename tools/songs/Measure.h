/// Numbers in place of ears: loudness, peaks and the moments at which voices set in.
#pragma once

#include "tools/songs/Sound.h"

#include <array>
#include <optional>

namespace rvx::songs {

struct Loudness {
    double integrated = 0; ///< LUFS
    double range = 0;      ///< LU
    double truePeak = 0;   ///< dBTP
};
Loudness MeasureLoudness(const Stereo& sound);

/// Loudness from one second to another.
double LoudnessBetween(const Stereo& sound, double from, double to);

/// Power in each octave around 31 Hz to 16 kHz, dB against the whole.
std::array<double, 10> OctaveLevels(const Stereo& sound);

Stereo Sum(const Stereo& a, const Stereo& b);

/// When the level rises most steeply near `expected` seconds, if it rises at all.
std::optional<double> FindOnset(const Stereo& sound, double expected, double reach);

} // namespace rvx::songs
