/// Compresses sound into a file while it comes. What has begun but not ended well leaves no file.
#pragma once

#include "engine/base/Result.h"

#include <memory>
#include <string>

namespace engine {

enum class SoundCodec { Aac, Amr, Vorbis };

struct SoundFormat {
    SoundCodec codec = SoundCodec::Aac;
    int sampleRate = 44100, channels = 1, bitRate = 128000;
};

class SoundFile {
public:
    static Result<std::unique_ptr<SoundFile>> Create(const std::string& path, const SoundFormat& format);
    ~SoundFile();

    /// The channels in turn. What goes wrong is told by Finish.
    void Write(const float* samples, int frames);
    Outcome Finish();

private:
    struct Encoder;

    SoundFile();

    std::unique_ptr<Encoder> encoder;
};

} // namespace engine
