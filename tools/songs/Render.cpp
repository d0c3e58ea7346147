#include "tools/songs/Render.h"

#include "tools/songs/Drums.h"
#include "tools/songs/Effects.h"
#include "tools/songs/Master.h"
#include "tools/songs/Measure.h"
#include "tools/songs/Sampler.h"
#include "tools/songs/Singer.h"
#include "tools/songs/Synth.h"

#include <algorithm>
#include <charconv>
#include <fmt/format.h>

namespace rvx::songs {

namespace {

// LUFS on the way to the last step. A part's own level counts from the first.
constexpr double partLoudness = -20, bandLoudness = -18, voicesLoudness = -18.8;
constexpr const char* soundfont = "/usr/share/sounds/sf2/FluidR3_GM.sf2";

/// What several sounds share: they all send a part of themselves here.
struct Space {
    Stereo room, echo;
    explicit Space(size_t frames) : room(frames), echo(frames) {}
};

/// Nobody strikes twice in the same way; the beat itself gets a little more.
float Touch(const BandNote& note, Noise& hand)
{
    double weight = note.start % ticksPerBeat == 0 ? 1.03 : 0.97;
    return static_cast<float>(std::min(1.0, note.velocity * weight * (1 + 0.05 * hand.Next())));
}

std::vector<TimedNote> TimedNotes(const Score& score, const Part& part)
{
    std::vector<TimedNote> notes;
    Noise hand(static_cast<uint32_t>(part.notes.size()));
    for (const BandNote& note : part.notes) {
        double late = part.settings.IsDrum() ? 0 : 0.0025 * (1 + hand.Next());
        double start = score.Seconds(note.start) + note.strumPlace * part.settings.strum + late;
        double length = (score.Seconds(note.start + note.length) - start) * part.settings.gate;
        notes.push_back({start, length, note.pitch, Touch(note, hand)});
    }
    return notes;
}

/// "gm:33" is a sampled instrument, "kit:8:38" a drum of a sampled kit.
struct SampledSound {
    int program = 0;
    int key = -1;
};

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
    if (drums && (next == sound.data() + sound.size() ||
                  std::from_chars(next + 1, sound.data() + sound.size(), result.key).ec != std::errc()))
        return std::nullopt;
    return result;
}

class Band {
public:
    explicit Band(const Score& whole) : score(whole) {}

