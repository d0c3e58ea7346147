/*
 * Turns a score into sound: parts and singers are rendered one by one, brought to one loudness,
 * and mixed into a bus with shared echo and reverb. RenderSong builds the band first, because the
 * voices are then balanced against it section by section, and masters both tracks together near
 * the end. RenderLayers instead cuts the score into sections and makes loops from them, with the
 * same Mix and AddSpace but without mastering. Helpers such as Mix and Normalise change the sound
 * in place, so the order of the calls decides the result.
 */
#include "tools/songs/Render.h"

#include "tools/songs/Band.h"
#include "tools/songs/Effects.h"
#include "tools/songs/Master.h"
#include "tools/songs/Measure.h"
#include "tools/songs/Singer.h"

#include <algorithm>
#include <fmt/format.h>

namespace rvx::songs {

namespace {

// LUFS before mastering. Each part first gets the same loudness, then its own level is added.
constexpr double partLoudness = -20, bandLoudness = -18;

/// Reverb and echo that several sounds share. Each sends a part of itself here.
struct Space {
    Stereo room, echo;
    explicit Space(size_t frames) : room(frames), echo(frames) {}
};

// `pan` goes from -1 for left to 1 for right. With 0.5, the left side keeps half of its sound, and
// 0.35 of it is added to the right side, which stays whole.
void Pan(Stereo& sound, double pan)
{
    // Moves sound to the other side instead of only removing it from one, so that what was on that side can still be
    // heard.
    float toLeft = static_cast<float>(std::min(1.0, 1 - pan)), toRight = static_cast<float>(std::min(1.0, 1 + pan));
    for (size_t i = 0; i < sound.Frames(); i++) {
        float left = sound.left[i], right = sound.right[i];
        sound.left[i] = left * toLeft + right * (1 - toRight) * 0.7f;
        sound.right[i] = right * toRight + left * (1 - toLeft) * 0.7f;
    }
}

/// Lowers the sound for a moment at each beat of the kick, so that the low frequencies stay clear.
void Duck(Stereo& sound, const std::vector<double>& kicks, double decibels)
{
    // The dip starts 4 ms before the kick and reaches its full depth on it, then returns within
    // 160 ms. The depth is squared, so the return is quick at first and gentle at the end: with 6
    // dB, the sound is lowered by only 1.5 dB halfway back.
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

/// Gives all instruments the same loudness, because they differ in strength and the compressors expect one level.
void Normalise(Stereo& sound, double loudness)
{
    double measured = MeasureLoudness(sound).integrated;
    // Near silence has no useful loudness. Raising -80 to -20 would multiply noise by 1000.
    if (measured < -70)
        return;
    float gain = static_cast<float>(Gain(loudness - measured));
    for (std::vector<float>* channel : {&sound.left, &sound.right})
        for (float& x : *channel)
            x *= gain;
}

// Returns the times at which Duck lowers the sound, from the parts whose names begin with `kick`.
// Sorting comes first, because the filter below compares each hit with the last one kept.
std::vector<double> KickTimes(const Score& score)
{
    std::vector<double> times;
    for (const Part& part : score.parts)
        if (part.settings.name.starts_with("kick"))
            for (const BandNote& note : part.notes)
                times.push_back(score.Seconds(note.start));
    std::ranges::sort(times);
    // Two hits close together lower the sound only once.
    double last = -1;
    std::erase_if(times, [&](double time) {
        // The limit is slightly more than the 0.164 s that a dip lasts, so two dips don't overlap.
        // Of hits at 1.0, 1.1 and 1.2 s, the second is dropped and the third stays, because `last`
        // moves only with hits that are kept.
        bool close = time - last < 0.165;
        if (!close)
            last = time;
        return close;
    });
    return times;
}

// Adds a sound to the bus and sends a part of it to the shared room and echo. It changes `sound`
// itself. The sends include the part's level and pan, so a quieter part also has less reverb. Zero
// turns a step off, except for the level.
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

// Adds the collected echo and reverb to the bus once the sounds have been mixed. The delay follows
// the first section's tempo for the whole song: at 120 and 0.75 beats it is 0.375 s. The score
// needs at least one section.
void AddSpace(const Score& score, Space& space, Stereo& bus)
{
    double beat = 60.0 / score.sections.front().tempo;
    Stereo repeats = Echo(space.echo, beat * score.echoBeats, 0.45);
    // The echo goes into the room before the reverb is made, so the repeats have reverb too.
    space.room.Add(repeats, 0.3f);
    bus.Add(repeats, 1.8f);
    bus.Add(Room(space.room, score.roomSeconds, 0.6));
}

/// Lowers the middle frequencies of the band while somebody sings, because the voice needs them.
void LowerBandForVoices(Stereo& band, const Stereo& voices)
{
    constexpr double deepest = 0.12, fullVoice = 0.1;
    // Share of the gap to the new level that is closed in each sample. The level follows a louder
    // voice with a time constant of 15 ms and a quieter one with 250 ms, so the band doesn't
    // flutter between syllables.
    double rise = 1 - std::exp(-1 / (0.015 * sampleRate)), fall = 1 - std::exp(-1 / (0.25 * sampleRate)), level = 0;
    // A filter keeps state between samples, so each channel needs its own.
    Biquad left = Biquad::BandPass(1700, 0.5), right = left;
    for (size_t i = 0; i < band.Frames(); i++) {
        double now = std::max(std::abs(voices.left[i]), std::abs(voices.right[i]));
        level += (now > level ? rise : fall) * (now - level);
        // From a level of 0.1 on, 12 % of the band around 1700 Hz is subtracted, at 0.05 only 6 %.
        double less = deepest * std::min(1.0, level / fullVoice);
        band.left[i] -= static_cast<float>(left.Run(band.left[i]) * less);
        band.right[i] -= static_cast<float>(right.Run(band.right[i]) * less);
    }
}

double SectionEnd(const Score& score, const Section& section)
{
    return score.Seconds((section.firstBar + section.bars) * ticksPerBar);
}

/// Applies a level in dB to each section. A change of level takes about a twentieth of a second.
void ShapeSections(const Score& score, const std::vector<double>& levels, Stereo& sound)
{
    // Starts at the first level, so that the song doesn't begin with a glide. `levels` can't be
    // empty and has one entry for each section.
    double gain = Gain(levels.front()), pace = 1 - std::exp(-1 / (0.05 * sampleRate));
    size_t frame = 0;
    for (size_t i = 0; i < levels.size(); i++) {
        bool last = i + 1 == levels.size();
        // The last section's level also covers the tail behind the last bar.
        size_t end = last ? sound.Frames() : static_cast<size_t>(SectionEnd(score, score.sections[i]) * sampleRate);
        for (double target = Gain(levels[i]); frame < end; frame++) {
            gain += pace * (target - gain);
            sound.left[frame] *= static_cast<float>(gain);
            sound.right[frame] *= static_cast<float>(gain);
        }
    }
}

/// Adjusts the voices to the band in each section. Otherwise they would be too loud where few instruments play, and too
/// quiet where all do. Where the band stops, the voices keep their level.
void BalanceVoices(const Score& score, const Stereo& band, Stereo& voices)
{
    // A section is corrected by 6 dB at most. If 0.5 is wanted and the voices are measured at 3
    // below the band, they rise by 3.5 dB. At 9 above it, 8.5 dB would be too much, but they are
    // lowered by only 6.
    constexpr double farthest = 6;
    Normalise(voices, bandLoudness + voicesAboveBand + score.voicesLevel);
    std::vector<double> levels;
    double from = 0;
    for (const Section& section : score.sections) {
        double to = SectionEnd(score, section);
        double wanted = voicesAboveBand + score.voicesLevel;
        double missing = wanted - VoicesAgainst(band, voices, from, to).value_or(wanted);
        levels.push_back(score.BandPlays(section) ? std::clamp(missing, -farthest, farthest) : 0);
        from = to;
    }
    ShapeSections(score, levels, voices);
}

/// Fades out the end, so that it is silent even if the reverb is longer.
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
        // The length is the difference of two converted times, because swing and tempo can change
        // within a note.
        syllables.push_back({start, score.Seconds(note.start + note.length) - start, note.pitch, note.accent,
                             note.slide, note.syllable});
    }
    Breathe(syllables);
    return syllables;
}

/// Plays a line of the voices' track on an instrument.
engine::Result<Stereo> PlayLine(const Score& score, const SungLine& line, size_t frames)
{
    Part part;
    part.settings.name = line.singer;
    part.settings.sound = line.sound;
    for (const SungNote& note : line.notes)
        part.notes.push_back({note.start, note.length, note.pitch, note.accent ? 1.0f : 0.8f, 0});
    Stereo sound(frames);
    if (engine::Outcome played = Band(score).Play(part, sound); !played)
        return engine::Error{fmt::format("{}: {}", line.singer, played.Message())};
    Normalise(sound, partLoudness);
    return sound;
}

// Renders the singers, or just the one named by `only`, with their own echo and reverb. A line
// with a `sound` is played by an instrument, other lines need a voice that FindVoice knows.
engine::Result<Stereo> RenderVoices(const Score& score, size_t frames, const std::string& only)
{
    Stereo bus(frames);
    Space space(frames);
    for (const SungLine& line : score.voices) {
        if (!only.empty() && only != line.singer)
            continue;
        Stereo sound;
        if (!line.sound.empty()) {
            engine::Result<Stereo> played = PlayLine(score, line, frames);
            if (!played)
                return engine::Error{played.Message()};
            sound = std::move(*played);
        } else {
            const Voice* voice = FindVoice(line.singer);
            if (!voice)
                return engine::Error{"there is no singer " + line.singer};
            sound = Sing(*voice, Syllables(score, line), frames);
            Filter(sound, Biquad::HighPass(110));
            Normalise(sound, partLoudness);
            Compress(sound, {.threshold = -16, .ratio = 3, .attack = 0.006, .release = 0.09, .makeUp = 3});
            Saturate(sound, 1.3);
            Filter(sound, Biquad::Peak(1100, 0.7, -6));
            Filter(sound, Biquad::HighShelf(5000, 8));
        }
        PartSettings settings;
        settings.level = line.level;
        settings.pan = line.pan;
        settings.room = 0.11;
        settings.echo = 0.2;
        Mix(sound, settings, {}, bus, space);
    }
    AddSpace(score, space, bus);
    return bus;
}

} // namespace

