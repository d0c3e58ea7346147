/*
 * Turns a line of notes with syllables into a synthetic singing voice in stereo. Sing first fills
 * in missing syllables and trims note ends, then groups each note with those that slide on from it
 * and renders every group as one Utterance. An Utterance sums short ringing pulses shaped by the
 * vowel with a steady tone, evens out the loudness and then adds the noise of the consonants. Each
 * group is rendered in three slightly different takes: one for both channels, and one more for
 * each side. Breathe is a separate step that edits a line in place, and Sing doesn't call it.
 * Times are in seconds and pitches in semitones until they are converted for the samples.
 */
#include "tools/songs/Singer.h"

#include <algorithm>
#include <span>
#include <sstream>

namespace rvx::songs {

namespace {

using VowelTable = std::array<Vowel, 5>; // a e i o u

// The rows must stay in the order a e i o u, because VowelIndex returns the row number. AddPulses
// scales the frequencies by the size of the voice, so several singers can share a throat.
constexpr VowelTable lowThroat = {{
    {{630, 1060, 2400, 2700, 3050}, {0, -6, -10, -12, -22}, {65, 80, 115, 125, 135}},
    {{410, 1640, 2480, 2950, 3300}, {0, -12, -10, -13, -20}, {55, 80, 100, 120, 120}},
    {{270, 1800, 2680, 3120, 3420}, {0, -18, -16, -19, -26}, {50, 90, 100, 120, 120}},
    {{410, 780, 2480, 2680, 2950}, {0, -9, -16, -17, -30}, {45, 80, 100, 120, 120}},
    {{340, 620, 2500, 2750, 3100}, {0, -15, -22, -22, -30}, {45, 70, 100, 120, 120}},
}};

constexpr VowelTable highThroat = {{
    {{800, 1180, 2800, 3500, 4950}, {0, -4, -17, -22, -34}, {80, 90, 120, 130, 140}},
    {{430, 1750, 2700, 3300, 4950}, {0, -8, -13, -19, -32}, {65, 85, 120, 150, 200}},
    {{340, 2050, 2800, 3700, 4950}, {0, -7, -12, -18, -31}, {60, 95, 120, 150, 200}},
    {{470, 860, 2830, 3500, 4950}, {0, -4, -18, -22, -34}, {70, 80, 100, 130, 135}},
    {{350, 740, 2600, 3600, 4950}, {0, -6, -22, -27, -38}, {55, 70, 150, 170, 200}},
}};

constexpr VowelTable brightThroat = {{
    {{860, 1300, 2950, 3900, 4950}, {0, -4, -19, -24, -32}, {80, 90, 120, 130, 140}},
    {{450, 2050, 2900, 3700, 4950}, {0, -7, -12, -19, -29}, {65, 95, 120, 150, 200}},
    {{340, 2350, 3050, 3900, 4950}, {0, -7, -12, -17, -28}, {60, 95, 110, 120, 150}},
    {{500, 930, 2850, 3800, 4950}, {0, -4, -17, -21, -31}, {70, 80, 100, 130, 135}},
    {{370, 850, 2750, 3800, 4950}, {0, -6, -21, -25, -35}, {55, 70, 150, 170, 200}},
}};

// The last text of a row is split at spaces by Prepare and needs at least one word, because the
// words are picked with a remainder by their count.
const Voice voices[] = {
    {"pip", Voice::Bright, 1.05, 0.5, 0.08, 0.9, 0.018, 0.28, 6.0, 0.16, 0.20, 0.35, 0.30, "ba da ba dee"},
    {"bram", Voice::Low, 0.96, 1.5, 0.10, 0.7, 0.035, 0.34, 4.9, 0.22, 0.30, 0.55, 0.25, "doh bah dum boh"},
    {"odette", Voice::High, 1.04, 2.5, 0.03, 0.2, 0.012, 0.30, 6.6, 0.28, 0.16, 0.15, 0.30, "tee kah tay lee"},
    {"tamsin", Voice::High, 0.91, 2.0, 0.06, 0.7, 0.03, 0.42, 5.7, 0.20, 0.34, 0.40, 0.28, "lay dah loh dee"},
    {"juno", Voice::High, 0.97, 1.5, 0.25, 0.5, 0.03, 0.25, 5.4, 0.25, 0.14, 0.3, 0.45, "mm nah ooh wah"},
};

const VowelTable& Vowels(const Voice& voice)
{
    switch (voice.throat) {
    case Voice::Low:
        return lowThroat;
    case Voice::High:
        return highThroat;
    case Voice::Bright:
        break;
    }
    return brightThroat;
}

/// The parts of a syllable: how it begins, how its vowel changes and whether it ends closed.
struct Spoken {
    // 0 if the syllable begins with its vowel. No opening has that letter, so FindOpening then
    // returns null.
    char consonant = 0;
    // Rows of a VowelTable. They differ only if the vowel glides: "tay" goes from 0 (a) to 2 (i).
    int vowel = 0, lastVowel = 0;
    bool closes = false; // on m or n
};

// Expects at least one letter, and looks at a second only for the two long vowels. "ee" sounds
// like i and "oo" like u; in "oh" the first letter decides, which gives 3.
int VowelIndex(std::string_view letters)
{
    if (letters == "ee")
        return 2;
    if (letters == "oo")
        return 4;
    size_t index = std::string_view("aeiou").find(letters.front());
    return index == std::string_view::npos ? 0 : static_cast<int>(index);
}

// Only the first letter counts as the consonant, even if several stand before the vowel. "dum"
// becomes consonant d, vowel 4 and a closed end.
Spoken Read(std::string_view text)
{
    Spoken spoken;
    size_t vowel = text.find_first_of("aeiou");
    // "mm" and an empty text both end here: an m that opens into a dark u and closes again.
    if (vowel == std::string_view::npos)
        return {'m', 4, 4, true}; // hummed
    if (vowel > 0)
        spoken.consonant = text.front();
    std::string_view rest = text.substr(vowel);
    // Two letters are enough to tell "ee" and "oo" from single vowels, and substr copes with a
    // rest of one letter.
    spoken.vowel = spoken.lastVowel = VowelIndex(rest.substr(0, 2));
    if (rest.starts_with("ay") || rest.starts_with("ai") || rest.starts_with("oi"))
        spoken.lastVowel = 2;
    else if (rest.starts_with("ow"))
        spoken.lastVowel = 4;
    spoken.closes = rest.ends_with('n') || rest.ends_with('m');
    return spoken;
}

/// How a consonant opens into a vowel: where the resonances begin, how long the mouth takes to open, and the noise of
/// the lips or tongue.
struct Opening {
    char letter;
    // 0 leaves the second resonance where the vowel has it, as for h and s.
    double second; ///< Hz of the second resonance at the start
    double seconds;
    // This is a factor, not decibels: 0.8 means that the voice begins at 80% of its loudness.
    double level; ///< level of the voice before the mouth is open
    double burst, burstHertz, burstSeconds;
};

constexpr Opening openings[] = {
    {'b', 800, 0.022, 0.8, 0.35, 700, 0.006},
    {'p', 800, 0.022, 0.7, 0.7, 900, 0.014},
    {'d', 1750, 0.022, 0.85, 0.4, 3300, 0.006},
    {'t', 1800, 0.022, 0.7, 0.8, 4200, 0.014},
    {'g', 2200, 0.024, 0.85, 0.4, 1900, 0.008},
    {'k', 2200, 0.024, 0.7, 0.8, 2100, 0.016},
    {'m', 950, 0.050, 0.5, 0, 0, 0},
    {'n', 1500, 0.050, 0.5, 0, 0, 0},
    {'l', 1200, 0.050, 0.75, 0, 0, 0},
    {'w', 620, 0.065, 0.6, 0, 0, 0},
    {'y', 2300, 0.065, 0.6, 0, 0, 0},
    {'h', 0, 0.030, 0.5, 0.5, 1800, 0.035},
    {'r', 1250, 0.055, 0.6, 0, 0, 0},
    {'s', 0, 0.030, 0.4, 0.6, 6500, 0.07},
};

// Null means that there is no opening movement, either because the syllable has no consonant or
// because its letter isn't in the table.
const Opening* FindOpening(char letter)
{
    auto found = std::ranges::find(openings, letter, &Opening::letter);
    return found == std::end(openings) ? nullptr : found;
}

// Goes from 0 to 1 with a flat start and end; 0.25 gives about 0.16. Because of the clamp, callers
// can pass times before or after a movement and get its first or last state.
double Smoothstep(double x)
{
    x = std::clamp(x, 0.0, 1.0);
    return x * x * (3 - 2 * x);
}

/// Notes that are sung without a new consonant: a syllable and those that slide on from it.
class Utterance {
public:
    /// `arrival` is how many semitones above the first note the voice begins; below 0, it begins lower.
    Utterance(const Voice& singer, std::span<const Syllable> notes, double arrival, uint32_t take)
        : voice(singer), syllables(notes), noise(static_cast<uint32_t>(notes.front().start * 1000) * 31 + take),
          approach(arrival), drift(take == 0 ? 0 : (take == 1 ? 0.07 : -0.07))
    {
        // Keeps `spoken` parallel to `syllables`, so that one index from At serves both.
        for (const Syllable& syllable : syllables)
            spoken.push_back(Read(syllable.text));
        length = syllables.back().start + syllables.back().length - syllables.front().start;
    }

