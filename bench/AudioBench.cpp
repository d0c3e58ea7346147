#include "engine/audio/Mixer.h"
#include "engine/base/BuildFolders.h"

#include <algorithm>
#include <benchmark/benchmark.h>
#include <cmath>
#include <filesystem>

namespace engine {
namespace {

AudioClipRef Noise(double seconds, int sampleRate, int channels)
{
    std::vector<float> samples(static_cast<std::size_t>(seconds * sampleRate) * channels);
    std::uint32_t state = 1;
    for (float& sample : samples)
        sample = static_cast<float>((state = state * 1664525 + 1013904223) >> 16) / 65536 * 0.02f;
    return AudioClip::FromSamples("noise", sampleRate, channels, std::move(samples));
}

/// Mixes one second of sound on the stepped clock, at 60 frames a second. 20 ms are 2 % of one core.
void MixOneSecond(benchmark::State& state)
{
    Mixer mixer;
    AudioClipRef clip = Noise(5, 44100, 2); // not the mixer's sample rate, so that each sound must be resampled
    std::vector<std::unique_ptr<SoundSource>> sources;
    for (int i = 0; i < state.range(0); ++i) {
        auto& source = sources.emplace_back(std::make_unique<SoundSource>(mixer));
        source->SetClip(clip);
        source->SetLoop(true);
        source->SetTime(i * 0.1);
        source->Play();
    }
    for (auto _ : state)
        for (int i = 0; i < 60; ++i)
            mixer.Advance(1.0 / 60);
}
BENCHMARK(MixOneSecond)->Arg(2)->Arg(32)->Arg(64)->Unit(benchmark::kMillisecond);

/// Opens the largest song file and mixes its first samples.
void StartSong(benchmark::State& state)
{
    std::string path = ContentFolder() + "/songs", longest;
    std::uintmax_t size = 0;
    std::error_code error;
    for (auto& entry : std::filesystem::recursive_directory_iterator(path, error)) {
        bool isSound = entry.path().extension() == ".mp3" || entry.path().extension() == ".ogg";
        if (isSound && entry.file_size() > size)
            longest = entry.path(), size = entry.file_size();
    }
    if (longest.empty())
        return state.SkipWithError("the content has no songs");
    double seconds = 0;
    for (auto _ : state) {
        auto clip = AudioClip::Load(longest);
        if (!clip)
            return state.SkipWithError(clip.Message().c_str());
        Mixer mixer;
        SoundSource source(mixer);
        source.SetClip(*clip);
        source.Play();
        mixer.Advance(0.01);
        seconds = (*clip)->Length();
    }
    state.counters["song_seconds"] = seconds;
}
BENCHMARK(StartSong)->Unit(benchmark::kMillisecond);

/// Plays both tracks of a song from beginning to end on the stepped clock. Includes decoding.
void PlayWholeSong(benchmark::State& state)
{
    std::string song = ContentFolder() + "/songs/tutorial/tutorial";
    double seconds = 0;
    for (auto _ : state) {
        Mixer mixer;
        SoundSource band(mixer), voices(mixer);
        for (auto [source, name] : {std::pair{&band, "_Inst.ogg"}, {&voices, "_Voices.ogg"}}) {
            auto clip = AudioClip::Load(song + name);
            if (!clip)
                return state.SkipWithError(clip.Message().c_str());
            source->SetClip(*clip);
            source->Play();
        }
        seconds = band.Clip()->Length();
        while (!band.EndedByItself())
            mixer.Advance(1.0 / 60);
    }
    state.counters["song_seconds"] = seconds;
}
BENCHMARK(PlayWholeSong)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace engine
