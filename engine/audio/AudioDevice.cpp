#include "engine/audio/AudioDevice.h"

#include <SDL.h>
#include <algorithm>
#include <atomic>
#include <cctype>
#include <string_view>

namespace engine {
namespace {

std::atomic<bool> outputsChanged = false;

int WatchOutputs(void*, SDL_Event* event)
{
    if ((event->type == SDL_AUDIODEVICEADDED || event->type == SDL_AUDIODEVICEREMOVED) && !event->adevice.iscapture)
        outputsChanged = true;
    return 0;
}

class SystemDevice : public AudioDevice {
public:
    ~SystemDevice() override
    {
        if (id != 0)
            SDL_CloseAudioDevice(id);
        if (isReady) {
            SDL_DelEventWatch(WatchOutputs, nullptr);
            SDL_QuitSubSystem(SDL_INIT_AUDIO);
        }
    }

    bool Open(const std::string& name, int sampleRate, int blockFrames, Fill newFill)
    {
        fill = std::move(newFill);
        isReady = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
        if (!isReady)
            return false;
        SDL_AddEventWatch(WatchOutputs, nullptr);

        SDL_AudioSpec wanted{};
        wanted.freq = sampleRate;
        wanted.format = AUDIO_F32SYS;
        wanted.channels = 2;
        wanted.samples = static_cast<Uint16>(blockFrames);
        wanted.userdata = this;
        wanted.callback = [](void* self, Uint8* bytes, int size) {
            static_cast<SystemDevice*>(self)->fill(reinterpret_cast<float*>(bytes),
                                                   size / static_cast<int>(2 * sizeof(float)));
        };
        id = SDL_OpenAudioDevice(name.empty() ? nullptr : name.c_str(), 0, &wanted, nullptr, 0);
        if (id == 0)
            return false;
        outputsChanged = false; // opening reports every output that is there
        Pause(false);
        return true;
    }

    void Pause(bool paused) override { SDL_PauseAudioDevice(id, paused ? 1 : 0); }
    bool IsLost() const override { return SDL_GetAudioDeviceStatus(id) == SDL_AUDIO_STOPPED; }

private:
    bool isReady = false;
    SDL_AudioDeviceID id = 0;
    Fill fill;
};

} // namespace

OutputType OutputTypeOf(const std::string& deviceName)
{
    struct Word {
        std::string_view text;
        OutputType type;
    };
    // The first that fits. Calls and music go over two profiles of the same headset.
    static constexpr Word Words[] = {
        {"hands-free", OutputType::BluetoothCall}, {"handsfree", OutputType::BluetoothCall},
        {"hsp/hfp", OutputType::BluetoothCall},    {"headset_head_unit", OutputType::BluetoothCall},
        {"bluetooth", OutputType::BluetoothMusic}, {"bluez", OutputType::BluetoothMusic},
        {"a2dp", OutputType::BluetoothMusic},      {"airpods", OutputType::BluetoothMusic},
        {"buds", OutputType::BluetoothMusic},      {"hdmi", OutputType::Screen},
        {"displayport", OutputType::Screen},       {"usb", OutputType::Usb},
        {"headphone", OutputType::Headphones},     {"headset", OutputType::Headphones},
        {"speaker", OutputType::Speaker},          {"built-in", OutputType::Speaker},
        {"analog stereo", OutputType::Speaker},
    };
    std::string lower = deviceName;
    std::transform(lower.begin(), lower.end(), lower.begin(), [](unsigned char c) { return std::tolower(c); });
    for (const Word& word : Words)
        if (lower.find(word.text) != std::string::npos)
            return word.type;
    return OutputType::Unknown;
}

std::vector<OutputDevice> ListOutputDevices()
{
    std::vector<OutputDevice> devices;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0)
        return devices;
    for (int i = 0; i < SDL_GetNumAudioDevices(0); ++i)
        if (const char* name = SDL_GetAudioDeviceName(i, 0))
            devices.push_back({name, OutputTypeOf(name)});
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return devices;
}

bool OutputDevicesChanged() { return outputsChanged.exchange(false); }

Result<std::unique_ptr<AudioDevice>> OpenOutputDevice(const std::string& name, int sampleRate, int blockFrames,
                                                      AudioDevice::Fill fill)
{
    auto device = std::make_unique<SystemDevice>();
    if (!device->Open(name, sampleRate, blockFrames, std::move(fill)))
        return Error{std::string("no sound output: ") + SDL_GetError()};
    return std::unique_ptr<AudioDevice>(std::move(device));
}

} // namespace engine
