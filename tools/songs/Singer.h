/// The cast's voices. They sing syllables like "ba", "doo" and "lay". Each pulse of the vocal cords excites five
/// resonances.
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

/// The properties by which singers sound different.
struct Voice {
    const char* name;
    enum Throat { Low, High, Bright } throat;
    double size;    ///< factor for the frequencies of the resonances; above 1 for a small head
    double shine;   ///< dB added for each resonance above the first
    double breath;  ///< 0 pure, 1 whispered
    double scoop;   ///< semitones below the note, where the voice begins after a rest
    double glide;   ///< seconds to the new pitch
    double vibrato; ///< semitones
    double vibratoRate;
    double vibratoDelay;
    double thickness;   ///< level of an added wave that makes the pitch clearer
    double edge;        ///< overtones of that wave: 0 for a sine, 1 for a saw
    double doubling;    ///< level of two more takes of the line, one on each side
    const char* babble; ///< syllables for notes without any in the score
};

struct Syllable {
    double start = 0, length = 0; ///< seconds
    int pitch = 60;
    bool accent = false;
    bool slide = false;
    std::string text;
};

const Voice* FindVoice(std::string_view name);

/// Adds breaths, so that nobody sings for more than about six seconds without one: shortens a long note before each
/// breath. No note begins later because of it.
void Breathe(std::vector<Syllable>& line);

/// Returns the whole line, without effects and in the middle. Each syllable can be heard from its start on.
Stereo Sing(const Voice& voice, std::vector<Syllable> line, size_t frames);

} // namespace rvx::songs
