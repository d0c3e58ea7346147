/*
 * Renders notes of a fixed table of instruments sample by sample and adds them to a stereo buffer.
 * FindPatch picks the settings, and PlayNote makes a new Tone for each note, so no phase or volume
 * carries over; a glide knows only the earlier pitch it is given. Within a note, Steer must run
 * before the first Next and then once every controlStep samples. Next sends the summed oscillators
 * through the filter, then the distortion, then the envelope.
 */
#include "tools/songs/Synth.h"

#include "tools/songs/Effects.h"

#include <algorithm>

namespace rvx::songs {

namespace {

// Initializers must keep the order of the fields in Patch, and a field left out takes its default.
// So "bell" and "tine", which set no cutoff, bypass the filter.
const Patch patches[] = {
    {.name = "bass",
     .wave = Patch::Saw,
     .unison = 2,
     .detune = 0.08,
     .sub = 0.9,
     .attack = 0.003,
     .decay = 0.35,
     .sustain = 0.55,
     .release = 0.05,
     .cutoff = 420,
     .sweep = 2.2,
     .sweepDecay = 0.12,
     .resonance = 0.25,
     .drive = 1.8,
     .gain = 0.5},
    {.name = "growl",
     .wave = Patch::Saw,
     .unison = 3,
     .detune = 0.25,
     .sub = 0.8,
     .attack = 0.004,
     .decay = 0.5,
     .sustain = 0.8,
     .release = 0.05,
     .cutoff = 500,
     .sweep = 2.6,
     .sweepDecay = 0.3,
     .resonance = 0.45,
     .glide = 0.05,
     .drive = 2.5,
     .gain = 0.42},
    {.name = "round",
     .wave = Patch::Triangle,
     .sub = 0.5,
     .attack = 0.004,
     .decay = 0.5,
     .sustain = 0.6,
     .release = 0.07,
     .cutoff = 1500,
     .sweep = 1.4,
     .sweepDecay = 0.08,
     .drive = 3,
     .gain = 0.7},
    {.name = "pluck",
     .wave = Patch::Saw,
     .unison = 3,
     .detune = 0.14,
     .width = 0.7,
     .attack = 0.001,
     .decay = 0.28,
     .sustain = 0.0,
     .release = 0.16,
     .cutoff = 700,
     .sweep = 3.4,
     .sweepDecay = 0.11,
     .resonance = 0.2,
     .gain = 0.34},
    {.name = "wide",
     .wave = Patch::Saw,
     .unison = 7,
     .detune = 0.32,
     .width = 0.65,
     .attack = 0.008,
     .decay = 0.4,
     .sustain = 0.8,
     .release = 0.18,
     .cutoff = 5200,
     .sweep = 0.8,
     .sweepDecay = 0.3,
     .gain = 0.17},
    {.name = "pad",
     .wave = Patch::Saw,
     .unison = 5,
     .detune = 0.22,
     .width = 0.7,
     .attack = 0.35,
     .decay = 1,
     .sustain = 0.85,
     .release = 0.7,
     .cutoff = 1300,
     .sweep = 0.7,
     .sweepDecay = 1.2,
     .gain = 0.2},
    {.name = "glass",
     .wave = Patch::Pulse,
     .unison = 3,
     .detune = 0.16,
     .width = 0.7,
     .pulse = 0.3,
     .attack = 0.2,
     .decay = 1.2,
     .sustain = 0.6,
     .release = 0.9,
     .cutoff = 2200,
     .sweep = 0.6,
     .sweepDecay = 0.9,
     .gain = 0.18},
    {.name = "lead",
     .wave = Patch::Saw,
     .unison = 2,
     .detune = 0.1,
     .width = 0.4,
     .attack = 0.004,
     .decay = 0.3,
     .sustain = 0.75,
     .release = 0.12,
     .cutoff = 3200,
     .sweep = 1,
     .sweepDecay = 0.2,
     .resonance = 0.15,
     .vibrato = 0.22,
     .glide = 0.035,
     .drive = 1.4,
     .gain = 0.3},
    {.name = "flute",
     .wave = Patch::Triangle,
     .unison = 2,
     .detune = 0.06,
     .width = 0.3,
     .attack = 0.015,
     .decay = 0.3,
     .sustain = 0.8,
     .release = 0.12,
     .cutoff = 3500,
     .vibrato = 0.2,
     .glide = 0.03,
     .gain = 0.5},
    {.name = "chip",
     .wave = Patch::Pulse,
     .pulse = 0.25,
     .attack = 0.001,
     .decay = 0.12,
     .sustain = 0.45,
     .release = 0.03,
     .cutoff = 9000,
     .vibrato = 0.1,
     .gain = 0.22},
    {.name = "bell",
     .wave = Patch::Bell,
     .attack = 0.001,
     .decay = 1.1,
     .sustain = 0,
     .release = 0.6,
     .bellRatio = 3.5,
     .bellIndex = 2.2,
     .bellDecay = 0.35,
     .gain = 0.4},
    {.name = "tine",
     .wave = Patch::Bell,
     .unison = 2,
     .detune = 0.05,
     .width = 0.6,
     .attack = 0.001,
     .decay = 1.6,
     .sustain = 0.1,
     .release = 0.2,
     .bellRatio = 1,
     .bellIndex = 1.5,
     .bellDecay = 0.5,
     .gain = 0.42},
};

constexpr int controlStep = 16; // samples between two calls of Steer

/// Rounds the jump of a saw or pulse wave, which would otherwise cause false tones (aliasing).
double Smooth(double phase, double step)
{
    // Just after the jump, the result rises from -1 to 0; just before it, from 0 to 1. Subtracted
    // from a saw, both lead to 0, the middle of the jump: at phase 0 the saw gives -1 + 1 = 0.
    if (phase < step) {
        double t = phase / step;
        return t + t - t * t - 1;
    }
    if (phase > 1 - step) {
        double t = (phase - 1) / step;
        return t * t + t + t + 1;
    }
    return 0;
}

double Fraction(double x) { return x - std::floor(x); }

double Oscillate(const Patch& patch, double phase, double step, double bellIndex)
{
    switch (patch.wave) {
    case Patch::Saw:
        return 2 * phase - 1 - Smooth(phase, step);
    case Patch::Pulse:
        // The wave jumps up at phase 0 and down at patch.pulse, so it needs two corrections of
        // opposite sign. The second phase is shifted to be 0 at the downward jump: with a pulse of
        // 0.25, phase 0.25 gives Fraction(1) = 0.
        return (phase < patch.pulse ? 1 : -1) + Smooth(phase, step) - Smooth(Fraction(phase + 1 - patch.pulse), step);
    case Patch::Triangle:
        return 1 - 4 * std::abs(phase - 0.5);
    case Patch::Sine:
        return std::sin(twoPi * phase);
    case Patch::Bell:
        return std::sin(twoPi * phase + bellIndex * std::sin(twoPi * phase * patch.bellRatio));
    }
    return 0;
}

/// Returns the volume at this time: it rises during the attack, falls to the sustained level, and fades after the
/// note's length.
double Envelope(const Patch& patch, double time, double length)
{
    auto held = [&](double t) {
        if (t < patch.attack)
            return t / patch.attack;
        // Once the decay time has passed, exp(-3) leaves about 5% of the way down to the sustained
        // level.
        return patch.sustain + (1 - patch.sustain) * std::exp(-3 * (t - patch.attack) / patch.decay);
    };
    // The fade starts from the level reached at the note's end, so a note shorter than the attack
    // doesn't jump to full volume first.
    return time < length ? held(time) : held(length) * std::exp(-5 * (time - length) / patch.release);
}

/// A note while it is played.
class Tone {
public:
    struct Sample {
        double left = 0, right = 0;
    };

