/*
 * Finds notes that don't fit the key or the chord beneath them. FindClashes cuts each note of the
 * singers and of the parts that aren't drums at the chord changes, and judges each piece alone, so
 * a long note can be reported more than once.
 */
#include "tools/songs/Harmony.h"

#include <algorithm>
#include <array>
#include <fmt/format.h>

namespace rvx::songs {

namespace {

constexpr const char* noteNames[] = {"c", "c#", "d", "eb", "e", "f", "f#", "g", "ab", "a", "bb", "b"};

// Pitch 69 gives 69 % 12 = 9, an "a", and 69 / 12 - 1 = 4, so "a4". Negative pitches would index
// outside the table.
std::string PitchName(int pitch) { return fmt::format("{}{}", noteNames[pitch % 12], pitch / 12 - 1); }

/// Returns a flag for each of the twelve notes: whether it belongs to a key like "D minor". If the key is unknown, all
/// do.
std::array<bool, 12> KeyNotes(const std::string& key)
{
    static constexpr std::pair<std::string_view, std::array<int, 7>> scales[] = {
        {" major", {0, 2, 4, 5, 7, 9, 11}},
        {" minor", {0, 2, 3, 5, 7, 8, 10}},
        {" dorian", {0, 2, 3, 5, 7, 9, 10}},
        {" mixolydian", {0, 2, 4, 5, 7, 9, 10}},
    };
    std::array<bool, 12> notes{};
    // The name begins with a space, so cutting it off "D minor" leaves "D", which is read as a
    // chord for its root.
    for (auto [name, steps] : scales)
        if (key.ends_with(name))
            if (std::optional<Chord> tonic = ParseChord(key.substr(0, key.size() - name.size())))
                for (int step : steps)
                    notes[(tonic->root + step) % 12] = true;
    if (std::ranges::count(notes, true) == 0)
        notes.fill(true);
    return notes;
}

bool InChord(const Chord& chord, int pitch)
{
    return std::ranges::any_of(chord.steps, [&](int step) { return (chord.root + step) % 12 == pitch % 12; });
}

} // namespace

std::vector<std::string> FindClashes(const Score& score)
{
    std::array<bool, 12> key = KeyNotes(score.key);
    std::vector<std::string> clashes;
    // A note outside the chord is an ornament if it lasts at most a beat and moves on by a semitone.
    auto look = [&](const std::string& part, const Chord& chord, Ticks start, Ticks length, int pitch, int next) {
        if (InChord(chord, pitch) || (length <= ticksPerBeat && std::abs(next - pitch) == 1))
            return;
        std::string place =
            fmt::format("bar {} beat {:.2f} {}: {}", start / ticksPerBar + 1,
                        1 + static_cast<double>(start % ticksPerBar) / ticksPerBeat, part, PitchName(pitch));
        // Taking off the section's shift allows one key for the whole song: with `up` 1, pitch 63
        // is tested as a d. Below, pitch + 11 is the note a semitone lower in any octave, so an f
        // over a chord with an e can clash.
        if (!key[(pitch - score.SectionAt(start).up + 12) % 12])
            clashes.push_back(place + " is outside the key");
        else if (InChord(chord, pitch + 11) && length > ticksPerBeat / 2 &&
                 (start % ticksPerBeat == 0 || length >= ticksPerBeat))
            clashes.push_back(place + " lies a semitone above a note of the chord");
    };
    auto lookAll = [&](const std::string& part, const auto& notes) {
        for (size_t i = 0; i < notes.size(); i++) {
            const auto& note = notes[i];
            // The last note is its own successor. The distance is then 0, so it never passes as an
            // ornament.
            const int next = i + 1 < notes.size() ? notes[i + 1].pitch : note.pitch;
            for (const ChordEvent& event : score.chords) {
                const Ticks from = std::max(note.start, event.start);
                const Ticks to = std::min(note.start + note.length, event.start + event.length);
                // Pieces outside all chord events are not judged.
                if (from < to)
                    look(part, event.chord, from, to - from, note.pitch, next);
            }
        }
    };
    for (const SungLine& line : score.voices)
        lookAll(line.singer, line.notes);
    for (const Part& part : score.parts)
        if (!part.settings.IsDrum())
            lookAll(part.settings.name, part.notes);
    return clashes;
}

} // namespace rvx::songs