engine::Result<Tracks> RenderSong(const Score& score, const std::string& only)
{
    // AddSpace and ShapeSections read the first section and the first level without checking.
    if (score.sections.empty())
        return engine::Error{"the song has no section"};
    size_t frames = static_cast<size_t>((score.Seconds(score.End()) + score.tail) * sampleRate);
    Tracks tracks{Stereo(frames), Stereo(frames)};
    Space space(frames);
    // Taken from the whole score, so a part that is rendered alone still dips where the kick would
    // be.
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
    for (const Biquad& colour : {Biquad::LowShelf(130, 4), Biquad::Peak(600, 0.6, -3), Biquad::HighShelf(5000, 2),
                                 Biquad::HighShelf(10000, -5)})
        Filter(tracks.band, colour);
    Normalise(tracks.band, bandLoudness);
    Compress(tracks.band, {.threshold = -14, .ratio = 1.8, .attack = 0.02, .release = 0.18, .makeUp = 1});

    engine::Result<Stereo> voices = RenderVoices(score, frames, only);
    if (!voices)
        return engine::Error{voices.Message()};
    tracks.voices = std::move(*voices);
    // The voices are balanced twice. LowerBandForVoices reacts to their level, so they need a
    // suitable one first. It and Colour then change the sound, so the balance is measured again.
    BalanceVoices(score, tracks.band, tracks.voices);
    LowerBandForVoices(tracks.band, tracks.voices);
    Colour(tracks.band, tracks.voices);
    BalanceVoices(score, tracks.band, tracks.voices);
    // Both tracks get the same levels, so the balance between them stays as it was set.
    std::vector<double> levels;
    for (const Section& section : score.sections)
        levels.push_back(section.level);
    ShapeSections(score, levels, tracks.band);
    ShapeSections(score, levels, tracks.voices);
    Master(tracks.band, tracks.voices, score.loudness);
    // Fading follows mastering, so nothing raises the end again. With a tail of 2 s, the last 1.2
    // s fade, which leaves the last bar untouched.
    FadeEnd(tracks.band, score.tail * 0.6);
    FadeEnd(tracks.voices, score.tail * 0.6);
    return tracks;
}

