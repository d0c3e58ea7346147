/*
 * Keeps the sound of a clip as 16-bit samples in chunks and hands it out as stereo floats. Short
 * clips are decoded whole into one chunk. Long ones keep their decoder: Prepare decodes the chunks
 * that will be needed, Read copies what is there, and Keep and FreeUnusedChunks limit the memory.
 * Decoding holds packedLock but not chunksLock, so Read, which takes only chunksLock, doesn't wait
 * for it. Where one lock is taken after the other, packedLock comes first.
 */
#include "engine/audio/AudioClip.h"

#include "engine/audio/PackedAudio.h"
#include "engine/base/Files.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <utility>

namespace engine {
namespace {

constexpr double EffectSeconds = 4; ///< clips up to this length are decoded when they are loaded
constexpr std::size_t ChunkFrames = 16384;
/// Of a long clip, about 16 seconds stay decoded. This is enough for two sources that play it, and for jumps back in a
/// loop.
constexpr std::size_t MostChunks = 48;

} // namespace

/// Converts samples to 16 bits. The step is a power of two, so that samples that had 16 bits before don't change.
void AudioClip::Chunk::Pack(const std::vector<float>& values)
{
    float loudest = 0;
    for (float value : values)
        loudest = std::max(loudest, std::abs(value));
    int exponent = 0;
    std::frexp(loudest, &exponent);
    // frexp gives the power of two above the loudest value, so quiet chunks get a finer step. For
    // 0.1 it is 2^-3, so the step is 2^-18 and 0.1 is stored as 26214.
    step = std::ldexp(1.0f, std::max(exponent, -15) - 15);
    samples.resize(values.size());
    std::ranges::transform(values, samples.begin(), [steps = 1 / step](float value) {
        const float rounded = std::isnan(value) ? 0 : std::nearbyint(value * steps);
        // The upper limit matters: 0.99999 with the step 2^-15 rounds to 32768, which is one too
        // many.
        return static_cast<std::int16_t>(std::clamp(rounded, -32768.0f, 32767.0f));
    });
}

void AudioClip::Chunk::Unpack(std::size_t first, std::size_t count, float* values) const
{
    std::transform(samples.begin() + first, samples.begin() + first + count, values,
                   [this](std::int16_t sample) { return static_cast<float>(sample) * step; });
}

AudioClip::AudioClip(std::string name, int sampleRate, int channels, std::int64_t frames)
    : name(std::move(name)), sampleRate(sampleRate), channels(channels), frames(frames)
{}

AudioClip::~AudioClip() = default;

Result<AudioClipRef> AudioClip::Load(const std::string& path)
{
    auto bytes = ReadFile(path);
    if (!bytes)
        return Error{bytes.Message()};
    auto clip = Decode(std::filesystem::path(path).stem().string(), *bytes);
    return clip ? clip : Error{path + ": " + clip.Message()};
}

Result<AudioClipRef> AudioClip::Decode(std::string name, std::string_view file)
{
    auto packed = PackedAudio::Open(file);
    if (!packed)
        return Error{packed.Message()};
    PackedAudio& audio = **packed;
    AudioClipRef clip(new AudioClip(std::move(name), audio.SampleRate(), audio.Channels(), audio.Frames()));

    bool isShort = clip->Length() <= EffectSeconds;
    clip->chunkFrames = isShort ? static_cast<std::size_t>(clip->frames) : ChunkFrames;
    // Rounds up for a last chunk that is partly filled: 40000 frames in chunks of 16384 need 3.
    clip->chunks.resize((clip->frames + clip->chunkFrames - 1) / clip->chunkFrames);
    std::vector<float> beginning(clip->chunkFrames * clip->channels);
    if (!audio.Read(0, static_cast<std::int64_t>(clip->chunkFrames), beginning.data()))
        return Error{"damaged: no sound in it"};
    clip->Keep(0, beginning);
    // Where packed is null, the other methods take the clip as completely decoded or unloaded.
    if (!isShort)
        clip->packed = std::move(*packed);
    return clip;
}

AudioClipRef AudioClip::FromSamples(std::string name, int sampleRate, int channels, std::vector<float> samples)
{
    auto frames = static_cast<std::int64_t>(samples.size() / channels);
    AudioClipRef clip(new AudioClip(std::move(name), sampleRate, channels, frames));
    clip->chunkFrames = std::max<std::size_t>(frames, 1);
    clip->chunks.resize(1);
    clip->chunks[0].Pack(samples);
    return clip;
}

std::vector<float> AudioClip::Samples() const
{
    std::vector<float> samples(frames * channels);
    std::scoped_lock decoding(packedLock);
    // A long clip is decoded anew, because some of its chunks may be missing. After Unload, the
    // result is silence of full length.
    if (packed) {
        packed->Read(0, frames, samples.data());
    } else {
        std::scoped_lock guard(chunksLock);
        if (!chunks.empty())
            chunks[0].Unpack(0, samples.size(), samples.data());
    }
    return samples;
}

void AudioClip::Unload()
{
    std::scoped_lock both(packedLock, chunksLock);
    packed.reset();
    chunks.clear();
}

bool AudioClip::IsLoaded() const
{
    std::scoped_lock guard(chunksLock);
    return !chunks.empty();
}

void AudioClip::Prepare(std::int64_t first, std::int64_t count)
{
    std::int64_t last = std::min(first + count, frames) - 1;
    first = std::max<std::int64_t>(first, 0);
    if (first > last)
        return;
    for (std::size_t i = first / chunkFrames; i <= last / chunkFrames; ++i) {
        // Locked anew for each chunk, so that other threads get a turn. Holding it until Keep is
        // done stops Unload and FreeUnusedChunks from removing chunks in between.
        std::scoped_lock decoding(packedLock);
        {
            std::scoped_lock guard(chunksLock);
            if (!packed)
                return;
            isHeard = true;
            chunks[i].lastUse = ++uses; // so that the next chunk doesn't replace this one
            if (!chunks[i].samples.empty())
                continue;
        }
        std::vector<float> samples(chunkFrames * channels);
        packed->Read(static_cast<std::int64_t>(i * chunkFrames), static_cast<std::int64_t>(chunkFrames),
                     samples.data());
        Keep(i, samples);
    }
}

// Frees chunks only if Prepare hasn't marked the clip as heard since the previous check. Chunk 0
// stays, so that the clip can start again at once. Also returns true if there was nothing to free.
bool AudioClip::FreeUnusedChunks()
{
    std::vector<Chunk> dropped; // freed after the locks are released
    std::unique_lock decoding(packedLock, std::try_to_lock);
    if (!decoding)
        return false; // another thread is decoding it
    std::scoped_lock guard(chunksLock);
    if (std::exchange(isHeard, false))
        return false;
    if (packed)
        for (std::size_t i = 1; i < chunks.size(); ++i)
            dropped.push_back(std::exchange(chunks[i], {}));
    return true;
}

void AudioClip::Keep(std::size_t index, const std::vector<float>& samples)
{
    Chunk added, dropped; // packed and freed outside the lock
    added.Pack(samples);
    std::scoped_lock guard(chunksLock);
    added.lastUse = ++uses;
    std::swap(chunks[index], added);
    std::size_t held = 0;
    Chunk* oldest = nullptr;
    for (Chunk& chunk : chunks) {
        if (chunk.samples.empty())
            continue;
        ++held;
        if (!oldest || chunk.lastUse < oldest->lastUse)
            oldest = &chunk;
    }
    // The new chunk has the highest lastUse, so it isn't the one dropped. Dropping one is enough,
    // because a call adds at most one.
    if (held > MostChunks && Length() > WholeSeconds)
        std::swap(dropped, *oldest);
}

// Always fills count stereo frames, which are 2 * count floats. Returns false only if a needed
// chunk isn't decoded; silence before the start, after the end or after Unload counts as complete.
// From frame -100, 256 frames are 100 of silence, then 156 of the clip.
bool AudioClip::Read(std::int64_t first, int count, float* stereo) const
{
    std::scoped_lock guard(chunksLock);
    bool complete = true;
    while (count > 0) {
        std::int64_t available;
        const Chunk* from = nullptr;
        std::int64_t offset = 0;
        if (first < 0) {
            available = -first;
        } else if (first >= frames || chunks.empty()) {
            available = count;
        } else {
            Chunk& chunk = chunks[first / chunkFrames];
            offset = first % static_cast<std::int64_t>(chunkFrames);
            // Stops at the end of the chunk or of the clip, whichever is nearer. With 40000
            // frames, frame 39000 has the offset 6232 in chunk 2, and 1000 frames remain.
            available = std::min(static_cast<std::int64_t>(chunkFrames) - offset, frames - first);
            if (chunk.samples.empty()) {
                complete = false;
            } else {
                from = &chunk;
                chunk.lastUse = ++uses;
            }
        }
        int copied = static_cast<int>(std::min<std::int64_t>(available, count));
        if (!from) {
            std::fill_n(stereo, copied * 2, 0.0f);
        } else if (channels == 2) {
            from->Unpack(offset * 2, copied * 2, stereo);
        } else {
            const float* mono = stereo + copied; // second half of the output, overwritten last
            from->Unpack(offset, copied, stereo + copied);
            // Must run forwards: with 4 frames, mono fills places 4 to 7, and step 3 overwrites
            // place 6 only after step 2 has read it.
            for (int i = 0; i < copied; ++i)
                stereo[i * 2] = stereo[i * 2 + 1] = mono[i];
        }
        first += copied;
        count -= copied;
        stereo += copied * 2;
    }
    return complete;
}

} // namespace engine
