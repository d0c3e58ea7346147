/// Names of notes and chords as numbers: MIDI pitches and the steps above a root.
#pragma once

#include <optional>
#include <string_view>
#include <vector>

namespace rvx::songs {

struct Chord {
    int root = 0;             ///< 0 = C to 11 = B
    int bass = 0;             ///< differs from the root in `C/E`
    std::vector<int> steps{}; ///< semitones above the root, ascending, the root's 0 first
};

/// "Am7", "F#maj7", "Bb/D".
std::optional<Chord> ParseChord(std::string_view name);

/// "c4" = 60, "f#3", "bb". Without a number the octave last written holds.
std::optional<int> ParsePitch(std::string_view name, int& octave);

/// A step written as musicians count it above the chord's root: 1 3 5 7 8 10, 3 and 7 as the chord has them.
std::optional<int> ParseStep(std::string_view name, const Chord& chord);

/// The chord's notes within the octave that begins at `lowest`: neighbours in a progression then lie close together.
std::vector<int> Voicing(const Chord& chord, int lowest, bool open);

/// The first pitch at or above `lowest` that has this note name.
int PitchAbove(int noteName, int lowest);

} // namespace rvx::songs
