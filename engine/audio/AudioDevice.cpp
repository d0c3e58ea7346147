#include "engine/audio/AudioDevice.h"

#include "engine/audio/SoundServer.h"

#include <SDL.h>
#include <optional>

namespace engine {
namespace {

class SystemDevice : public AudioDevice {
public:
    ~SystemDevice() override
    {
        if (id != 0)
            SDL_CloseAudioDevice(id);
        if (isReady)
            SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }

    bool Open(const std::string& name, int sampleRate, int blockFrames, Fill newFill)
    {
        fill = std::move(newFill);
        isReady = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
        if (!isReady)
            return false;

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
        server.emplace(); // opening may have started it
        Pause(false);
        return true;
    }

    void Pause(bool paused) override { SDL_PauseAudioDevice(id, paused ? 1 : 0); }
    bool IsLost() const override { return SDL_GetAudioDeviceStatus(id) == SDL_AUDIO_STOPPED; }
    const OutputInUse& Output() override { return server->Output(); }

private:
    bool isReady = false;
    SDL_AudioDeviceID id = 0;
    Fill fill;
    std::optional<SoundServer> server;
};

} // namespace

bool HasOutputDevice()
{
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0)
        return false;
    const bool isThere = SDL_GetNumAudioDevices(0) > 0;
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return isThere;
}

Result<std::unique_ptr<AudioDevice>> OpenOutputDevice(const std::string& name, int sampleRate, int blockFrames,
                                                      AudioDevice::Fill fill)
{
    auto device = std::make_unique<SystemDevice>();
    if (!device->Open(name, sampleRate, blockFrames, std::move(fill)))
        return Error{std::string("no sound output: ") + SDL_GetError()};
    return std::unique_ptr<AudioDevice>(std::move(device));
}

} // namespace engine
