/// Numbers in place of ears: loudness, peaks and the moments at which voices set in.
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

/// Loudness from one second to another.
double LoudnessBetween(const Stereo& sound, double from, double to);

/// How loud the voices are against the band while somebody sings, LU. Nothing when nobody does.
std::optional<double> VoicesAgainst(const Stereo& band, const Stereo& voices, double from, double to);

struct BandLevel {
    double hertz = 0;
    double level = 0; ///< dB
};
/// Power in each third of an octave from 50 Hz to 12.5 kHz.
std::vector<BandLevel> ThirdLevels(const Stereo& sound);

struct Silence {
    double start = 0, length = 0; ///< seconds
};
/// Where nothing sounds for longer than a breath, from the first sample to `end` seconds.
std::vector<Silence> FindSilences(const Stereo& sound, double end);

Stereo Sum(const Stereo& a, const Stereo& b);

/// When the level rises most steeply near `expected` seconds, if it rises at all.
std::optional<double> FindOnset(const Stereo& sound, double expected, double reach);

} // namespace rvx::songs
