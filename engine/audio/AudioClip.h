/// A piece of sound. Short effects are decoded into memory when they are loaded. Music and loops stay compressed, and
/// are decoded shortly before they are heard.
#pragma once

#include "engine/base/Result.h"

#include <cstdint>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class AudioClip;
class PackedAudio;
using AudioClipRef = std::shared_ptr<AudioClip>;

/// May be loaded on any thread. Several sources can play the same clip at once. Two clips count as the same sound only
/// if they are the same object.
class AudioClip {
public:
    static constexpr double WholeSeconds = 30; ///< of longer clips, only a part is decoded at a time

    /// Loads a sound file. Its format is detected from the data, not from the name. The padding that encoders add
    /// around a sound is removed.
    static Result<AudioClipRef> Load(const std::string& path);
    static Result<AudioClipRef> Decode(std::string name, std::string_view file);
    /// Creates a clip from samples: `channels` (1 or 2) values for each frame.
    static AudioClipRef FromSamples(std::string name, int sampleRate, int channels, std::vector<float> samples);
    ~AudioClip();

    const std::string& Name() const { return name; }
    int SampleRate() const { return sampleRate; }
    int Channels() const { return channels; }
    std::int64_t Frames() const { return frames; }
    double Length() const { return static_cast<double>(frames) / sampleRate; }

    /// Returns all frames, `Channels()` values each. Decodes the whole of a long clip, so call it on a worker.
    std::vector<float> Samples() const;

    /// Frees the memory. The clip keeps its length, but is silent if it is still played.
    void Unload();
    bool IsLoaded() const;

    /// Decodes the missing part of a range of frames, so that `Read` finds it at once. Not for the audio thread.
    void Prepare(std::int64_t first, std::int64_t count);
    /// If nothing was prepared since the last call, frees all decoded frames except the beginning, and returns true.
    bool FreeUnusedChunks();
    /// Copies frames as stereo. Returns false if some of them must still be decoded. Writes silence for these, and for
    /// frames before and after the clip.
    bool Read(std::int64_t first, int count, float* stereo) const;

private:
    /// Decoded samples of 16 bits, in steps that depend on the loudest one. They take half the memory of floats, and
    /// nobody hears the difference.
    struct Chunk {
        std::vector<std::int16_t> samples;
        float step = 0;
        std::uint64_t lastUse = 0;

        void Pack(const std::vector<float>& values);
        void Unpack(std::size_t first, std::size_t count, float* values) const;
    };

    AudioClip(std::string name, int sampleRate, int channels, std::int64_t frames);
    void Keep(std::size_t index, const std::vector<float>& samples);

    std::string name;
    int sampleRate, channels;
    std::int64_t frames;

    mutable std::mutex chunksLock; ///< only held for moments, because the audio thread takes it
    mutable std::vector<Chunk> chunks;
    mutable std::uint64_t uses = 0;
    bool isHeard = false; ///< frames were prepared since the last `FreeUnusedChunks`
    std::size_t chunkFrames = 0;

    mutable std::mutex packedLock; ///< held while decoding
    std::unique_ptr<PackedAudio> packed;
};

} // namespace engine
