/*
 * Computes filter coefficients and applies filters, reverb, echo, compression, widening and
 * saturation to whole stereo tracks. Room and Echo leave their input alone and return a wet track
 * of the same length, so a tail past the end is cut off; the other track functions change the
 * sound in place. Filters remember past samples, so each channel that is filtered separately needs
 * its own copy.
 */
#include "tools/songs/Effects.h"

#include <algorithm>

namespace rvx::songs {

namespace {

struct Angle {
    double cosine, alpha;
    Angle(double hertz, double q)
    {
        double w = twoPi * std::min(hertz, sampleRate * 0.49) / sampleRate;
        cosine = std::cos(w);
        alpha = std::sin(w) / (2 * q);
    }
};

/// A delay line of the reverb, with its damping.
struct Line {
    std::vector<float> samples;
    // Position of the oldest sample. Read has to come before Write, which replaces that sample and
    // steps on.
    size_t at = 0;
    double damped = 0;

    explicit Line(size_t length) : samples(length) {}
    double Read() const { return samples[at]; }
    void Write(double x)
    {
        samples[at] = static_cast<float>(x);
        at = at + 1 == samples.size() ? 0 : at + 1;
    }
};

// Spreads a sound in time while all frequencies keep their level. With `amount` 0.6, an impulse of
// 1 gives -0.6 at once and stores 1 - 0.36 = 0.64, which comes out one line length later.
double AllPass(Line& line, double x, double amount)
{
    double late = line.Read();
    double y = late - amount * x;
    line.Write(x + amount * y);
    return y;
}

} // namespace

Biquad Biquad::LowPass(double hertz, double q)
{
    Angle a(hertz, q);
    double n = 1 + a.alpha;
    Biquad f;
    f.b0 = f.b2 = (1 - a.cosine) / 2 / n;
    f.b1 = (1 - a.cosine) / n;
    f.a1 = -2 * a.cosine / n;
    f.a2 = (1 - a.alpha) / n;
    return f;
}

Biquad Biquad::HighPass(double hertz, double q)
{
    Angle a(hertz, q);
    double n = 1 + a.alpha;
    Biquad f;
    f.b0 = f.b2 = (1 + a.cosine) / 2 / n;
    f.b1 = -(1 + a.cosine) / n;
    f.a1 = -2 * a.cosine / n;
    f.a2 = (1 - a.alpha) / n;
    return f;
}

Biquad Biquad::BandPass(double hertz, double q)
{
    Angle a(hertz, q);
    double n = 1 + a.alpha;
    Biquad f;
    f.b0 = a.alpha / n;
    f.b1 = 0;
    f.b2 = -a.alpha / n;
    f.a1 = -2 * a.cosine / n;
    f.a2 = (1 - a.alpha) / n;
    return f;
}

Biquad Biquad::Peak(double hertz, double q, double decibels)
{
    Angle a(hertz, q);
    // The root is used twice, multiplied above and divided below, so the gain at `hertz` is the
    // full Gain(decibels).
    double gain = std::sqrt(Gain(decibels));
    double n = 1 + a.alpha / gain;
    Biquad f;
    f.b0 = (1 + a.alpha * gain) / n;
    f.b1 = f.a1 = -2 * a.cosine / n;
    f.b2 = (1 - a.alpha * gain) / n;
    f.a2 = (1 - a.alpha / gain) / n;
    return f;
}

Biquad Biquad::HighShelf(double hertz, double decibels)
{
    Angle a(hertz, 0.707);
    // The response goes from 1 at the lowest frequencies to g * g at the highest, so g has to be
    // the root. LowShelf swaps the two ends.
    double g = std::sqrt(Gain(decibels)), s = 2 * std::sqrt(g) * a.alpha, c = a.cosine;
    double n = (g + 1) - (g - 1) * c + s;
    Biquad f;
    f.b0 = g * ((g + 1) + (g - 1) * c + s) / n;
    f.b1 = -2 * g * ((g - 1) + (g + 1) * c) / n;
    f.b2 = g * ((g + 1) + (g - 1) * c - s) / n;
    f.a1 = 2 * ((g - 1) - (g + 1) * c) / n;
    f.a2 = ((g + 1) - (g - 1) * c - s) / n;
    return f;
}

Biquad Biquad::LowShelf(double hertz, double decibels)
{
    Angle a(hertz, 0.707);
    double g = std::sqrt(Gain(decibels)), s = 2 * std::sqrt(g) * a.alpha, c = a.cosine;
    double n = (g + 1) + (g - 1) * c + s;
    Biquad f;
    f.b0 = g * ((g + 1) - (g - 1) * c + s) / n;
    f.b1 = 2 * g * ((g - 1) - (g + 1) * c) / n;
    f.b2 = g * ((g + 1) - (g - 1) * c - s) / n;
    f.a1 = -2 * ((g - 1) + (g + 1) * c) / n;
    f.a2 = ((g + 1) + (g - 1) * c - s) / n;
    return f;
}

// Changes only the coefficients and keeps s1 and s2, so the cutoff can move while sound runs
// through. The clamp keeps the tangent finite. The damping `k` goes from 2 without resonance to
// 0.1 at full resonance and never reaches zero.
void SweepFilter::Set(double hertz, double resonance)
{
    g = std::tan(std::numbers::pi * std::clamp(hertz, 20.0, sampleRate * 0.45) / sampleRate);
    k = 2 - 1.9 * std::clamp(resonance, 0.0, 1.0);
    a1 = 1 / (1 + g * (g + k));
    a2 = g * a1;
    a3 = g * a2;
}

// The outputs need the old s1 and s2, so these change last. LowPass and BandPass both come through
// here, so calling both for one sample would advance the filter twice.
void SweepFilter::Step(double x)
{
    double v3 = x - s2;
    band = a1 * s1 + a2 * v3;
    low = s2 + a2 * s1 + a3 * v3;
    s1 = 2 * band - s1;
    s2 = 2 * low - s2;
}

void Filter(Stereo& sound, const Biquad& filter)
{
    Biquad left = filter, right = filter;
    for (size_t i = 0; i < sound.Frames(); i++) {
        sound.left[i] = static_cast<float>(left.Run(sound.left[i]));
        sound.right[i] = static_cast<float>(right.Run(sound.right[i]));
    }
}

Stereo Room(const Stereo& dry, double seconds, double brightness)
{
    // The lengths of the eight delay lines have no common factors. They are mixed by a reflection, which adds no
    // energy.
    std::array<Line, 8> lines = {Line(1423), Line(1657), Line(1931), Line(2203),
                                 Line(2521), Line(2887), Line(3253), Line(3697)};
    std::array<Line, 4> leftBlur = {Line(113), Line(241), Line(389), Line(557)};
    std::array<Line, 4> rightBlur = {Line(127), Line(263), Line(367), Line(593)};
    std::array<double, 8> gains{};
    // A line that is a tenth of `seconds` long goes round ten times in that time. Its gain is
    // 10^-0.3, about 0.5, and ten passes give 10^-3, which is -60 dB.
    for (size_t i = 0; i < lines.size(); i++)
        gains[i] = std::pow(10, -3.0 * lines[i].samples.size() / (seconds * sampleRate));
    double damping = 0.75 - 0.6 * brightness;
    constexpr size_t preDelay = sampleRate * 14 / 1000;

    Stereo wet(dry.Frames());
    Biquad lowCutLeft = Biquad::HighPass(220), lowCutRight = lowCutLeft;
    for (size_t n = preDelay; n < dry.Frames(); n++) {
        double left = lowCutLeft.Run(dry.left[n - preDelay]);
        double right = lowCutRight.Run(dry.right[n - preDelay]);
        for (size_t i = 0; i < leftBlur.size(); i++) {
            left = AllPass(leftBlur[i], left, 0.6);
            right = AllPass(rightBlur[i], right, 0.6);
        }
        std::array<double, 8> out{};
        double sum = 0;
        for (size_t i = 0; i < lines.size(); i++) {
            lines[i].damped += (1 - damping) * (lines[i].Read() - lines[i].damped);
            out[i] = lines[i].damped * gains[i];
            sum += out[i];
        }
        // The 0.25 is 2 divided by the number of lines and must change with it. A lone 1 becomes
        // 0.75 in its own line and -0.25 in the seven others, and the squares still add up to 1:
        // 0.5625 + 0.4375. Writing waits for a second loop because `sum` needs all lines.
        for (size_t i = 0; i < lines.size(); i++)
            lines[i].Write(out[i] - sum * 0.25 + (i % 2 ? right : left) * 0.35);
        wet.left[n] = static_cast<float>(2.2 * (out[0] + out[2] - out[5] + out[6]));
        wet.right[n] = static_cast<float>(2.2 * (out[1] + out[3] - out[4] + out[7]));
    }
    return wet;
}

Stereo Echo(const Stereo& dry, double seconds, double feedback)
{
    Stereo wet(dry.Frames());
    // At least one sample, because the loop reads `wet` at n - delay, which must already be
    // written.
    size_t delay = std::max<size_t>(1, static_cast<size_t>(seconds * sampleRate));
    double dullLeft = 0, dullRight = 0;
    Biquad lowCut = Biquad::HighPass(300);
    for (size_t n = delay; n < dry.Frames(); n++) {
        double in = lowCut.Run((dry.left[n - delay] + dry.right[n - delay]) * 0.5);
        // Each side is fed by the other side's output one delay ago, and the dry sound enters only
        // on the left. The step of 0.35 is a low-pass filter that a repeat passes once more each
        // time.
        dullLeft += 0.35 * (in + wet.right[n - delay] * feedback - dullLeft);
        dullRight += 0.35 * (wet.left[n - delay] * feedback - dullRight);
        wet.left[n] = static_cast<float>(dullLeft);
        wet.right[n] = static_cast<float>(dullRight);
    }
    return wet;
}

void Compress(Stereo& sound, const Compression& settings)
{
    double rise = 1 - std::exp(-1 / (settings.attack * sampleRate));
    double fall = 1 - std::exp(-1 / (settings.release * sampleRate));
    double level = 0, makeUp = Gain(settings.makeUp);
    // With ratio 2 the slope is -0.5. A level four times the threshold gets the gain 4^-0.5 = 0.5
    // and comes out at twice the threshold, before the make-up gain.
    double threshold = Gain(settings.threshold), slope = 1 / settings.ratio - 1;
    for (size_t i = 0; i < sound.Frames(); i++) {
        double now = std::max(std::abs(sound.left[i]), std::abs(sound.right[i]));
        level += (now > level ? rise : fall) * (now - level);
        double gain = level > threshold ? std::pow(level / threshold, slope) * makeUp : makeUp;
        sound.left[i] *= static_cast<float>(gain);
        sound.right[i] *= static_cast<float>(gain);
    }
}

void Widen(Stereo& sound, double factor)
{
    Biquad lowCut = Biquad::HighPass(250);
    for (size_t i = 0; i < sound.Frames(); i++) {
        // What one side gains the other loses, so the mono sum stays the same. Well above 250 Hz,
        // factor 2 turns 0.6 and 0.2 into 0.8 and 0.
        float more = static_cast<float>(lowCut.Run((sound.left[i] - sound.right[i]) * 0.5) * (factor - 1));
        sound.left[i] += more;
        sound.right[i] -= more;
    }
}

void Saturate(Stereo& sound, double drive)
{
    // Dividing by `drive` keeps quiet samples at their level and peaks below 1 / drive. With drive
    // 2, a sample of 1 becomes about 0.48.
    for (std::vector<float>* channel : {&sound.left, &sound.right})
        for (float& x : *channel)
            x = static_cast<float>(std::tanh(x * drive) / drive);
}

} // namespace rvx::songs