    engine::Outcome Play(const Part& part, Stereo& out)
    {
        std::vector<TimedNote> notes = TimedNotes(score, part);
        const std::string& sound = part.settings.sound;
        if (std::optional<SampledSound> sampled = ReadSampled(sound)) {
            if (!sampler) {
                engine::Result<std::unique_ptr<Sampler>> opened = Sampler::Open(soundfont);
                if (!opened)
                    return engine::Error{opened.Message()};
                sampler = std::move(*opened);
            }
            if (sampled->key >= 0)
                for (TimedNote& note : notes)
                    note.pitch = sampled->key;
            return sampler->Play(sampled->program, sampled->key >= 0, notes, out);
        }
        if (sound.starts_with("drum:")) {
            Drum drum = FindDrum(std::string_view(sound).substr(5));
            if (!drum)
                return engine::Error{"no drum " + sound};
            for (const TimedNote& note : notes)
                drum(note, out);
            return engine::Done{};
        }
        const Patch* patch = FindPatch(sound);
        if (!patch)
            return engine::Error{"no sound " + sound};
        const TimedNote* before = nullptr;
        for (const TimedNote& note : notes) {
            bool touches = before && note.start > before->start && before->start + before->length > note.start - 0.01;
            PlayNote(*patch, note, touches ? before->pitch : note.pitch, out);
            before = &note;
        }
        return engine::Done{};
    }

private:
    const Score& score;
    std::unique_ptr<Sampler> sampler;
};

void Pan(Stereo& sound, double pan)
{
    // Turns the picture instead of cutting one side off: what was left stays to be heard.
    float toLeft = static_cast<float>(std::min(1.0, 1 - pan)), toRight = static_cast<float>(std::min(1.0, 1 + pan));
    for (size_t i = 0; i < sound.Frames(); i++) {
        float left = sound.left[i], right = sound.right[i];
        sound.left[i] = left * toLeft + right * (1 - toRight) * 0.7f;
        sound.right[i] = right * toRight + left * (1 - toLeft) * 0.7f;
    }
}

/// Everything steps back for a moment at each beat of the kick, which keeps the low end clear.
void Duck(Stereo& sound, const std::vector<double>& kicks, double decibels)
{
    constexpr double attack = 0.004, back = 0.16;
    for (double kick : kicks) {
        size_t first = static_cast<size_t>(std::max(0.0, kick - attack) * sampleRate);
        size_t end = std::min(sound.Frames(), first + static_cast<size_t>((attack + back) * sampleRate));
        for (size_t i = first; i < end; i++) {
            double time = static_cast<double>(i - first) / sampleRate;
            double depth = time < attack ? time / attack : 1 - (time - attack) / back;
            float gain = static_cast<float>(Gain(-decibels * depth * depth));
            sound.left[i] *= gain;
            sound.right[i] *= gain;
        }
    }
}

/// Instruments differ in strength; the dynamics that follow expect one level.
void Normalise(Stereo& sound, double loudness)
{
    double measured = MeasureLoudness(sound).integrated;
    if (measured < -70)
        return;
    float gain = static_cast<float>(Gain(loudness - measured));
    for (std::vector<float>* channel : {&sound.left, &sound.right})
        for (float& x : *channel)
            x *= gain;
}

std::vector<double> KickTimes(const Score& score)
{
    std::vector<double> times;
    for (const Part& part : score.parts)
        if (part.settings.name.starts_with("kick"))
            for (const BandNote& note : part.notes)
                times.push_back(score.Seconds(note.start));
    std::ranges::sort(times);
    // Two hits close together duck once.
    double last = -1;
    std::erase_if(times, [&](double time) {
        bool close = time - last < 0.165;
        if (!close)
            last = time;
        return close;
    });
    return times;
}

void Mix(Stereo& sound, const PartSettings& settings, const std::vector<double>& kicks, Stereo& bus, Space& space)
{
    if (settings.highPass > 0)
        Filter(sound, Biquad::HighPass(settings.highPass));
    if (settings.lowPass > 0)
        Filter(sound, Biquad::LowPass(settings.lowPass));
    if (settings.duck > 0)
        Duck(sound, kicks, settings.duck);
    if (settings.pan != 0)
        Pan(sound, settings.pan);
    float gain = static_cast<float>(Gain(settings.level));
    bus.Add(sound, gain);
    if (settings.room > 0)
        space.room.Add(sound, gain * static_cast<float>(settings.room));
    if (settings.echo > 0)
        space.echo.Add(sound, gain * static_cast<float>(settings.echo));
}

void AddSpace(const Score& score, Space& space, Stereo& bus)
{
    double beat = 60.0 / score.sections.front().tempo;
    Stereo repeats = Echo(space.echo, beat * score.echoBeats, 0.45);
    space.room.Add(repeats, 0.3f);
    bus.Add(repeats, 1.8f);
    bus.Add(Room(space.room, score.roomSeconds, 0.6));
}

/// While somebody sings, the band leaves the middle of the spectrum to the voice.
void MakeRoom(Stereo& band, const Stereo& voices)
{
    constexpr double deepest = 0.25, fullVoice = 0.1;
    double rise = 1 - std::exp(-1 / (0.015 * sampleRate)), fall = 1 - std::exp(-1 / (0.25 * sampleRate)), level = 0;
    Biquad left = Biquad::BandPass(1700, 0.5), right = left;
    for (size_t i = 0; i < band.Frames(); i++) {
        double now = std::max(std::abs(voices.left[i]), std::abs(voices.right[i]));
        level += (now > level ? rise : fall) * (now - level);
        double less = deepest * std::min(1.0, level / fullVoice);
        band.left[i] -= static_cast<float>(left.Run(band.left[i]) * less);
        band.right[i] -= static_cast<float>(right.Run(band.right[i]) * less);
    }
}

/// A section may be quieter than the next: the change takes a twentieth of a second.
void ShapeSections(const Score& score, Stereo& sound)
{
    double gain = Gain(score.sections.front().level), pace = 1 - std::exp(-1 / (0.05 * sampleRate));
    size_t frame = 0;
    for (const Section& section : score.sections) {
        bool last = &section == &score.sections.back();
        double seconds = score.Seconds((section.firstBar + section.bars) * ticksPerBar);
        size_t end = last ? sound.Frames() : static_cast<size_t>(seconds * sampleRate);
        for (double target = Gain(section.level); frame < end; frame++) {
            gain += pace * (target - gain);
            sound.left[frame] *= static_cast<float>(gain);
            sound.right[frame] *= static_cast<float>(gain);
        }
    }
}

/// Ends in silence, however long the room rings.
void FadeEnd(Stereo& sound, double seconds)
{
    size_t length = std::min(sound.Frames(), static_cast<size_t>(seconds * sampleRate));
    for (size_t i = 0; i < length; i++) {
        float left = static_cast<float>(i) / length;
        sound.left[sound.Frames() - 1 - i] *= left;
        sound.right[sound.Frames() - 1 - i] *= left;
    }
}

std::vector<Syllable> Syllables(const Score& score, const SungLine& line)
{
    std::vector<Syllable> syllables;
    for (const SungNote& note : line.notes) {
        double start = score.Seconds(note.start);
        syllables.push_back({start, score.Seconds(note.start + note.length) - start, note.pitch, note.accent,
                             note.slide, note.syllable});
    }
    return syllables;
}

engine::Result<Stereo> RenderVoices(const Score& score, size_t frames, const std::string& only)
{
    Stereo bus(frames);
    Space space(frames);
    for (const SungLine& line : score.voices) {
        const Voice* voice = FindVoice(line.singer);
        if (!voice)
            return engine::Error{"nobody is called " + line.singer};
        if (!only.empty() && only != line.singer)
            continue;
        Stereo sound = Sing(*voice, Syllables(score, line), frames);
        Filter(sound, Biquad::HighPass(110));
        Normalise(sound, partLoudness);
        Compress(sound, {.threshold = -16, .ratio = 3, .attack = 0.006, .release = 0.09, .makeUp = 3});
        Saturate(sound, 1.3);
        PartSettings settings;
        settings.level = line.level;
        settings.pan = line.pan;
        settings.room = 0.11;
        settings.echo = 0.07;
        Mix(sound, settings, {}, bus, space);
    }
    AddSpace(score, space, bus);
    return bus;
}

} // namespace

