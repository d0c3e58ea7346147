/// The system's sound outputs. An open one asks for blocks of samples on a thread of its own.
#pragma once

#include "engine/base/Result.h"

#include <functional>
#include <memory>
#include <string>

namespace engine {

/// Asks the system, which may take a while: not for every frame.
bool HasOutputDevice();

/// What the program is heard through: of all outputs the one that the system has chosen for it.
struct OutputInUse {
    std::string name;        ///< as the system's menus show it
    bool isWireless = false; ///< over Bluetooth: it sounds late
    bool operator==(const OutputInUse&) const = default;
};

class AudioDevice {
public:
    /// Runs on the device's thread.
    using Fill = std::function<void(float* stereo, int frames)>;

    virtual ~AudioDevice() = default; ///< `Fill` is never called again
    virtual void Pause(bool paused) = 0;
    virtual bool IsLost() const = 0;
    /// It may change while the device is open. Nothing when the system doesn't say.
    virtual const OutputInUse& Output()
    {
        static const OutputInUse unknown;
        return unknown;
    }
};

/// No name: the system's own choice. Runs at once.
Result<std::unique_ptr<AudioDevice>> OpenOutputDevice(const std::string& name, int sampleRate, int blockFrames,
                                                      AudioDevice::Fill fill);

} // namespace engine