// Layers

namespace {

constexpr double layerLoudness = -25; ///< LUFS; a dozen layers together are as loud as a song
constexpr double layerPeak = -8;      ///< dB

/// Returns a score of its own with the notes that begin in one section.
Score OnlySection(const Score& whole, const Section& section)
{
    // For a section of 4 bars from bar 8 on, keeps what starts from tick 30720 up to but not
    // including 46080, and moves it to 0. Swing isn't affected, because a bar holds a whole number
    // of swing pairs.
    const Ticks from = section.firstBar * ticksPerBar, to = from + section.bars * ticksPerBar;
    Score score = whole;
    score.sections = {section};
    score.sections.front().firstBar = 0;
    auto keep = [&](auto& events) {
        std::erase_if(events, [&](const auto& event) { return event.start < from || event.start >= to; });
        for (auto& event : events)
            event.start -= from;
    };
    keep(score.chords);
    for (Part& part : score.parts)
        keep(part.notes);
    for (SungLine& line : score.voices)
        keep(line.notes);
    return score;
}

std::string LayerOf(const Part& part) { return part.settings.name.substr(0, part.settings.name.find('-')); }

// Renders one layer of a score that OnlySection has cut, with a tail behind the last bar. A
// singer's name is looked up before the parts. Parts get no kick times, so the layer sounds the
// same whether or not a layer with a kick plays.
engine::Result<Stereo> RenderLayer(const Score& score, const std::string& name)
{
    const size_t frames = static_cast<size_t>((score.Seconds(score.End()) + score.tail) * sampleRate);
    if (std::ranges::any_of(score.voices, [&](const SungLine& line) { return line.singer == name; }))
        return RenderVoices(score, frames, name);
    Stereo bus(frames);
    Space space(frames);
    Band band(score);
    for (const Part& part : score.parts) {
        if (part.notes.empty() || LayerOf(part) != name)
            continue;
        Stereo sound(frames);
        if (engine::Outcome played = band.Play(part, sound); !played)
            return engine::Error{fmt::format("part {}: {}", part.settings.name, played.Message())};
        Normalise(sound, partLoudness);
        Mix(sound, part.settings, {}, bus, space);
    }
    AddSpace(score, space, bus);
    Filter(bus, Biquad::HighPass(30));
    return bus;
}

/// Adds the sound that continues after each loop to the beginning of the next one. Each loop also continues for a tenth
/// of a second, so that there is no gap if the next one starts a little late.
void JoinLoops(std::vector<Stereo>& loops, size_t length)
{
    constexpr double overhang = 0.1;
    // The ends are copied from all loops first, because the second pass shortens a loop before the
    // next one needs its end.
    std::vector<Stereo> rings;
    for (const Stereo& loop : loops) {
        Stereo& ring = rings.emplace_back(loop.Frames() - length);
        std::copy(loop.left.begin() + ptrdiff_t(length), loop.left.end(), ring.left.begin());
        std::copy(loop.right.begin() + ptrdiff_t(length), loop.right.end(), ring.right.begin());
    }
    for (size_t i = 0; i < loops.size(); i++) {
        loops[i].Add(rings[(i + loops.size() - 1) % loops.size()]);
        for (std::vector<float>* side : {&loops[i].left, &loops[i].right})
            side->resize(length + size_t(overhang * sampleRate));
        // Only the second half of the overhang fades, so the first 50 ms behind the loop's end
        // stay at full level.
        FadeEnd(loops[i], overhang * 0.5);
    }
}

/// Applies the same gain to all loops of a layer. With its own gain, a loop that is mostly silent would be too loud.
void LevelLoops(std::vector<Stereo>& loops)
{
    Stereo all;
    for (const Stereo& loop : loops) {
        all.left.insert(all.left.end(), loop.left.begin(), loop.left.end());
        all.right.insert(all.right.end(), loop.right.begin(), loop.right.end());
    }
    float loudest = 0;
    for (const std::vector<float>* side : {&all.left, &all.right})
        for (float x : *side)
            loudest = std::max(loudest, std::abs(x));
    // The smaller gain wins. A layer at -40 LUFS could rise by 15 dB, but if its loudest sample is
    // 0.5, which is about -6 dB, it is lowered by 2 dB to keep to the peak.
    const float gain =
        static_cast<float>(std::min(Gain(layerLoudness - MeasureLoudness(all).integrated), Gain(layerPeak) / loudest));
    for (Stereo& loop : loops)
        for (std::vector<float>* side : {&loop.left, &loop.right})
            for (float& x : *side)
                x *= gain;
}

} // namespace

