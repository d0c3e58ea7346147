/// The cast's voices. They sing syllables ("ba", "doo", "lay"): each pulse of the throat rings five resonances.
#pragma once

#include "tools/songs/Sound.h"

#include <array>
#include <string>
#include <string_view>

namespace rvx::songs {

struct Vowel {
    std::array<double, 5> hertz;
    std::array<double, 5> level; ///< dB
    std::array<double, 5> width; ///< Hz
};

/// What makes one singer sound like nobody else.
struct Voice {
    const char* name;
    enum Throat { Low, High, Bright } throat;
    double size;    ///< factor on the resonances; a small head is above 1
    double shine;   ///< dB added to each higher resonance
    double breath;  ///< 0 pure, 1 whispered
    double scoop;   ///< semitones below the note at its start
    double glide;   ///< seconds to the new pitch
    double vibrato; ///< semitones
    double vibratoRate;
    double vibratoDelay;
    double thickness;   ///< level of a quiet wave under the voice, which makes its pitch plain
    double edge;        ///< that wave's overtones, 0 sine to 1 saw
    double doubling;    ///< level of two more takes, left and right
    const char* babble; ///< syllables where the score gives none
};

struct Syllable {
    double start = 0, length = 0; ///< seconds
    int pitch = 60;
    bool accent = false;
    bool slide = false;
    std::string text;
};

const Voice* FindVoice(std::string_view name);

/// Whoever sings alone for long breathes behind the longest note at hand. No note sets in later for it.
void Breathe(std::vector<Syllable>& line);

/// The whole line, dry and in the middle. Each syllable is heard from its start on.
Stereo Sing(const Voice& voice, std::vector<Syllable> line, size_t frames);

} // namespace rvx::songs
