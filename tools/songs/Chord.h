/// Converts the names of notes and chords to numbers: MIDI pitches, and semitones above a root.
#pragma once

#include <optional>
#include <string_view>
#include <vector>

namespace rvx::songs {

struct Chord {
    int root = 0;             ///< 0 = C to 11 = B
    int bass = 0;             ///< the lowest note, which isn't the root in `C/E`
    std::vector<int> steps{}; ///< semitones above the root, ascending, the root's 0 first
};

/// Reads a name like "Am7", "F#maj7" or "Bb/D".
std::optional<Chord> ParseChord(std::string_view name);

/// Reads a pitch like "c4", which is 60, "f#3" or "bb". Without a number, the last written octave is used.
std::optional<int> ParsePitch(std::string_view name, int& octave);

/// Reads a step above the chord's root and returns its semitones. Steps are counted as musicians do: 1 3 5 7 8 10.
/// Thirds, fifths and sevenths are those of the chord.
std::optional<int> ParseStep(std::string_view name, const Chord& chord);

/// Returns the chord's notes within the octave that begins at `lowest`, so that the notes of successive chords are
/// close together. If `open` is set, one note moves down by an octave.
std::vector<int> Voicing(const Chord& chord, int lowest, bool open);

/// Returns the first pitch at or above `lowest` that has this note name.
int PitchAbove(int noteName, int lowest);

} // namespace rvx::songs