    // The order matters. Level scales everything in the buffer, so the bursts come after it to
    // keep their own strength and not to count as loudness of the vowel. The additional 0.12 s
    // hold the release: pulses begin until 0.04 s after the end, and each rings for at most 0.035
    // s.
    std::vector<float> Render()
    {
        std::vector<float> out(static_cast<size_t>((length + 0.12) * sampleRate));
        AddPulses(out);
        AddWave(out);
        Level(out);
        AddBursts(out);
        return out;
    }

private:
    // Finds the last syllable that has begun at `time`, which counts from the start of the
    // utterance. The syllables must be sorted by start. After the end, the last one remains
    // current.
    size_t At(double time) const
    {
        size_t index = 0;
        while (index + 1 < syllables.size() && syllables[index + 1].start - syllables[0].start <= time)
            index++;
        return index;
    }

    double Since(size_t index, double time) const { return time - (syllables[index].start - syllables[0].start); }

    double Pitch(double time) const
    {
        size_t index = At(time);
        const Syllable& syllable = syllables[index];
        double since = Since(index, time);
        // The distance to the pitch from which the voice comes. From 60 to 64 it is -4, so the
        // note begins at 60, and after one glide time it has reached about 62.5.
        double from = index > 0 ? syllables[index - 1].pitch - syllable.pitch : approach;
        // Short notes reach their pitch sooner, because they would never be in tune otherwise.
        double glide = std::min(voice.glide, syllable.length * 0.12);
        double pitch = syllable.pitch + from * std::exp(-since / glide) + drift;
        // Vibrato waits for the delay and then grows over a quarter of a second. Both count from
        // the current note, so a note that slides on starts straight again.
        double grown = Smoothstep((since - voice.vibratoDelay) / 0.25);
        return pitch + grown * voice.vibrato * std::sin(twoPi * voice.vibratoRate * since);
    }

