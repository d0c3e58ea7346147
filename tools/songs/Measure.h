/// Measures the loudness, peaks, spectrum and silences of sounds, and the times at which voices begin.
#pragma once

#include "tools/songs/Sound.h"

#include <optional>
#include <vector>

namespace rvx::songs {

struct Loudness {
    double integrated = 0; ///< LUFS
    double range = 0;      ///< LU
    double truePeak = 0;   ///< dBTP
};
Loudness MeasureLoudness(const Stereo& sound);

/// Returns the loudness between two times in seconds.
double LoudnessBetween(const Stereo& sound, double from, double to);

/// Returns by how many LU the voices are louder than the band while somebody sings. Returns nothing if there is less
/// than half a second of singing.
std::optional<double> VoicesAgainst(const Stereo& band, const Stereo& voices, double from, double to);

struct BandLevel {
    double hertz = 0;
    double level = 0; ///< dB
};
/// Returns the power in each third of an octave from 50 Hz to 12.5 kHz.
std::vector<BandLevel> ThirdLevels(const Stereo& sound);

struct Silence {
    double start = 0, length = 0; ///< seconds
};
/// Returns the silences of more than 0.3 seconds, from the first sample to `end` seconds.
std::vector<Silence> FindSilences(const Stereo& sound, double end);

Stereo Sum(const Stereo& a, const Stereo& b);

/// Returns the time at which the level rises most steeply, at most `reach` seconds away from `expected`. Returns
/// nothing if the level doesn't rise there.
std::optional<double> FindOnset(const Stereo& sound, double expected, double reach);

} // namespace rvx::songs
