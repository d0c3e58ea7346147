/*
 * Drives a mixer by hand and compares its output with the expected samples. Each test sets up
 * sources, advances the mixer by frames of 1/60 second, which are 800 samples at 48000 per second,
 * and looks at what the recorder heard. Most clips are staircases whose value tells the frame it
 * came from, so a wrong position shows up as a wrong sample. Commands take effect in the next
 * advance, while the reported time changes at once. Positions in the recording count from the
 * start of the test, so they include frames in which nothing played.
 */
#include "tests/engine/audio/TestSounds.h"
#include "tests/engine/base/TestFolder.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <gtest/gtest.h>

namespace engine {
namespace {

using namespace test;

constexpr double Frame = 1.0 / 60; // 800 samples
// Samples over which a change of volume is spread. From this many samples after the change, the
// new volume holds exactly.
constexpr int Ramp = 128;

class MixerTest : public testing::Test {
protected:
    // Must come first: the recorder and the source are bound to it, and members are destroyed in
    // reverse order.
    Mixer mixer;
    MixerRecorder heard{mixer};
    SoundSource source{mixer};

    void Run(int frames)
    {
        for (int i = 0; i < frames; ++i)
            mixer.Advance(Frame);
    }
};

TEST_F(MixerTest, PlaysSampleForSampleAndTellsTheTimeExactly)
{
    source.SetClip(Staircase(48000));
    source.Play();
    EXPECT_EQ(source.Time(), 0);
    for (int i = 1; i <= 30; ++i) {
        Run(1);
        // Time follows the samples that were put out: after the second frame it is 1600 / 48000.
        ASSERT_DOUBLE_EQ(source.Time(), i * 800 / 48000.0);
    }
    for (int i = 0; i < heard.Frames(); ++i)
        ASSERT_EQ(heard.Left(i), StairOf(i));
    EXPECT_EQ(heard.Frames(), 24000);
}

TEST_F(MixerTest, TheFrameRateChangesNeitherSoundNorTime)
{
    std::vector<float> reference;
    // At 144 and 7 frames per second, a frame isn't a whole number of samples (48000 / 144 =
    // 333.3). The mixer has to carry the rest over, or the recordings would differ in length. The
    // first rate provides the reference.
    for (int rate : {30, 60, 144, 7}) {
        Mixer other;
        MixerRecorder output(other);
        SoundSource song(other);
        song.SetClip(Staircase(44100 * 4, 44100));
        song.SetPitch(1.1f);
        song.Play();
        for (int i = 0; i < rate * 3; ++i)
            other.Advance(1.0 / rate);
        // The expected time uses 1.1f because the float differs slightly from 1.1. Three seconds
        // at this pitch take 3.3 of the clip's 4 seconds, so it doesn't end.
        EXPECT_NEAR(song.Time(), 3 * static_cast<double>(1.1f), 1e-6) << rate;
        if (reference.empty())
            reference = output.samples;
        ASSERT_EQ(output.samples.size(), reference.size());
        for (std::size_t i = 0; i < reference.size(); ++i)
            ASSERT_NEAR(output.samples[i], reference[i], 1e-5) << i << " at " << rate;
    }
}

TEST_F(MixerTest, OneVolumeHoldsForAllWithoutAClick)
{
    source.SetClip(Staircase(48000));
    source.Play();
    Run(1);
    mixer.SetVolume(0.5f);
    Run(1);
    EXPECT_EQ(heard.Left(799), StairOf(799));
    // Halfway through the ramp from 1 to 0.5, the volume is 0.75.
    EXPECT_NEAR(heard.Left(800 + Ramp / 2), StairOf(800 + Ramp / 2) * 0.75f, 1e-4);
    EXPECT_EQ(heard.Left(800 + Ramp), StairOf(800 + Ramp) / 2);
}

TEST_F(MixerTest, NothingIsLouderThanThePlayerWantsIt)
{
    source.SetClip(AudioClip::FromSamples("noise", Mixer::SampleRate, 1, std::vector<float>(48000, 0.5f)));
    source.SetVolume(1e6f);
    source.Play();
    mixer.SetVolume(0.1f);
    Run(10);
    // The sum must be limited before the mixer's volume is applied. In the other order, 0.5 * 1e6
    // * 0.1 would be limited to about 1 and not to 0.1.
    EXPECT_NEAR(heard.samples.back(), 0.1f, 0.01f);
}

TEST_F(MixerTest, DataCantAskForAnySpeed)
{
    // Writes the field directly instead of calling SetPitch, so the limit must hold where the
    // pitch is used. At the highest speed of 64, one frame takes 64 / 60 = 1.07 seconds of the
    // two-second clip.
    struct Hasty : SoundSource {
        explicit Hasty(Mixer& mixer) : SoundSource(mixer) { pitch = 1e9f; }
    } hasty(mixer);
    hasty.SetClip(Staircase(48000 * 2));
    hasty.Play();
    Run(1);
    EXPECT_NEAR(hasty.Time(), 64 * Frame, 1e-6);
}

TEST_F(MixerTest, PauseHoldsSeekShowsAtOnceAndPlayGoesOn)
{
    source.SetClip(Staircase(48000));
    source.Play();
    Run(3);
    source.Pause();
    double paused = source.Time();
    Run(5);
    EXPECT_EQ(source.Time(), paused);
    EXPECT_FALSE(source.IsPlaying());
    EXPECT_EQ(heard.Left(5000), 0);

    source.Play();
    Run(1);
    EXPECT_DOUBLE_EQ(source.Time(), paused + 800 / 48000.0);
    // The recording is 8 frames long when playback goes on, but the clip only 3. The fade at the
    // start is skipped, as the volume is exact only after it.
    EXPECT_EQ(heard.Left(8 * 800 + Ramp + 10), StairOf(3 * 800 + Ramp + 10));

    EXPECT_DOUBLE_EQ(source.SetTime(0.5), 0.5);
    EXPECT_DOUBLE_EQ(source.Time(), 0.5);
    Run(1);
    EXPECT_DOUBLE_EQ(source.Time(), 0.5 + 800 / 48000.0);
    EXPECT_DOUBLE_EQ(source.SetTime(99), 1) << "clamped to the length";
    EXPECT_EQ(source.SetTime(-1), 0);
}

TEST_F(MixerTest, TimeSetBeforePlaySurvivesItAndStartsNothing)
{
    source.SetClip(Staircase(48000));
    source.SetTime(0.25);
    Run(2);
    EXPECT_FALSE(source.IsPlaying());
    EXPECT_DOUBLE_EQ(source.Time(), 0.25);
    source.Play();
    Run(1);
    // 0.25 seconds are clip frame 12000. The two idle frames put out 1600 samples of silence, so
    // recorded sample 1600 + 400 is clip frame 12400.
    EXPECT_EQ(heard.Left(1600 + 400), StairOf(12400));
    source.Stop();
    EXPECT_EQ(source.Time(), 0);
    source.Play();
    source.SetClip(Staircase(100));
    EXPECT_FALSE(source.IsPlaying()) << "a new clip must not start by itself";
}

TEST_F(MixerTest, TheEndStopsAtZeroAndSaysSo)
{
    source.SetClip(Staircase(1000));
    source.Play();
    Run(1);
    EXPECT_TRUE(source.IsPlaying());
    EXPECT_FALSE(source.EndedByItself());
    // The clip's last 200 samples lie in this frame, so it ends in the middle of it.
    Run(1);
    EXPECT_FALSE(source.IsPlaying());
    EXPECT_TRUE(source.EndedByItself());
    EXPECT_EQ(source.Time(), 0);
    EXPECT_EQ(heard.Left(999), StairOf(999));
    EXPECT_EQ(heard.Left(1000), 0);
    source.Play();
    // Play clears the mark, so it tells only about the latest playback.
    EXPECT_FALSE(source.EndedByItself());
    Run(1);
    // Two frames are 1600 samples. The new start must begin at the next sample, not where the clip
    // ended.
    EXPECT_EQ(heard.Left(1600), StairOf(0)) << "the clip must start from its beginning";
}

TEST_F(MixerTest, TwoTracksStayLockedWhateverHappens)
{
    SoundSource voice(mixer);
    source.SetClip(Staircase(48000 * 20, 44100));
    voice.SetClip(Staircase(48000 * 20, 44100));
    voice.SetVolume(-1); // both tracks cancel each other out as long as they play in step
    auto both = [&](auto command) { command(source), command(voice); };
    both([](SoundSource& s) { s.Play(); });
    for (int i = 0; i < 60; ++i) {
        // Steps of one to three frames make the commands fall at uneven distances. The whole run
        // stays well inside the clip, so neither track ends.
        Run(1 + i % 3);
        if (i % 5 == 1)
            both([](SoundSource& s) { s.Pause(); });
        if (i % 5 == 2)
            both([](SoundSource& s) { s.Play(); });
        if (i % 5 == 3)
            both([i](SoundSource& s) { s.SetPitch(0.5f + 0.02f * i); });
        if (i % 5 == 4)
            both([i](SoundSource& s) { s.SetTime(i * 0.1234); });
        // Compared for equality on purpose: the smallest drift between the tracks would be heard.
        ASSERT_EQ(source.Time(), voice.Time());
    }
    for (int i = 0; i < heard.Frames(); ++i)
        ASSERT_EQ(heard.Left(i), 0) << i;
}

TEST_F(MixerTest, LoopsWithoutASeam)
{
    source.SetClip(Staircase(1000));
    source.SetLoop(true);
    source.Play();
    Run(4);
    for (int i = 0; i < heard.Frames(); ++i)
        ASSERT_EQ(heard.Left(i), StairOf(i % 1000));
    // Four frames are 3200 samples: three rounds of 1000 and 200 samples of the fourth.
    EXPECT_DOUBLE_EQ(source.Time(), 200 / 48000.0);
    source.SetLoop(false);
    Run(2);
    EXPECT_TRUE(source.EndedByItself()) << "playback must end with the clip after looping was switched off";
}

/// Layered music starts a new clip in each round. The new clip begins with the sound that still rings at the end of the
/// clip before, so it must not fade in.
TEST_F(MixerTest, AClipThatFollowsAnotherGoesOnWhereThatOneRings)
{
    // Each clip is longer than the 1600 samples a round plays, so it is still sounding when the
    // next one replaces it.
    auto ring = [] { return AudioClip::FromSamples("ring", 48000, 1, std::vector<float>(4800, 0.25f)); };
    for (int round = 0; round < 3; ++round) {
        source.SetClip(ring());
        source.Play();
        Run(2);
    }
    for (int i = 0; i < Ramp; ++i) // only the first clip fades in, because nothing played before it
        ASSERT_NEAR(heard.Left(i), 0.25f * static_cast<float>(i) / Ramp, 1e-4f) << i;
    for (int i = Ramp; i < heard.Frames(); ++i)
        ASSERT_NEAR(heard.Left(i), 0.25f, 1e-4f) << i;
}

TEST_F(MixerTest, StretchesPlayAndLoopBetweenFramesOfTheClip)
{
    source.SetClip(Staircase(48000));
    source.SetLoop(true);
    // The end is exclusive, so 5000 to 5300 gives 300 samples. Without loop points, a stretch
    // plays once even if the source loops.
    source.PlayStretch(5000, 5300);
    Run(1);
    EXPECT_EQ(heard.Left(0), StairOf(5000));
    EXPECT_EQ(heard.Left(299), StairOf(5299));
    EXPECT_EQ(heard.Left(300), 0);
    EXPECT_TRUE(source.EndedByItself());
    source.Play();
    // 70 frames are 56000 samples, more than the clip's 48000, so it can only still play if it
    // loops.
    Run(70);
    EXPECT_TRUE(source.IsPlaying()) << "Play must loop the whole clip again";
    source.Stop();
    Run(1);
    // The frame before lets the stopped sound fade out. From here on, positions count from zero
    // again.
    heard.samples.clear();

    // Plays from 5000 and then repeats 5100 to 5200. Sample 200 is the first repeated one, and
    // sample 1000 lies nine rounds later at the same place.
    source.PlayStretch(5000, 9000, 5100, 5200);
    Run(2);
    EXPECT_EQ(heard.Left(199), StairOf(5199));
    EXPECT_EQ(heard.Left(200), StairOf(5100));
    EXPECT_EQ(heard.Left(1000), StairOf(5100));
    EXPECT_TRUE(source.IsPlaying());
    source.Stop();
    source.Play();
    Run(1);
    EXPECT_EQ(heard.Left(1600 + 200), StairOf(200)) << "Play must start the whole clip from its beginning";
}

TEST_F(MixerTest, OneShotsCountAsPlayingAndFollowTheVolume)
{
    source.SetClip(Staircase(48000));
    source.PlayOneShot(AudioClip::FromSamples("flat", 48000, 1, std::vector<float>(2000, 0.5f)), 0.5f);
    source.PlayOneShot(nullptr);
    EXPECT_TRUE(source.IsPlaying());
    Run(1);
    EXPECT_EQ(source.Time(), 0) << "one-shots must not start the source's own clip";
    // The clip's 0.5 times the one-shot's own volume of 0.5.
    EXPECT_FLOAT_EQ(heard.Left(0), 0.25f);
    source.SetVolume(0.5f);
    Run(1);
    // The source's volume also applies to one-shots that already sound: 0.25 * 0.5.
    EXPECT_FLOAT_EQ(heard.Left(1599), 0.125f);
    // The one-shot has 2000 samples, so it ends in this third frame.
    Run(1);
    EXPECT_FALSE(source.IsPlaying());

    source.PlayOneShot(Staircase(48000));
    Run(1);
    source.Stop();
    EXPECT_FALSE(source.IsPlaying());
    Run(1);
    // Stop also ends one-shots, with a fade that is over after the ramp.
    EXPECT_EQ(heard.Left(3200 + Ramp), 0);
}

TEST_F(MixerTest, NothingThatIsAskedClicks)
{
    std::vector<float> tone = Sine(48000 * 10, 100.0 / 48000); // neighbouring samples differ by at most 0.0066
    source.SetClip(AudioClip::FromSamples("tone", 48000, 1, tone));
    source.Play();
    // On the heap, so that it can be destroyed below while its one-shot still sounds. That must
    // not click either.
    auto quiet = std::make_unique<SoundSource>(mixer);
    quiet->PlayOneShot(source.Clip(), 0.2f);
    for (int i = 0; i < 40; ++i) {
        Run(1);
        // One command comes before each following frame. A pause is thus heard for one frame
        // before Play goes on.
        switch (i % 6) {
        case 0:
            source.SetTime(0.1 * i + 0.0037);
            break;
        case 1:
            source.SetVolume(i % 4 ? 1 : 0.2f);
            break;
        case 2:
            source.Pause();
            break;
        case 3:
            source.Play();
            break;
        case 4:
            source.SetPitch(1 + 0.01f * i);
            break;
        case 5:
            source.Stop(), source.SetTime(1.234), source.Play();
            break;
        }
        if (i == 20)
            quiet.reset();
    }
    // Without a fade, a jump within the tone could be as large as 1, from -0.5 to 0.5. The limit
    // leaves room for the tone itself, the second source and the ramps.
    for (int i = 1; i < heard.Frames(); ++i)
        ASSERT_LT(std::abs(heard.Left(i) - heard.Left(i - 1)), 0.025f) << i;
}

TEST_F(MixerTest, LoudSumsAreTurnedDownNotCut)
{
    std::vector<float> tone = Sine(48000, 500.0 / 48000, 0.9f);
    auto clip = AudioClip::FromSamples("tone", 48000, 1, tone);
    // Four copies add up to a peak of 3.6, far above the allowed 1.
    for (int i = 0; i < 4; ++i)
        source.PlayOneShot(clip);
    Run(30);
    double energy = 0, likeness = 0, toneEnergy = 0;
    // Skips the first tenth of a second, in which the level may still settle.
    for (int i = 4800; i < 24000; ++i) {
        ASSERT_LE(std::abs(heard.Left(i)), 1);
        energy += heard.Left(i) * heard.Left(i);
        toneEnergy += tone[i] * tone[i];
        likeness += heard.Left(i) * tone[i];
    }
    // This correlation ignores the level, so turning the sum down leaves it at 1, while cutting
    // off the peaks would change the shape and lower it.
    EXPECT_GT(likeness / std::sqrt(energy * toneEnergy), 0.999) << "the tone must not be distorted";
}

TEST_F(MixerTest, ResamplesCleanly)
{
    struct Case {
        int sampleRate;
        float pitch;
        double hertz; // frequency of the tone in the clip
        float expected;
    };
    // The last two tones are too high for the output. Without a filter, they would be heard as lower tones (aliasing).
    for (Case c : {Case{44100, 1, 1000, 0.5f},
                   {44100, 1, 12000, 0.5f},
                   {22050, 1, 5000, 0.5f},
                   {48000, 0.5f, 9000, 0.5f},
                   {48000, 2, 4000, 0.5f},
                   {48000, 2, 19000, 0},
                   {44100, 4, 15000, 0}}) {
        Mixer other;
        MixerRecorder output(other);
        SoundSource player(other);
        player.SetClip(AudioClip::FromSamples("tone", c.sampleRate, 1, Sine(c.sampleRate * 4, c.hertz / c.sampleRate)));
        player.SetPitch(c.pitch);
        player.Play();
        other.Advance(0.5);
        // The tone's advance per output sample. A tone of 4000 Hz at pitch 2 is expected at 8000
        // Hz. The expected sine starts at 0, so a delay from resampling would count as noise as
        // well.
        double phase = 2 * M_PI * c.hertz * c.pitch / 48000, noise = 0;
        for (int i = 2000; i < 20000; ++i)
            noise += std::pow(output.Left(i) - c.expected * std::sin(phase * i), 2);
        // Noise relative to the power of a sine of amplitude 0.5, which is 0.5 * 0.5 / 2 = 0.125,
        // averaged over the 18000 samples. The tiny addend keeps the logarithm finite. Where
        // silence is expected, whatever is heard counts as noise.
        double decibels = 10 * std::log10(noise / 18000 / 0.125 + 1e-12);
        EXPECT_LT(decibels, c.expected > 0 ? -55 : -40)
            << "sample rate " << c.sampleRate << ", pitch " << c.pitch << ", tone of " << c.hertz << " Hz";
    }
}

TEST_F(MixerTest, BeyondSixtyFourVoicesTheOldestOneShotGivesWay)
{
    source.SetClip(AudioClip::FromSamples("song", 48000, 1, std::vector<float>(48000, 0.25f)));
    source.Play();
    auto tiny = AudioClip::FromSamples("tiny", 48000, 1, std::vector<float>(48000, 0.001f));
    for (int i = 0; i < 100; ++i)
        source.PlayOneShot(tiny);
    Run(1);
    // 64 voices are the song and 63 one-shots, together 0.313. The song started first but must
    // stay, because only one-shots give way.
    EXPECT_NEAR(heard.Left(700), 0.25f + 63 * 0.001f, 1e-4);
}

TEST_F(MixerTest, KeepsLoopsDecodedWhileTheyAreHeard)
{
    constexpr int Rate = Mixer::SampleRate;
    const AudioClipRef loop =
        *AudioClip::Decode("loop", Encode("ogg", "libvorbis", Rate, Stereo(Sine(Rate * 10, 0.01))));
    // Reads in the middle of the loop without preparing it, so it tells whether that place is
    // decoded at the moment.
    const auto isDecoded = [&] {
        std::vector<float> part(200);
        return loop->Read(Rate * 5, 100, part.data());
    };
    source.SetClip(loop);
    source.SetLoop(true);
    source.Play();
    for (int second = 1; second <= 100; ++second) {
        mixer.Advance(1);
        // The place at second 5 has been heard by then. It must stay decoded through all later
        // rounds, not only while playback is near it.
        ASSERT_TRUE(second < 6 || isDecoded()) << second;
    }
    // A clip that isn't heard for a minute must give its decoded sound back.
    source.Pause();
    for (int second = 0; second < 60; ++second)
        mixer.Advance(1);
    EXPECT_FALSE(isDecoded());
    source.SetTime(5);
    source.Resume();
    mixer.Advance(1);
    EXPECT_TRUE(isDecoded());
    // Rate interleaved samples are the last half second. The loop must really be heard again, not
    // just be decoded.
    EXPECT_GT(*std::max_element(heard.samples.end() - Rate, heard.samples.end()), 0.4f);
}

TEST_F(MixerTest, RecordsWhatItPutsOut)
{
    const TestFolder folder;
    const std::string path = folder / "recording.wav";
    mixer.StartRecording(path);
    source.SetClip(Staircase(48000));
    source.Play();
    Run(10);
    // The file appears only when the recording is stopped.
    EXPECT_FALSE(std::filesystem::exists(path));
    EXPECT_TRUE(mixer.StopRecording());
    auto clip = AudioClip::Load(path);
    ASSERT_TRUE(clip) << clip.Message();
    EXPECT_EQ((*clip)->Frames(), 8000);
    EXPECT_NEAR((*clip)->Samples()[2 * 5000], StairOf(5000), 1e-4);

    // The parent of this path is a file, so it can't be created. The failure is reported by
    // StopRecording.
    mixer.StartRecording(path + "/below-a-file.wav");
    EXPECT_FALSE(mixer.StopRecording());
}

} // namespace
} // namespace engine