engine::Result<Tracks> RenderSong(const Score& score, const std::string& only)
{
    if (score.sections.empty())
        return engine::Error{"a song without a section"};
    size_t frames = static_cast<size_t>((score.Seconds(score.End()) + score.tail) * sampleRate);
    Tracks tracks{Stereo(frames), Stereo(frames)};
    Space space(frames);
    std::vector<double> kicks = KickTimes(score);
    Band band(score);
    for (const Part& part : score.parts) {
        if (part.notes.empty() || (!only.empty() && only != part.settings.name))
            continue;
        Stereo sound(frames);
        if (engine::Outcome played = band.Play(part, sound); !played)
            return engine::Error{fmt::format("part {}: {}", part.settings.name, played.Message())};
        Normalise(sound, partLoudness);
        Mix(sound, part.settings, kicks, tracks.band, space);
    }
    AddSpace(score, space, tracks.band);
    Filter(tracks.band, Biquad::HighPass(30));
    Widen(tracks.band, 1.2);
    Filter(tracks.band, Biquad::HighShelf(5000, 4));
    Normalise(tracks.band, bandLoudness);
    Compress(tracks.band, {.threshold = -14, .ratio = 1.8, .attack = 0.02, .release = 0.18, .makeUp = 1});

    engine::Result<Stereo> voices = RenderVoices(score, frames, only);
    if (!voices)
        return engine::Error{voices.Message()};
    tracks.voices = std::move(*voices);
    Normalise(tracks.voices, voicesLoudness + score.voicesLevel);
    MakeRoom(tracks.band, tracks.voices);
    ShapeSections(score, tracks.band);
    ShapeSections(score, tracks.voices);
    Master(tracks.band, tracks.voices, score.loudness);
    FadeEnd(tracks.band, score.tail * 0.6);
    FadeEnd(tracks.voices, score.tail * 0.6);
    return tracks;
}

} // namespace rvx::songs