    Tone(const Patch& patch, const TimedNote& note, int previousPitch)
        : patch(patch), note(note), previousPitch(previousPitch), base(Frequency(note.pitch)), phases(patch.unison)
    {
        if (patch.wave != Patch::Bell && patch.unison > 1)
            for (int i = 0; i < patch.unison; i++)
                phases[i] = Fraction(i * 0.377 + note.pitch * 0.11); // if all began at zero, they would sound like one
    }

    /// Sets the volume, the pitch and the filter. These change slowly, so this is only called every few samples.
    void Steer(double time)
    {
        // Aims at the volume due at the next call, so that controlStep equal steps in Next arrive
        // there without a jump.
        double target = Envelope(patch, time + static_cast<double>(controlStep) / sampleRate, note.length);
        amplitudeStep = (target - amplitude) / controlStep;
        // From pitch 64 to 60 with a glide of 0.035, the bend is 4 semitones at first and about
        // 1.5 after 0.035 seconds.
        double bend = patch.glide > 0 ? (previousPitch - note.pitch) * std::exp(-time / patch.glide) : 0;
        double sway = std::clamp((time - 0.25) * 4, 0.0, 1.0) * patch.vibrato * std::sin(twoPi * 5.6 * time);
        frequency = base * std::exp2((bend + sway) / 12);
        if (!IsFiltered())
            return;
        // Louder notes open the filter further. A "bass" note of pitch 36 and velocity 0.8 starts
        // 2.2 * 0.8 = 1.76 octaves up, less 1 for its pitch: at about 711 Hz instead of 420.
        double open = patch.sweep * note.velocity * std::exp(-time / patch.sweepDecay);
        double cutoff = patch.cutoff * std::exp2(open + (note.pitch - 60) / 24.0);
        filterLeft.Set(cutoff, patch.resonance);
        filterRight.Set(cutoff, patch.resonance);
    }