    // Multiplies independent factors for the consonant, the attack, the accent, the swell and the
    // release. Both the pulses and the steady tone use it, which keeps them together.
    double Loudness(double time) const
    {
        size_t index = At(time);
        double since = Since(index, time);
        const Opening* opening = FindOpening(spoken[index].consonant);
        double level = 1;
        // With b, the level goes from 0.8 to 1 in 22 ms. A slide without a consonant dips to 0.75
        // instead, so that a repeated pitch is still heard as a new note.
        if (opening)
            level = opening->level + (1 - opening->level) * Smoothstep(since / opening->seconds);
        else if (index > 0)
            level = 0.75 + 0.25 * Smoothstep(since / 0.04);
        // The start of the utterance rises from 0.3 to full level in 2.8 ms, which softens the
        // click of a sudden beginning.
        if (index == 0)
            level *= std::min(1.0, 0.3 + since / 0.004);
        if (syllables[index].accent)
            level *= 1 + 0.25 * std::exp(-since / 0.08);
        // A held note gets a little louder, and its end is soft.
        level *= 0.92 + 0.08 * Smoothstep(since / 0.5);
        // The fade starts 0.035 s before the end and reaches silence 0.04 s after it, exactly
        // where AddPulses stops.
        return level * (1 - Smoothstep((time - length + 0.035) / 0.075));
    }

