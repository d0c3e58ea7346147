/// A piece of sound: effects lie decoded in memory, music and loops packed, to be decoded a little ahead of who plays
/// them.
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

/// May be loaded on any thread. The same clip may be played by many sources at once; two clips are the same sound
/// only when they are the same object.
class AudioClip {
public:
    static constexpr double WholeSeconds = 30; ///< up to here a clip is decoded whole while it is played

    /// The format is found from the data, never from the name. Padding that encoders put around a sound is dropped.
    static Result<AudioClipRef> Load(const std::string& path);
    static Result<AudioClipRef> Decode(std::string name, std::string_view file);
    /// From finished samples: `channels` (1 or 2) values for each frame.
    static AudioClipRef FromSamples(std::string name, int sampleRate, int channels, std::vector<float> samples);
    ~AudioClip();

    const std::string& Name() const { return name; }
    int SampleRate() const { return sampleRate; }
    int Channels() const { return channels; }
    std::int64_t Frames() const { return frames; }
    double Length() const { return static_cast<double>(frames) / sampleRate; }

    /// All frames, `Channels()` values each. Decodes a long clip from end to end: for workers.
    std::vector<float> Samples() const;

    /// Gives the memory back. The clip keeps its length, and whoever still plays it plays silence.
    void Unload();
    bool IsLoaded() const;

    /// Decodes what is missing of a stretch, so that `Read` has it at once. Never called by the audio thread.
    void Prepare(std::int64_t first, std::int64_t count);
    /// Unless somebody has prepared a stretch since the last call, only the beginning stays decoded, and this is true.
    bool ForgetUnheard();
    /// Copies frames as stereo. Silence before the clip, after it, and where nothing is prepared (then it says false).
    bool Read(std::int64_t first, int count, float* stereo) const;

private:
    /// Sixteen bits for each value, in steps that fit the loudest one: half the memory, and nothing that one hears.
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

    mutable std::mutex chunksLock; ///< held for moments only, since the audio thread takes it
    mutable std::vector<Chunk> chunks;
    mutable std::uint64_t uses = 0;
    bool isHeard = false; ///< since the last `ForgetUnheard`
    std::size_t chunkFrames = 0;

    mutable std::mutex packedLock; ///< held while decoding
    std::unique_ptr<PackedAudio> packed;
};

} // namespace engine
