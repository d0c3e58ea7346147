/// Filters, reverb, echo and dynamics. Each works on a whole track, because nothing here is played live.
#pragma once

#include "tools/songs/Sound.h"

#include <array>

namespace rvx::songs {

/// A second-order filter.
class Biquad {
public:
    static Biquad LowPass(double hertz, double q = 0.707);
    static Biquad HighPass(double hertz, double q = 0.707);
    static Biquad BandPass(double hertz, double q);
    static Biquad Peak(double hertz, double q, double decibels);
    static Biquad HighShelf(double hertz, double decibels);
    static Biquad LowShelf(double hertz, double decibels);

    double Run(double x)
    {
        double y = b0 * x + z1;
        z1 = b1 * x - a1 * y + z2;
        z2 = b2 * x - a2 * y;
        return y;
    }

private:
    double b0 = 1, b1 = 0, b2 = 0, a1 = 0, a2 = 0, z1 = 0, z2 = 0;
};

/// A state-variable filter. Its cutoff may change at every sample.
class SweepFilter {
public:
    void Set(double hertz, double resonance);
    double LowPass(double x) { return Step(x), low; }
    double BandPass(double x) { return Step(x), band; }

private:
    void Step(double x);
    double g = 0, k = 1, a1 = 0, a2 = 0, a3 = 0, s1 = 0, s2 = 0, low = 0, band = 0;
};

void Filter(Stereo& sound, const Biquad& filter);

/// Returns only the reverb, about as loud as the input. It falls by 60 dB in `seconds`. `brightness` is from 0 to 1.
Stereo Room(const Stereo& dry, double seconds, double brightness);

/// Returns only the repeats. They alternate between left and right, and each is darker than the one before.
Stereo Echo(const Stereo& dry, double seconds, double feedback);

struct Compression {
    double threshold = -18; ///< dB
    double ratio = 2;
    double attack = 0.01;
    double release = 0.15;
    double makeUp = 0; ///< dB
};
void Compress(Stereo& sound, const Compression& settings);

/// Makes the stereo image wider, except for low frequencies.
void Widen(Stereo& sound, double factor);

/// Softens peaks like a tape recorder. Quiet sounds hardly change.
void Saturate(Stereo& sound, double drive);

} // namespace rvx::songs
