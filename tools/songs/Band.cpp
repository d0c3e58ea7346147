/*
 * Plays one part of a score into a stereo buffer. Band::Play turns ticks into seconds, with small
 * irregularities, and then picks the instrument by the start of the sound's name: the soundfont, a
 * drum, a singer, or else a synth patch. The timed notes keep the number and order of the part's
 * notes, which the choir relies on. Names that can't be found come back as errors. The sampler is
 * opened when first needed and kept for later parts.
 */
#include "tools/songs/Band.h"

#include "tools/songs/Drums.h"
#include "tools/songs/Singer.h"
#include "tools/songs/Synth.h"

#include <algorithm>
#include <charconv>
#include <fmt/format.h>
#include <map>

namespace rvx::songs {

namespace {

constexpr const char* soundfont = "/usr/share/sounds/sf2/FluidR3_GM.sf2";

/// Returns how hard a note is played. It varies a little, like a player's hand, and notes on the beat are slightly
/// harder.
float Touch(const BandNote& note, Noise& hand)
{
    // Without noise, a velocity of 0.8 becomes 0.824 on the beat and 0.776 off it. The result is
    // capped at 1.
    double weight = note.start % ticksPerBeat == 0 ? 1.03 : 0.97;
    return static_cast<float>(std::min(1.0, note.velocity * weight * (1 + 0.12 * hand.Next())));
}

std::vector<TimedNote> TimedNotes(const Score& score, const Part& part)
{
    std::vector<TimedNote> notes;
    // The seed depends only on the number of notes, so playing an unchanged part again gives the
    // same variations.
    Noise hand(static_cast<uint32_t>(part.notes.size()));
    for (const BandNote& note : part.notes) {
        // Drums stay exactly in time. Other notes come about 2.5 ms late, more or less by the
        // noise.
        double late = part.settings.IsDrum() ? 0 : 0.0025 * (1 + hand.Next());
        // Spreads a chord: at a strum of 0.02, the note at place 2 starts 40 ms after the one at
        // place 0.
        double start = score.Seconds(note.start) + note.strumPlace * part.settings.strum + late;
        // Measured from the shifted start to the written end, so a delayed note gets shorter
        // instead of ending later. Written from 1.0 to 1.5 s, started at 1.1 and with a gate of
        // 0.5, it lasts 0.2 s.
        double length = (score.Seconds(note.start + note.length) - start) * part.settings.gate;
        notes.push_back({start, length, note.pitch, Touch(note, hand)});
    }
    return notes;
}

/// An instrument of the soundfont: "gm:33" is instrument 33, "kit:8:38" is drum 38 of kit 8.
struct SampledSound {
    int program = 0;
    int key = -1;
};

// For "kit:8:38", the first number ends at the colon, which is skipped to read the second. For
// "gm:33" the key stays -1, which later tells instruments from drums.
std::optional<SampledSound> ReadSampled(std::string_view sound)
{
    bool drums = sound.starts_with("kit:");
    if (!drums && !sound.starts_with("gm:"))
        return std::nullopt;
    sound.remove_prefix(drums ? 4 : 3);
    SampledSound result;
    auto [next, error] = std::from_chars(sound.data(), sound.data() + sound.size(), result.program);
    if (error != std::errc())
        return std::nullopt;
    // The test for the end comes first, because next + 1 would otherwise point past the text.
    // "kit:8" is refused here.
    if (drums && (next == sound.data() + sound.size() ||
                  std::from_chars(next + 1, sound.data() + sound.size(), result.key).ec != std::errc()))
        return std::nullopt;
    return result;
}

} // namespace

engine::Outcome Band::Play(const Part& part, Stereo& out)
{
    Notes notes = TimedNotes(score, part);
    std::string_view sound = part.settings.sound;
    // A malformed name such as "gm:x" gives nothing here and is finally looked up as a patch.
    if (std::optional<SampledSound> sampled = ReadSampled(sound))
        return PlaySampled(sampled->program, sampled->key, std::move(notes), out);
    if (sound.starts_with("drum:"))
        return PlayDrum(sound.substr(5), notes, out);
    if (sound.starts_with("sing:"))
        return PlayChoir(sound.substr(5), part, notes, out);
    return PlayPatch(sound, notes, out);
}

engine::Outcome Band::PlaySampled(int program, int drumKey, Notes notes, Stereo& out)
{
    // If opening fails, the sampler stays empty and the next part tries again.
    if (!sampler) {
        engine::Result<std::unique_ptr<Sampler>> opened = Sampler::Open(soundfont);
        if (!opened)
            return engine::Error{opened.Message()};
        sampler = std::move(*opened);
    }
    // In a kit the key chooses the drum, so the written pitches are replaced. The notes are this
    // function's own copy.
    if (drumKey >= 0)
        for (TimedNote& note : notes)
            note.pitch = drumKey;
    return sampler->Play(program, drumKey >= 0, notes, out);
}

engine::Outcome Band::PlayDrum(std::string_view name, const Notes& notes, Stereo& out)
{
    Drum drum = FindDrum(name);
    if (!drum)
        return engine::Error{fmt::format("there is no drum {}", name)};
    for (const TimedNote& note : notes)
        drum(note, out);
    return engine::Done{};
}

/// Lets one of the cast sing with the band, for a sound like "juno:ooh". Each note of a chord is sung separately.
engine::Outcome Band::PlayChoir(std::string_view sound, const Part& part, const Notes& notes, Stereo& out)
{
    size_t colon = sound.find(':');
    const Voice* voice = FindVoice(sound.substr(0, colon));
    // Without a colon, the whole text is taken as the voice's name. That is an error even if the
    // voice exists, because there is nothing to sing.
    if (!voice || colon == std::string_view::npos)
        return engine::Error{fmt::format("there is no singer's voice {}", sound)};
    // Sorts the notes into one line for each strum place: chords with places 0, 1 and 2 become
    // three melodies. The index i must mean the same note in both lists.
    std::map<int, std::vector<Syllable>> takes;
    for (size_t i = 0; i < notes.size(); i++)
        takes[part.notes[i].strumPlace].push_back(
            {notes[i].start, notes[i].length, notes[i].pitch, false, false, std::string(sound.substr(colon + 1))});
    for (const auto& [place, take] : takes)
        out.Add(Sing(*voice, take, out.Frames()));
    return engine::Done{};
}

engine::Outcome Band::PlayPatch(std::string_view name, const Notes& notes, Stereo& out)
{
    const Patch* patch = FindPatch(name);
    if (!patch)
        return engine::Error{fmt::format("there is no sound {}", name)};
    const TimedNote* before = nullptr;
    for (const TimedNote& note : notes) {
        // Notes count as joined if the earlier one ends less than 10 ms before this one, or
        // overlaps it. One from 1.0 s that lasts 0.495 s touches a note at 1.5 s. PlayNote then
        // gets the earlier pitch too; otherwise it gets the note's own pitch twice.
        bool touches = before && note.start > before->start && before->start + before->length > note.start - 0.01;
        PlayNote(*patch, note, touches ? before->pitch : note.pitch, out);
        before = &note;
    }
    return engine::Done{};
}

} // namespace rvx::songs