    // Starts from the vowel in the table and bends it for each movement of the mouth. The order
    // matters: the consonant and the closing lips act on the vowel that the mixing has already
    // produced.
    Vowel Mouth(double time) const
    {
        size_t index = At(time);
        double since = Since(index, time);
        const VowelTable& table = Vowels(voice);
        const Spoken& now = spoken[index];
        Vowel mouth = table[now.vowel];
        if (now.lastVowel != now.vowel) {
            // The first vowel holds for 45% of the note, and the second is reached at 90%. In a
            // note of 0.4 s, the change lasts from 0.18 to 0.36 s.
            double moved = Smoothstep((since / syllables[index].length - 0.45) / 0.45);
            Mix(mouth, table[now.lastVowel], moved);
        }
        // A slide takes over the mouth from the end of the note before, so the vowel doesn't jump
        // at the border.
        if (index > 0 && now.consonant == 0)
            Mix(mouth, table[spoken[index - 1].lastVowel], 1 - Smoothstep(since / 0.06));
        if (const Opening* opening = FindOpening(now.consonant)) {
            double closed = 1 - Smoothstep(since / opening->seconds);
            // A first resonance of 630 Hz begins at 371 Hz, since it is pulled only 70% of the way
            // to 260. The second one begins fully at the place of the consonant.
            mouth.hertz[0] += (260 - mouth.hertz[0]) * closed * 0.7;
            if (opening->second > 0)
                mouth.hertz[1] += (opening->second - mouth.hertz[1]) * closed;
        }
        // Falls below 0 after the end of the note; Smoothstep then keeps the mouth closed during
        // the release.
        double left = syllables[index].length - since;
        if (now.closes && left < 0.09) {
            double closed = 1 - Smoothstep(left / 0.09);
            mouth.hertz[0] += (280 - mouth.hertz[0]) * closed;
            // Starts at 1 because the lowest resonance carries the hum and must stay.
            for (int i = 1; i < 5; i++)
                mouth.level[i] -= 14 * closed;
        }
        return mouth;
    }

    // A share of 0 changes nothing, and 1 replaces the mouth with `other`.
    static void Mix(Vowel& mouth, const Vowel& other, double share)
    {
        for (int i = 0; i < 5; i++) {
            mouth.hertz[i] += (other.hertz[i] - mouth.hertz[i]) * share;
            mouth.level[i] += (other.level[i] - mouth.level[i]) * share;
            mouth.width[i] += (other.width[i] - mouth.width[i]) * share;
        }
    }

    // Each turn of the loop is one pulse of the vocal cords, which makes five resonances ring. The
    // distance between pulses gives the pitch, and the frequencies of the rings give the vowel.
    void AddPulses(std::vector<float>& out)
    {
        double time = 0;
        while (time < length + 0.04) {
            double hertz = Frequency(Pitch(time));
            Vowel mouth = Mouth(time);
            // Higher notes have more pulses per second, and the root makes up for that: at 880 Hz
            // there are four times as many as at 220 Hz, each half as strong.
            double loudness = Loudness(time) * (1 + 0.03 * noise.Next()) * std::sqrt(220 / hertz);
            for (int i = 0; i < 5; i++) {
                double centre = mouth.hertz[i] * voice.size;
                if (i == 0)
                    centre = std::max(centre, hertz * 1.02); // singers open the mouth for high notes
                double level = Gain(mouth.level[i] + voice.shine * i) * loudness;
                // High notes would whistle if the first resonance were as narrow as in speech.
                double width = std::max(mouth.width[i] * (1 + voice.breath), 0.24 * hertz);
                // A random phase makes a resonance rough. The lower two get little of it and stay
                // tonal, while the upper ones turn into breath.
                double blur = voice.breath * noise.Next() * (i < 2 ? 0.15 : 2.0);
                Ring(out, time, centre, width, level, blur, i == 0 ? 0.0022 : 0.0009);
            }
            // Air: above the frequencies of the vowel, there is only breath.
            double air = Gain(-19) * (0.6 + 2 * voice.breath) * loudness;
            Ring(out, time, 7800 * voice.size, 1400, air, noise.Next() * std::numbers::pi, 0.0004);
            // The tiny random change of the period keeps the tone from sounding like a machine.
            time += 1 / hertz * (1 + 0.002 * noise.Next());
        }
    }

