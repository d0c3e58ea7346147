/*
 * Opens an SDL output for stereo floats and hands each block that SDL requests to the caller's
 * `Fill`, on SDL's audio thread. `OpenOutputDevice` returns a device only after `Open` has
 * succeeded, so its callers never get one without an id or a `SoundServer`. The destructor closes
 * the output before the members are destroyed, because the callback uses `fill` until then.
 */
#include "engine/audio/AudioDevice.h"

#include "engine/audio/SoundServer.h"
#include "engine/audio/SystemSound.h"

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
    }

    bool Open(const std::string& name, int sampleRate, int blockFrames, Fill newFill)
    {
        fill = std::move(newFill);
        if (!sound.IsReady())
            return false;

        SDL_AudioSpec wanted{};
        wanted.freq = sampleRate;
        wanted.format = AUDIO_F32SYS;
        wanted.channels = 2;
        wanted.samples = static_cast<Uint16>(blockFrames);
        wanted.userdata = this;
        wanted.callback = [](void* self, Uint8* bytes, int size) {
            // `size` counts bytes, and a stereo frame takes 8 of them: 4096 bytes are 512 frames.
            static_cast<SystemDevice*>(self)->fill(reinterpret_cast<float*>(bytes),
                                                   size / static_cast<int>(2 * sizeof(float)));
        };
        // With 0 as the last argument, SDL converts to the wanted format itself, so the callback
        // can rely on two float channels.
        id = SDL_OpenAudioDevice(name.empty() ? nullptr : name.c_str(), 0, &wanted, nullptr, 0);
        if (id == 0)
            return false;
        server.emplace(); // only now, because opening may have started the server
        // SDL opens outputs paused, so no block is requested before this.
        Pause(false);
        return true;
    }

    void Pause(bool paused) override { SDL_PauseAudioDevice(id, paused ? 1 : 0); }
    // A paused output has a status of its own and doesn't count as lost.
    bool IsLost() const override { return SDL_GetAudioDeviceStatus(id) == SDL_AUDIO_STOPPED; }
    const OutputInUse& Output() override { return server->Output(); }

private:
    const SystemSound sound;
    SDL_AudioDeviceID id = 0;
    Fill fill;
    std::optional<SoundServer> server;
};

} // namespace

bool HasOutputDevice()
{
    const SystemSound sound;
    return sound.IsReady() && SDL_GetNumAudioDevices(0) > 0;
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
