#include "tests/engine/audio/TestSounds.h"
#include "tests/engine/base/TestFolder.h"
#include "tools/songs/OggFile.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <random>

namespace engine {
namespace {

using namespace test;

/// Returns drums over a tone that sounds different at each place. Encoders write short blocks at each hit and long ones
/// between the hits.
rvx::songs::Stereo DrumsAndTone(int seconds)
{
    rvx::songs::Stereo sound(std::size_t(Mixer::SampleRate) * seconds);
    std::mt19937 random(1);
    std::uniform_real_distribution<float> noise(-0.5f, 0.5f);
    for (std::size_t i = 0; i < sound.Frames(); ++i) {
        const auto at = static_cast<float>(i);
        sound.left[i] = 0.2f * std::sin(at * (0.05f + 0.03f * std::sin(at * 1e-5f)));
        const std::size_t sinceHit = i % 17011;
        sound.right[i] = sound.left[i] + noise(random) * std::exp(-static_cast<float>(sinceHit) / 600);
    }
    return sound;
}

/// Plays a file and a plain decode of the same file in the same way, and compares the sound.
struct Comparison {
    Mixer mixers[2];
    MixerRecorder heard[2]{MixerRecorder(mixers[0]), MixerRecorder(mixers[1])};
    SoundSource sources[2]{SoundSource(mixers[0]), SoundSource(mixers[1])};

    explicit Comparison(const std::string& path)
    {
        const auto plain = rvx::songs::ReadOgg(path);
        const auto clip = AudioClip::Load(path);
        if (!plain || !clip)
            throw std::runtime_error(plain ? clip.Message() : plain.Message());
        std::vector<float> samples;
        for (std::size_t i = 0; i < plain->Frames(); ++i)
            samples.insert(samples.end(), {plain->left[i], plain->right[i]});
        sources[0].SetClip(*clip);
        sources[1].SetClip(AudioClip::FromSamples("plain", Mixer::SampleRate, 2, std::move(samples)));
        EXPECT_EQ(sources[0].Clip()->Frames(), sources[1].Clip()->Frames()) << path;
        Both([](SoundSource& source) { source.Play(); });
    }

    template<class F> void Both(F command) { command(sources[0]), command(sources[1]); }

    /// Plays on for some seconds. Returns the greatest difference between two samples in that time.
    float Differs(double seconds)
    {
        float most = 0;
        for (int i = 0; i < 2; ++i) {
            heard[i].samples.clear();
            mixers[i].Advance(seconds);
        }
        for (std::size_t i = 0; i < heard[1].samples.size(); ++i)
            most = std::max(most, std::abs(heard[0].samples.at(i) - heard[1].samples[i]));
        return most;
    }
};

constexpr float SameSample = 1e-4f; // clips store 16 bits per sample

TEST(Music, SoundsLikeAPlainDecodeOfItsFile)
{
    TestFolder folder;
    const std::string path = folder / "drums.ogg";
    ASSERT_TRUE(rvx::songs::WriteOgg(path, DrumsAndTone(40), 4));

    Comparison music(path);
    for (int second = 0; second < 40; ++second)
        ASSERT_LT(music.Differs(1), SameSample) << "played without seeking, in second " << second;

    std::mt19937 random(2);
    std::uniform_real_distribution<double> anywhere(0, 39);
    music.Both([](SoundSource& source) { source.Play(); });
    for (int i = 0; i < 400; ++i) {
        const double place = anywhere(random);
        music.Both([&](SoundSource& source) { source.SetTime(place); });
        ASSERT_LT(music.Differs(0.05), SameSample) << "after a seek to " << place;
    }
    for (float speed : {0.5f, 0.9f, 1.25f, 2.0f}) {
        music.Both([&](SoundSource& source) { source.SetTime(3), source.SetPitch(speed); });
        ASSERT_LT(music.Differs(5), SameSample) << "at speed " << speed;
    }
}

/// In files of a single Ogg page, the stated start time of the sound is a little too late.
TEST(Music, ShortSoundsBeginAtOnce)
{
    TestFolder folder;
    const std::string path = folder / "click.ogg";
    rvx::songs::Stereo click(4000);
    click.left[0] = click.right[0] = 0.9f;
    ASSERT_TRUE(rvx::songs::WriteOgg(path, click, 8));
    const auto clip = AudioClip::Load(path);
    ASSERT_TRUE(clip) << clip.Message();
    EXPECT_EQ((*clip)->Frames(), 4000);
    const std::vector<float> samples = (*clip)->Samples();
    EXPECT_EQ(std::ranges::max_element(samples) - samples.begin(), 0);
}

} // namespace
} // namespace engine