    /// Adds the sound of one resonance after one pulse: a sine wave that rises quickly and fades.
    static void Ring(std::vector<float>& out, double start, double hertz, double width, double level, double phase,
                     double swell)
    {
        // Pulses fall between samples. One at sample 100.25 starts at sample 101 with `late` as
        // 0.75 of a sample, and the phase and size below are advanced by that time. Rounding to
        // whole samples instead would make high notes rough and out of tune.
        double first = start * sampleRate;
        size_t n = static_cast<size_t>(std::ceil(first));
        double late = (n - first) / sampleRate;
        // After 2.2 / width seconds, the ring has shrunk to about a thousandth. Widths below about
        // 63 Hz would take longer and are cut at 35 ms, where the fade over the last quarter hides
        // the cut.
        size_t frames = static_cast<size_t>(std::min(0.035, 2.2 / width) * sampleRate);
        size_t end = std::min(out.size(), n + frames);

        // Rotates and shrinks a complex number in each step. This is faster than a sine and an exponential function for
        // each sample.
        double shrink = std::exp(-std::numbers::pi * width / sampleRate);
        double turn = twoPi * hertz / sampleRate;
        double turnReal = std::cos(turn) * shrink, turnImaginary = std::sin(turn) * shrink;
        double angle = twoPi * hertz * late + phase;
        double size = level * std::exp(-std::numbers::pi * width * late);
        double real = size * std::cos(angle), imaginary = size * std::sin(angle);
        size_t swellFrames = static_cast<size_t>(swell * sampleRate), fadeFrames = frames / 4;
        for (size_t i = n; i < end; i++) {
            size_t place = i - n;
            double shape = 1;
            if (place < swellFrames)
                shape = 0.5 - 0.5 * std::cos(std::numbers::pi * (place + late * sampleRate) / swellFrames);
            else if (frames - place < fadeFrames)
                shape = static_cast<double>(frames - place) / fadeFrames;
            out[i] += static_cast<float>(imaginary * shape);
            // Kept aside because the next line still needs the old real part.
            double next = real * turnReal - imaginary * turnImaginary;
            imaginary = real * turnImaginary + imaginary * turnReal;
            real = next;
        }
    }

    // Adds a continuous tone with weaker overtones below the pulses, which gives the voice body.
    void AddWave(std::vector<float>& out)
    {
        double phase = 0, hertz = 0, loudness = 0;
        for (size_t n = 0; n < out.size(); n++) {
            // Pitch and loudness change slowly, so they are computed only every 32 samples. The
            // phase runs on through these steps, so a new frequency causes no jump.
            if (n % 32 == 0) {
                double time = static_cast<double>(n) / sampleRate;
                hertz = Frequency(Pitch(time));
                loudness = Loudness(time) * voice.thickness;
            }
            phase += hertz / sampleRate;
            // Whole periods can be dropped without a click, because every overtone is a whole
            // multiple.
            phase -= std::floor(phase);
            double wave = std::sin(twoPi * phase);
            for (int overtone = 2; overtone <= 6; overtone++)
                wave += voice.edge * std::sin(twoPi * phase * overtone) / overtone;
            out[n] += static_cast<float>(wave * loudness);
        }
    }