    Sample Next(double time)
    {
        Sample sample = Oscillate(time);
        if (IsFiltered())
            sample = {filterLeft.LowPass(sample.left), filterRight.LowPass(sample.right)};
        // This comes before the envelope, so the distortion doesn't weaken as the note fades. A
        // drive of 1 skips it, because tanh would bend the wave even then.
        if (patch.drive > 1)
            for (double* side : {&sample.left, &sample.right})
                *side = std::tanh(*side * patch.drive) / std::sqrt(patch.drive);
        amplitude += amplitudeStep;
        return {sample.left * amplitude, sample.right * amplitude};
    }

private:
    bool IsFiltered() const { return patch.cutoff < 20000; }

    /// Returns the sum of the patch's oscillators, which are spread from left to right.
    Sample Oscillate(double time)
    {
        Sample sum;
        double index = patch.bellIndex * note.velocity * std::exp(-time / patch.bellDecay);
        for (int i = 0; i < patch.unison; i++) {
            double place = patch.unison > 1 ? 2.0 * i / (patch.unison - 1) - 1 : 0;
            // Half of the detuning goes to each side: 0.0289 is ln(2) / 24, the relative change in
            // frequency for half a semitone.
            double step = frequency * (1 + place * patch.detune * 0.0289) / sampleRate;
            double x = songs::Oscillate(patch, phases[i], step, index);
            // The bell's ratio may not be a whole number, so its phase continues beyond 1 instead of starting again at
            // 0.
            phases[i] += step;
            if (patch.wave != Patch::Bell && phases[i] >= 1)
                phases[i] -= 1;
            // With a width of 0.7, the first of several oscillators gets a factor of 1.7 on the
            // left and 0.3 on the right.
            sum.left += x * (1 - place * patch.width);
            sum.right += x * (1 + place * patch.width);
        }
        if (patch.sub > 0) {
            double low = patch.sub * std::sin(twoPi * subPhase);
            subPhase += frequency / sampleRate;
            sum.left += low;
            sum.right += low;
        }
        return sum;
    }

    // Both are held by reference, so the patch and the note must outlive the Tone.
    const Patch& patch;
    const TimedNote& note;
    int previousPitch;
    double base, frequency = 0; ///< Hz: of the written note, and with glide and vibrato
    double amplitude = 0, amplitudeStep = 0;
    std::vector<double> phases;
    double subPhase = 0;
    SweepFilter filterLeft, filterRight;
};

} // namespace

const Patch* FindPatch(std::string_view name)
{
    auto found = std::ranges::find(patches, name, [](const Patch& patch) { return std::string_view(patch.name); });
    // The result points into the static table, so it stays valid and must not be freed.
    return found == std::end(patches) ? nullptr : found;
}

void PlayNote(const Patch& patch, const TimedNote& note, int previousPitch, Stereo& out)
{
    size_t first = static_cast<size_t>(note.start * sampleRate + 0.5);
    // The tail lasts 1.6 times the release. By then the fade has reached exp(-8), about 0.03%, so
    // the end makes no audible click.
    size_t frames = static_cast<size_t>((note.length + patch.release * 1.6) * sampleRate);
    // Cuts the note off at the end of the buffer. Without the check, the unsigned subtraction
    // would wrap around for a note that starts beyond it.
    frames = first < out.Frames() ? std::min(frames, out.Frames() - first) : 0;
    // Detuned oscillators add up in power rather than in amplitude, hence the square root. For
    // "lead" at velocity 0.8 this gives 0.3 * 0.64 / 1.41, about 0.136.
    double gain = patch.gain * note.velocity * note.velocity / std::sqrt(patch.unison);
    Tone tone(patch, note, previousPitch);
    for (size_t n = 0; n < frames; n++) {
        double time = static_cast<double>(n) / sampleRate;
        if (n % controlStep == 0)
            tone.Steer(time);
        auto [left, right] = tone.Next(time);
        out.left[first + n] += static_cast<float>(left * gain);
        out.right[first + n] += static_cast<float>(right * gain);
    }
}

} // namespace rvx::songs
