/*
 * Passes blocks from SDL's recording thread to a `SoundFile`. `Record` creates the file and sets
 * the limit before it opens the device, because `Take` may run as soon as the device is unpaused.
 * `Close` comes before the file is finished or destroyed, so that no block arrives during that.
 */
#include "engine/audio/Microphone.h"

#include <SDL.h>
#include <algorithm>
#include <limits>

namespace engine {

Result<std::unique_ptr<Microphone>> Microphone::Record(const std::string& path, const SoundFormat& format,
                                                       int longestMs)
{
    Result<std::unique_ptr<SoundFile>> file = SoundFile::Create(path, format);
    if (!file)
        return Error{file.Message()};
    std::unique_ptr<Microphone> microphone(new Microphone);
    microphone->file = std::move(*file);
    microphone->channels = format.channels;
    // Multiplies in 64 bits, so that long limits don't overflow: 2500 ms at 48000 Hz are 120000
    // frames.
    microphone->framesLeft =
        longestMs > 0 ? int64_t(longestMs) * format.sampleRate / 1000 : std::numeric_limits<int64_t>::max();
    if (Outcome opened = microphone->Open(format); !opened)
        return Error{opened.Message()};
    return microphone;
}

Microphone::~Microphone() { Close(); }

Outcome Microphone::Open(const SoundFormat& format)
{
    sound.emplace();
    SDL_AudioSpec wanted{};
    wanted.freq = format.sampleRate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = Uint8(format.channels);
    wanted.samples = 1024;
    wanted.userdata = this;
    wanted.callback = [](void* self, Uint8* bytes, int size) {
        auto& microphone = *static_cast<Microphone*>(self);
        microphone.Take(reinterpret_cast<float*>(bytes), size / int(sizeof(float)) / microphone.channels);
    };
    if (sound->IsReady())
        device = SDL_OpenAudioDevice(nullptr, 1, &wanted, nullptr, 0);
    if (device == 0)
        return Error{std::string("no microphone: ") + SDL_GetError()};
    SDL_PauseAudioDevice(device, 0);
    return Done{};
}

void Microphone::Close()
{
    // SDL returns from this only when the callback has ended. A second `Close`, as in the
    // destructor after `Stop`, finds 0 and skips it.
    if (device != 0)
        SDL_CloseAudioDevice(device);
    device = 0;
    sound.reset();
}

void Microphone::Take(const float* samples, int frames)
{
    // With 100 frames left, a block of 1024 adds only its first 100, and later blocks add none.
    const int taken = int(std::min<int64_t>(frames, framesLeft));
    framesLeft -= taken;
    file->Write(samples, taken);
}

Outcome Microphone::Stop()
{
    Close();
    return file->Finish();
}

} // namespace engine