    /// Makes all syllables about equally loud, because vowels and pitches differ in strength by nature.
    void Level(std::vector<float>& out)
    {
        // Measures only the first 0.3 s, but the gain applies to the whole utterance, so slides
        // keep their loudness relative to the first note.
        size_t frames = std::min(out.size(), static_cast<size_t>(std::min(length, 0.3) * sampleRate));
        // Keeps the division below from failing if the sound is silent.
        double sum = 1e-9;
        for (size_t n = 0; n < frames; n++)
            sum += out[n] * out[n];
        // Levelling would take back much of an accent, so it is restored here. An accent takes
        // precedence over the reduction for short utterances.
        double strength = syllables[0].accent ? 1.15 : length < 0.16 ? 0.85 : 1;
        // Brings the effective level to 0.16 times the strength: a measured level of 0.32 gives a
        // gain of 0.5.
        float gain = static_cast<float>(0.16 * strength / std::sqrt(sum / frames));
        for (float& x : out)
            x *= gain;
    }

    void AddBursts(std::vector<float>& out)
    {
        for (size_t i = 0; i < syllables.size(); i++) {
            const Opening* opening = FindOpening(spoken[i].consonant);
            if (!opening || opening->burst == 0)
                continue;
            size_t first = static_cast<size_t>((syllables[i].start - syllables[0].start) * sampleRate);
            // After four time constants, the noise has faded to about 2%. For t, that is 56 ms.
            size_t last = first + static_cast<size_t>(4 * opening->burstSeconds * sampleRate);
            // The resonance starts from rest for each syllable. The factor 0.86 below makes it
            // wide, and it must stay under 1, or the noise would grow without end.
            double real = 0, imaginary = 0, turn = twoPi * opening->burstHertz * voice.size / sampleRate;
            for (size_t n = first; n < out.size() && n < last; n++) {
                // White noise through one wide resonance.
                double next = (real * std::cos(turn) - imaginary * std::sin(turn)) * 0.86 + noise.Next();
                imaginary = (real * std::sin(turn) + imaginary * std::cos(turn)) * 0.86;
                real = next;
                double time = static_cast<double>(n - first) / sampleRate;
                out[n] +=
                    static_cast<float>(imaginary * 0.22 * opening->burst * std::exp(-time / opening->burstSeconds));
            }
        }
    }

