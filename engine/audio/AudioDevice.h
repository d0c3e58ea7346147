/// The system's sound outputs. An open one asks for blocks of samples on a thread of its own.
#pragma once

#include "engine/base/Result.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {

/// The numbers that phones give to kinds of outputs.
enum class OutputType {
    Unknown = 0,
    Speaker = 2,
    Headphones = 4,
    BluetoothCall = 7,
    BluetoothMusic = 8,
    Screen = 9,
    Usb = 11
};

struct OutputDevice {
    std::string name;
    OutputType type;
};

/// Asks the system, which may take a while: not for every frame. Empty when there is no sound at all.
std::vector<OutputDevice> ListOutputDevices();
OutputType OutputTypeOf(const std::string& deviceName);
/// Whether outputs came or went since the last question. Noticed only while one is open.
bool OutputDevicesChanged();

class AudioDevice {
public:
    /// Runs on the device's thread.
    using Fill = std::function<void(float* stereo, int frames)>;

    virtual ~AudioDevice() = default; ///< `Fill` is never called again
    virtual void Pause(bool paused) = 0;
    virtual bool IsLost() const = 0;
};

/// No name: the system's own choice. Runs at once.
Result<std::unique_ptr<AudioDevice>> OpenOutputDevice(const std::string& name, int sampleRate, int blockFrames,
                                                      AudioDevice::Fill fill);

} // namespace engine
