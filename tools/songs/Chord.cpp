/*
 * Turns written names of chords, pitches and steps into semitone numbers, and lays chords out as
 * pitches. ParseChord splits a name into root, quality and optional bass, and the steps it stores
 * decide what ParseStep and Voicing return. ParseChord and ParsePitch share ReadNoteName, which
 * removes what it has read from the front of the view, so the caller goes on with the rest.
 * Unknown or leftover text gives an empty optional.
 */
#include "tools/songs/Chord.h"

#include <algorithm>
#include <charconv>
#include <map>
#include <string>

namespace rvx::songs {

namespace {

const std::map<std::string, std::vector<int>, std::less<>>& Qualities()
{
    // Built once, on first use. `std::less<>` allows a lookup by string_view without making a
    // string. The 13 has no fifth, so a search for one needs a fallback.
    static const std::map<std::string, std::vector<int>, std::less<>> table = {
        {"", {0, 4, 7}},
        {"m", {0, 3, 7}},
        {"5", {0, 7}},
        {"6", {0, 4, 7, 9}},
        {"m6", {0, 3, 7, 9}},
        {"7", {0, 4, 7, 10}},
        {"m7", {0, 3, 7, 10}},
        {"maj7", {0, 4, 7, 11}},
        {"mmaj7", {0, 3, 7, 11}},
        {"add9", {0, 2, 4, 7}},
        {"madd9", {0, 2, 3, 7}},
        {"9", {0, 4, 7, 10, 14}},
        {"m9", {0, 3, 7, 10, 14}},
        {"maj9", {0, 4, 7, 11, 14}},
        {"13", {0, 4, 10, 14, 21}},
        {"7b9", {0, 4, 7, 10, 13}},
        {"sus2", {0, 2, 7}},
        {"sus4", {0, 5, 7}},
        {"7sus4", {0, 5, 7, 10}},
        {"dim", {0, 3, 6}},
        {"dim7", {0, 3, 6, 9}},
        {"m7b5", {0, 3, 6, 10}},
        {"aug", {0, 4, 8}},
    };
    return table;
}

/// Reads a letter and its accidental. `b` after a letter is a flat.
std::optional<int> ReadNoteName(std::string_view& text)
{
    // Indexed from a, so the 9 of A comes first. An accidental can lead out of 0 to 11: cb gives
    // -1, b# gives 12.
    static constexpr int letters[] = {9, 11, 0, 2, 4, 5, 7};
    if (text.empty())
        return std::nullopt;
    char letter = text.front() >= 'A' && text.front() <= 'G' ? static_cast<char>(text.front() + 32) : text.front();
    if (letter < 'a' || letter > 'g')
        return std::nullopt;
    int name = letters[letter - 'a'];
    text.remove_prefix(1);
    if (!text.empty() && (text.front() == '#' || text.front() == 'b')) {
        name += text.front() == '#' ? 1 : -1;
        text.remove_prefix(1);
    }
    return name;
}

int StepOf(const Chord& chord, std::initializer_list<int> wanted, int otherwise)
{
    for (int step : wanted)
        if (std::ranges::count(chord.steps, step) > 0)
            return step;
    return otherwise;
}

} // namespace

std::optional<Chord> ParseChord(std::string_view name)
{
    std::optional<int> root = ReadNoteName(name);
    if (!root)
        return std::nullopt;
    size_t slash = name.find('/');
    auto quality = Qualities().find(name.substr(0, slash));
    if (quality == Qualities().end())
        return std::nullopt;
    // Adding 12 before taking the remainder turns the -1 of Cb into 11. The bass is the root
    // unless a slash follows.
    Chord chord{(*root + 12) % 12, (*root + 12) % 12, quality->second};
    if (slash != std::string_view::npos) {
        std::string_view below = name.substr(slash + 1);
        std::optional<int> bass = ReadNoteName(below);
        if (!bass || !below.empty())
            return std::nullopt;
        chord.bass = (*bass + 12) % 12;
    }
    return chord;
}

std::optional<int> ParsePitch(std::string_view name, int& octave)
{
    std::optional<int> note = ReadNoteName(name);
    if (!note)
        return std::nullopt;
    if (!name.empty()) {
        auto [last, error] = std::from_chars(name.data(), name.data() + name.size(), octave);
        if (error != std::errc() || last != name.data() + name.size() || octave < 0 || octave > 9)
            return std::nullopt;
    }
    // The note isn't wrapped into its octave, so cb4 is 59, just below c4.
    return (octave + 1) * 12 + *note;
}

std::optional<int> ParseStep(std::string_view name, const Chord& chord)
{
    int number = 0;
    auto [last, error] = std::from_chars(name.data(), name.data() + name.size(), number);
    if (error != std::errc() || last != name.data() + name.size() || number < 1 || number > 21)
        return std::nullopt;
    // Step 10 over Am: 9 / 7 gives octave 1, 9 % 7 finds the major third 4, the chord replaces it
    // with 3, and the result is 15.
    int octave = (number - 1) / 7;
    static constexpr int major[] = {0, 2, 4, 5, 7, 9, 11};
    int step = major[(number - 1) % 7];
    // The first wanted step that the chord contains wins, so a sus4 chord uses its 5 as third. A
    // triad without a seventh gets 10.
    if (step == 4)
        step = StepOf(chord, {4, 3, 5, 2}, 7);
    else if (step == 7)
        step = StepOf(chord, {7, 6, 8}, 7);
    else if (step == 11)
        step = StepOf(chord, {11, 10, 9}, 10);
    return octave * 12 + step;
}

// In C++ the remainder of a negative number isn't positive, hence the second one. Note 0 above 55:
// -55 % 12 is -7, plus 12 is 5, so 60.
int PitchAbove(int noteName, int lowest) { return lowest + ((noteName - lowest) % 12 + 12) % 12; }

std::vector<int> Voicing(const Chord& chord, int lowest, bool open)
{
    std::vector<int> pitches;
    // The bass already plays the root. Here it would sound harsh beside a major seventh, and too dense in a chord of
    // five notes.
    bool rootless = chord.steps.size() > 4 || std::ranges::count(chord.steps, 11) > 0;
    for (int step : chord.steps) {
        if (step == 0 && rootless)
            continue;
        pitches.push_back(PitchAbove(chord.root + step, lowest));
    }
    std::ranges::sort(pitches);
    // C major from 55 is 55 60 64. Opened, the 60 drops to 48, below `lowest`, so the notes must
    // be sorted again.
    if (open && pitches.size() > 2) {
        pitches[pitches.size() - 2] -= 12;
        std::ranges::sort(pitches);
    }
    return pitches;
}

} // namespace rvx::songs
