/*
 * Computes drum hits from sines, square waves and filtered noise, and adds them to a stereo
 * buffer. FindDrum turns a name into a function; that function sets up its oscillators and filters
 * and passes Strike a lambda, which Strike calls once for each frame in order of time. The lambdas
 * rely on this order, because phases and filters advance by one frame with each call. This state
 * lives for one hit only, so overlapping hits simply add up. Rise and Fall last as long as their
 * note, while the other sounds have lengths of their own.
 */
#include "tools/songs/Drums.h"

#include "tools/songs/Effects.h"

#include <algorithm>
#include <map>

namespace rvx::songs {

namespace {

/// Calls `sample(seconds)` for each frame of the hit and adds the result to both sides. The volume depends on the
/// velocity in the same way as that of the synthesizer.
template<class Sample> void Strike(const TimedNote& hit, double seconds, Stereo& out, Sample sample)
{
    // Rounds to the nearest frame. What would ring past the end of the buffer is dropped, and the
    // buffer never grows.
    size_t first = static_cast<size_t>(hit.start * sampleRate + 0.5);
    size_t frames = static_cast<size_t>(seconds * sampleRate);
    for (size_t n = 0; n < frames && first + n < out.Frames(); n++) {
        double time = static_cast<double>(n) / sampleRate;
        // The last 10 ms fade to zero in a straight line, so a sound that still rings doesn't end
        // with a click. Velocity counts squared: 0.5 gives a quarter of the amplitude.
        double fadeOut = std::min(1.0, (seconds - time) / 0.01);
        float x = static_cast<float>(sample(time) * hit.velocity * hit.velocity * fadeOut);
        out.left[first + n] += x;
        out.right[first + n] += x;
    }
}

/// Each hit has its own noise, which is the same in every rendering.
Noise HitNoise(const TimedNote& hit) { return Noise(static_cast<uint32_t>(hit.start * 1000) + 7); }

// `tone` is the frequency in hertz on which the kick settles and `sweep` what is added at its
// start. `decay` is in seconds, `drive` is the gain before the tanh, and `click` the level of the
// noise.
struct KickShape {
    double tone, sweep, decay, drive, click;
};

// The kind is a template argument, so that each shape becomes a function of its own with the same
// parameters as the other drums. It must be an index into `shapes`.
template<int kind> void Kick(const TimedNote& hit, Stereo& out)
{
    static constexpr KickShape shapes[] = {
        {50, 150, 0.26, 1.8, 0.35}, // round
        {54, 230, 0.20, 2.6, 0.6},  // tight
        {44, 90, 0.45, 1.4, 0.2},   // deep
    };
    const KickShape& shape = shapes[kind];
    Noise noise = HitNoise(hit);
    Biquad dull = Biquad::LowPass(3800);
    double phase = 0;
    Strike(hit, shape.decay * 2.2, out, [&](double t) {
        // The phase counts cycles and sums up the changing frequency; multiplying the current
        // frequency by `t` would give a wrong pitch while it falls. The round kick starts at 50 +
        // 150 + 420 = 620 Hz and sinks towards 50.
        phase += (shape.tone + shape.sweep * std::exp(-t / 0.022) + 420 * std::exp(-t / 0.003)) / sampleRate;
        // Stays at full level for 30 ms, then decays. The round kick lasts 0.26 * 2.2 = 0.572 s,
        // when about 1% of the body is left.
        double body = std::sin(twoPi * phase) * std::exp(-std::max(0.0, t - 0.03) / shape.decay * 2.2);
        double click = dull.Run(noise.Next()) * std::exp(-t / 0.0025) * shape.click;
        return std::tanh((body + click) * shape.drive) * 0.8;
    });
}

struct SnareShape {
    double tone, body, noise, decay, crack;
};

template<int kind> void Snare(const TimedNote& hit, Stereo& out)
{
    static constexpr SnareShape shapes[] = {
        {190, 0.7, 0.7, 0.13, 0.5},  // full
        {240, 0.5, 0.6, 0.08, 0.7},  // tight
        {165, 0.8, 0.8, 0.24, 0.45}, // big
    };
    const SnareShape& shape = shapes[kind];
    Noise noise = HitNoise(hit);
    Biquad cut = Biquad::HighPass(1400), colour = Biquad::Peak(4200, 0.8, 5);
    double low = 0, high = 0;
    Strike(hit, shape.decay * 4, out, [&](double t) {
        // Both tones start half as high again and settle within a few hundredths of a second: 285
        // Hz falls to 190 for the full snare.
        double bend = 1 + 0.5 * std::exp(-t / 0.012);
        low += shape.tone * bend / sampleRate;
        high += shape.tone * 1.78 * bend / sampleRate;
        double body = (std::sin(twoPi * low) + 0.5 * std::sin(twoPi * high)) * std::exp(-t / 0.055) * shape.body;
        double wires = colour.Run(cut.Run(noise.Next()));
        // Two decays share the same noise: a long one for the wires, and one of 4 ms for the crack
        // of the stick.
        double tail = wires * (std::exp(-t / shape.decay) * shape.noise + std::exp(-t / 0.004) * shape.crack);
        return std::tanh((body + tail) * 1.5) * 0.55;
    });
}

void Clap(const TimedNote& hit, Stereo& out)
{
    Noise noise = HitNoise(hit);
    Biquad band = Biquad::BandPass(1250, 0.9), air = Biquad::HighPass(700);
    Strike(hit, 0.4, out, [&](double t) {
        // Three hands clap shortly after each other, then the room answers.
        double hands = 0;
        // A hand counts only from its own start, since its exponential would be above 1 before.
        // The maximum, unlike a sum, keeps each clap's peak at 1.
        for (double late : {0.0, 0.011, 0.021})
            if (t >= late)
                hands = std::max(hands, std::exp(-(t - late) / 0.005));
        double envelope = hands + (t > 0.025 ? 0.5 * std::exp(-(t - 0.025) / 0.075) : 0);
        return air.Run(band.Run(noise.Next())) * envelope * 2.1;
    });
}

void Snap(const TimedNote& hit, Stereo& out)
{
    Noise noise = HitNoise(hit);
    Biquad band = Biquad::BandPass(2300, 2.5);
    Strike(hit, 0.2, out, [&](double t) {
        return band.Run(noise.Next()) * (std::exp(-t / 0.006) + 0.15 * std::exp(-t / 0.05)) * 3.2;
    });
}

/// Six square waves without a common pitch, which sound like the metal of hats and cymbals.
class Metal {
public:
    explicit Metal(double tune) : tuning(tune) {}
    double Next()
    {
        static constexpr double pitches[] = {205.3, 304.4, 369.6, 522.7, 635.1, 812.9};
        double sum = 0;
        for (size_t i = 0; i < phases.size(); i++) {
            // Phases are kept between 0 and 1, and the first half of each cycle is 1, the second
            // -1. Dividing the sum by the number of waves keeps the result within -1 to 1.
            phases[i] += pitches[i] * tuning / sampleRate;
            phases[i] -= std::floor(phases[i]);
            sum += phases[i] < 0.5 ? 1 : -1;
        }
        return sum / phases.size();
    }

private:
    double tuning;
    std::array<double, 6> phases{};
};

struct CymbalShape {
    double decay, lowCut, metal, noise, gain;
};

template<int kind> void Cymbal(const TimedNote& hit, Stereo& out)
{
    static constexpr CymbalShape shapes[] = {
        {0.035, 5200, 0.7, 0.5, 0.8}, // closed hat
        {0.24, 4800, 0.6, 0.5, 0.65}, // open hat
        {0.55, 5200, 0.8, 0.12, 0.5}, // ride
        {1.1, 3600, 0.35, 0.6, 0.55}, // crash
    };
    const CymbalShape& shape = shapes[kind];
    Noise noise = HitNoise(hit);
    Metal metal(kind == 2 ? 2.1 : 1.7);
    // Two equal high passes in a row cut the lows more steeply than one. They must be separate
    // objects, because each keeps its own state.
    Biquad first = Biquad::HighPass(shape.lowCut), second = first, dull = Biquad::LowPass(11000);
    // The limit matters for the crash only: 1.1 * 4.5 would be 4.95 s, so it stops at 4.
    Strike(hit, std::min(shape.decay * 4.5, 4.0), out, [&](double t) {
        double x = dull.Run(second.Run(first.Run(metal.Next() * shape.metal + noise.Next() * shape.noise)));
        return x * (std::exp(-t / shape.decay) + 0.4 * std::exp(-t / 0.006)) * shape.gain;
    });
}

void Shaker(const TimedNote& hit, Stereo& out)
{
    Noise noise = HitNoise(hit);
    Biquad band = Biquad::BandPass(7200, 0.9);
    // The level rises over 6 ms, which gives a soft swish instead of a stroke.
    Strike(hit, 0.14, out,
           [&](double t) { return band.Run(noise.Next()) * std::min(1.0, t / 0.006) * std::exp(-t / 0.035) * 0.9; });
}

void Rim(const TimedNote& hit, Stereo& out)
{
    Strike(hit, 0.08, out, [&](double t) {
        // These frequencies are constant, so the phase can come directly from `t` without a
        // running sum.
        return (std::sin(twoPi * 1720 * t) + 0.8 * std::sin(twoPi * 520 * t)) * std::exp(-t / 0.011) * 0.5;
    });
}

void Cowbell(const TimedNote& hit, Stereo& out)
{
    Biquad band = Biquad::BandPass(900, 1.2);
    Strike(hit, 0.35, out, [&](double t) {
        double square = (std::fmod(t * 562, 1) < 0.5 ? 1 : -1) + (std::fmod(t * 845, 1) < 0.5 ? 1 : -1);
        return band.Run(square) * (0.7 * std::exp(-t / 0.015) + 0.3 * std::exp(-t / 0.1)) * 0.7;
    });
}

/// Toms and hand drums, whose tone falls a little after the stroke.
template<int hertz> void Tom(const TimedNote& hit, Stereo& out)
{
    Noise noise = HitNoise(hit);
    Biquad slap = Biquad::BandPass(hertz * 9.0, 0.7);
    double phase = 0;
    Strike(hit, 0.6, out, [&](double t) {
        // Starts 45% above the final tone: the low tom falls from about 138 Hz to 95.
        phase += hertz * (1 + 0.45 * std::exp(-t / 0.03)) / sampleRate;
        return std::tanh(std::sin(twoPi * phase) * std::exp(-t / 0.13) * 1.4 +
                         slap.Run(noise.Next()) * std::exp(-t / 0.008) * 0.8) *
               0.7;
    });
}

/// Noise that gets brighter and louder during the whole note, and ends on the next beat.
void Rise(const TimedNote& note, Stereo& out)
{
    Noise noise = HitNoise(note);
    SweepFilter filter;
    // `done` runs from 0 towards 1, so the filter climbs from 300 to about 7275. A note of length
    // 0 has no frames, so the division by its length never happens.
    Strike(note, note.length, out, [&](double t) {
        double done = t / note.length;
        filter.Set(300 * std::exp2(done * 4.6), 0.6);
        return filter.BandPass(noise.Next()) * done * done * 0.7;
    });
}

void Fall(const TimedNote& note, Stereo& out)
{
    Noise noise = HitNoise(note);
    SweepFilter filter;
    Strike(note, note.length, out, [&](double t) {
        // The reverse of Rise: loudest at the start, with the filter sinking from 7000 to about
        // 309.
        double done = t / note.length;
        filter.Set(7000 * std::exp2(-done * 4.5), 0.5);
        return filter.BandPass(noise.Next()) * (1 - done) * (1 - done) * 0.5;
    });
}

void Boom(const TimedNote& hit, Stereo& out)
{
    double phase = 0;
    Strike(hit, 1.8, out, [&](double t) {
        phase += (34 + 60 * std::exp(-t / 0.12)) / sampleRate;
        return std::tanh(std::sin(twoPi * phase) * std::exp(-t / 0.55) * 1.6) * 0.7;
    });
}

} // namespace

// Names must match exactly, including capitals. An unknown name gives a null Drum, which the
// caller has to check before calling it.
Drum FindDrum(std::string_view name)
{
    static const std::map<std::string_view, Drum> table = {
        {"kick", Kick<0>},        {"kickTight", Kick<1>}, {"kickDeep", Kick<2>}, {"snare", Snare<0>},
        {"snareTight", Snare<1>}, {"snareBig", Snare<2>}, {"clap", Clap},        {"snap", Snap},
        {"hat", Cymbal<0>},       {"openHat", Cymbal<1>}, {"ride", Cymbal<2>},   {"crash", Cymbal<3>},
        {"shaker", Shaker},       {"rim", Rim},           {"cowbell", Cowbell},  {"tomLow", Tom<95>},
        {"tomMid", Tom<140>},     {"tomHigh", Tom<200>},  {"conga", Tom<260>},   {"rise", Rise},
        {"fall", Fall},           {"boom", Boom},
    };
    auto found = table.find(name);
    return found == table.end() ? nullptr : found->second;
}

} // namespace rvx::songs
