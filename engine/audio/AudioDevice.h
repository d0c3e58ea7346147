/// The system's sound outputs. An open output requests blocks of samples on a thread of its own.
#pragma once

#include "engine/base/Result.h"

#include <functional>
#include <memory>
#include <string>

namespace engine {

/// Returns true if the system has a sound output. This may take a while, so don't call it in every frame.
bool HasOutputDevice();

/// The output that the system has chosen for this program.
struct OutputInUse {
    std::string name;        ///< as the system's menus show it
    bool isWireless = false; ///< Bluetooth, which delays the sound
    bool operator==(const OutputInUse&) const = default;
};

class AudioDevice {
public:
    /// Fills a block with samples. Called on the device's thread.
    using Fill = std::function<void(float* stereo, int frames)>;

    virtual ~AudioDevice() = default; ///< `Fill` isn't called after this
    virtual void Pause(bool paused) = 0;
    virtual bool IsLost() const = 0;
    /// Returns the output in use, which may change while the device is open. Its name is empty if the system doesn't
    /// tell it.
    virtual const OutputInUse& Output()
    {
        static const OutputInUse unknown;
        return unknown;
    }
};

/// Opens an output and starts it. If the name is empty, the system chooses the output.
Result<std::unique_ptr<AudioDevice>> OpenOutputDevice(const std::string& name, int sampleRate, int blockFrames,
                                                      AudioDevice::Fill fill);

} // namespace engine
