/// Compresses sound and writes it to a file while it is recorded. If the file isn't finished successfully, it is
/// deleted.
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

    /// Adds frames, with the values of all channels together in each frame. Errors are returned by Finish.
    void Write(const float* samples, int frames);
    Outcome Finish();

private:
    struct Encoder;

    SoundFile();

    std::unique_ptr<Encoder> encoder;
};

} // namespace engine
