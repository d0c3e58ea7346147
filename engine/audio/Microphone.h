/// Records what the microphone hears into a file, until it is stopped.
#pragma once

#include "engine/audio/SoundFile.h"
#include "engine/audio/SystemSound.h"

#include <cstdint>
#include <optional>

namespace engine {

class Microphone {
public:
    /// Starts a recording. After `longestMs` milliseconds, further sound is ignored; 0 means no limit.
    static Result<std::unique_ptr<Microphone>> Record(const std::string& path, const SoundFormat& format,
                                                      int longestMs);
    /// Deletes the file, unless Stop has succeeded.
    ~Microphone();

    /// Ends the recording. If this succeeds, the file is complete.
    Outcome Stop();

private:
    Microphone() = default;
    Outcome Open(const SoundFormat& format);
    void Close();
    void Take(const float* samples, int frames); ///< called on the device's thread

    std::unique_ptr<SoundFile> file;
    int channels = 1;
    int64_t framesLeft = 0;
    uint32_t device = 0;
    std::optional<SystemSound> sound;
};

} // namespace engine