engine::Result<std::vector<Layer>> RenderLayers(const Score& score)
{
    std::vector<Layer> layers;
    auto add = [&layers](const std::string& name) {
        if (std::ranges::find(layers, name, &Layer::name) == layers.end())
            layers.push_back({name, {}});
    };
    for (const Part& part : score.parts)
        add(LayerOf(part));
    for (const SungLine& line : score.voices)
        add(line.singer);
    for (Layer& layer : layers) {
        size_t length = 0;
        for (const Section& section : score.sections) {
            const Score one = OnlySection(score, section);
            engine::Result<Stereo> sound = RenderLayer(one, layer.name);
            if (!sound)
                return engine::Error{sound.Message()};
            length = static_cast<size_t>(std::lround(one.Seconds(one.End()) * sampleRate));
            layer.loops.push_back(std::move(*sound));
        }
        JoinLoops(layer.loops, length);
        LevelLoops(layer.loops);
    }
    return layers;
}

Stereo Preview(const Score& score, const Tracks& tracks)
{
    constexpr double length = 32, fadeIn = 0.4, fadeOut = 3;
    auto chorus = std::ranges::find_if(score.sections, [](const Section& s) { return s.name.starts_with("Chorus"); });
    // Without a chorus, the excerpt starts at the beginning of the song.
    Ticks first = chorus == score.sections.end() ? 0 : chorus->firstBar * ticksPerBar;
    Stereo whole = Sum(tracks.band, tracks.voices);
    size_t from = static_cast<size_t>(score.Seconds(first) * sampleRate);
    size_t frames = std::min(whole.Frames() - from, static_cast<size_t>(length * sampleRate));
    Stereo part(frames);
    for (size_t i = 0; i < frames; i++) {
        double in = static_cast<double>(i) / (fadeIn * sampleRate);
        double out = static_cast<double>(frames - i) / (fadeOut * sampleRate);
        // The smallest value counts, so both fades also work where they overlap in a short
        // excerpt. After 0.1 s the gain is 0.25.
        float gain = static_cast<float>(std::min({1.0, in, out}));
        part.left[i] = whole.left[from + i] * gain;
        part.right[i] = whole.right[from + i] * gain;
    }
    return part;
}

} // namespace rvx::songs