    // The voice and the syllables are borrowed, so both must outlive the utterance.
    const Voice& voice;
    std::span<const Syllable> syllables;
    std::vector<Spoken> spoken;
    Noise noise;
    double approach;
    // Semitones. The two side takes lie 0.07 above and below the middle one, which makes them
    // sound like further singers.
    double drift;
    double length = 0;
};

// Adds to what is there, so takes can overlap. Whatever goes past the end of `out` is dropped.
void Place(const std::vector<float>& take, double start, std::vector<float>& out, double gain)
{
    size_t first = static_cast<size_t>(std::max(0.0, start) * sampleRate + 0.5);
    for (size_t n = 0; n < take.size() && first + n < out.size(); n++)
        out[first + n] += static_cast<float>(take[n] * gain);
}

/// Adds missing syllables, and shortens notes for the short silences in which the mouth closes.
void Prepare(const Voice& voice, std::vector<Syllable>& line)
{
    std::vector<std::string> babble;
    std::istringstream words(voice.babble);
    for (std::string word; words >> word;)
        babble.push_back(word);
    // Counts only the syllables that are filled in, so written ones don't use up a word of the
    // babble.
    size_t said = 0;
    for (size_t i = 0; i < line.size(); i++) {
        if (line[i].text.empty() && !line[i].slide)
            line[i].text = babble[said++ % babble.size()];
        // After "bah" the slide sings "ah". The note before has its text already, because the loop
        // runs forwards. If that text has no vowel, as in "mm", the result is empty, and Read hums
        // it.
        if (line[i].slide && line[i].text.empty() && i > 0) // the vowel before continues
            line[i].text =
                line[i - 1].text.substr(std::min(line[i - 1].text.find_first_of("aeiou"), line[i - 1].text.size()));
        // A note before a slide keeps its full length, since the mouth doesn't close. Others lose
        // a quarter, but at most 45 ms: 0.1 s becomes 0.075 s.
        bool slidesOn = i + 1 < line.size() && line[i + 1].slide;
        if (!slidesOn)
            line[i].length -= std::min(0.045, line[i].length * 0.25);
    }
}

/// Returns the last of the longest notes after which a breath is possible, or `first` if there is none.
size_t FindPhraseEnd(const std::vector<Syllable>& line, size_t first, size_t last)
{
    // Keeps breaths from coming too soon after each other. Lengths within 10 ms count as equal,
    // and the later note wins. The caller must make sure that a note follows `last`, because the
    // loop looks at it.
    constexpr double shortestPhrase = 2; // seconds
    size_t found = first;
    for (size_t i = first + 1; i <= last; i++)
        if (line[i].start - line[first].start > shortestPhrase && !line[i + 1].slide &&
            (found == first || line[i].length > line[found].length - 0.01))
            found = i;
    return found;
}

} // namespace

// The pointer refers to the static table and stays valid. It is null for an unknown name, and
// upper and lower case must match.
const Voice* FindVoice(std::string_view name)
{
    auto found = std::ranges::find(voices, name, [](const Voice& voice) { return std::string_view(voice.name); });
    return found == std::end(voices) ? nullptr : found;
}

// With notes of one second without gaps, the sixth makes the phrase 6 s long. The search then
// picks the fifth, shortens it to 0.8 s and begins the next phrase at the sixth.
void Breathe(std::vector<Syllable>& line)
{
    constexpr double longest = 6, breath = 0.2; // seconds
    size_t first = 0;                           // the first note after the last breath
    for (size_t i = 0; i + 1 < line.size(); i++) {
        const Syllable& next = line[i + 1];
        // A gap of more than 0.1 s is already long enough to breathe in, so the phrase starts anew
        // after it.
        if (next.start - line[i].start - line[i].length > breath / 2)
            first = i + 1;
        if (next.start + next.length - line[first].start < longest)
            continue;
        size_t behind = FindPhraseEnd(line, first, i);
        // Nowhere to breathe yet, for example because all the notes slide. The search is repeated
        // with the next note.
        if (behind == first)
            continue;
        line[behind].length -= std::min(breath, line[behind].length / 2);
        first = behind + 1;
        // Goes back to the breath, so that the notes after it are measured again as part of the
        // new phrase.
        i = behind;
    }
}

// Takes the line by value because Prepare changes it. The notes must be sorted by start, and
// `frames` alone sets the length of the result.
Stereo Sing(const Voice& voice, std::vector<Syllable> line, size_t frames)
{
    Prepare(voice, line);
    Stereo out(frames);
    for (size_t first = 0; first < line.size();) {
        size_t end = first + 1;
        while (end < line.size() && line[end].slide)
            end++;
        std::span<const Syllable> breath(line.data() + first, end - first);
        // The consonant begins a little earlier, because listeners hear the open vowel as the beginning.
        double start = std::max(0.0, line[first].start - 0.004);
        // Within a phrase, the voice comes from the note before. After a rest, it comes from below.
        double approach = -voice.scoop;
        // The trimming in Prepare leaves at most 45 ms, which still counts as the same phrase.
        // Half the interval is used, up to 0.9 semitones: from 60 to 64, the voice begins 0.9
        // below.
        if (first > 0 && start - line[first - 1].start - line[first - 1].length < 0.12)
            approach = std::clamp(0.5 * (line[first - 1].pitch - line[first].pitch), -0.9, 0.9);
        std::vector<float> middle = Utterance(voice, breath, approach, 0).Render();
        Place(middle, start, out.left, 1);
        Place(middle, start, out.right, 1);
        // The side takes differ in noise, tuning and delay. Equal copies would merge with the
        // middle instead of making the voice wide.
        Place(Utterance(voice, breath, approach, 1).Render(), start + 0.004, out.left, voice.doubling);
        Place(Utterance(voice, breath, approach, 2).Render(), start + 0.006, out.right, voice.doubling);
        first = end;
    }
    return out;
}

} // namespace rvx::songs
