/*
 * Checks that playback time runs smoothly and that the mixer copes with outputs that vanish,
 * appear or move. The clock test needs no device: it simulates the moments at which a device asks
 * for blocks and compares the clock with them. The RealTime tests run against the wall clock on a
 * dummy device, so their limits are wide enough for a busy machine. The last tests replace the
 * mixer's openOutput with a function that returns a fake device, and then drive everything through
 * Advance. Throughout, sources are changed first, the mixer is advanced or committed next, and
 * times are read last.
 */
#include "engine/audio/OutputClock.h"
#include "engine/base/SteadyClock.h"
#include "tests/engine/audio/TestSounds.h"

#include <chrono>
#include <cmath>
#include <cstdlib>
#include <gtest/gtest.h>
#include <random>
#include <thread>

namespace engine {
namespace {

using namespace test;
using namespace std::chrono_literals;

TEST(OutputClock, IsSmoothThoughTheDeviceIsNot)
{
    // Each device differs from the nominal 48000 in its own way. The one at 47950 is about 0.1%
    // slow and up to 3 ms late, which is 144 frames, six times the deviation that the clock may
    // show.
    struct Device {
        const char* name;
        double rate, jitter; // frames a second, seconds
        int burst;           // blocks that the device asks for at once
    };
    for (Device device :
         {Device{"steady", 48000, 0, 1}, {"late at times", 47950, 0.003, 1}, {"in pairs", 48030, 0.001, 2}}) {
        SCOPED_TRACE(device.name);
        OutputClock clock(48000);
        // The fixed seed gives the same delays in each run, so a failure can be repeated.
        std::mt19937 random(1);
        std::uniform_real_distribution<double> late(0, device.jitter);
        double last = 0, offset = 0, sum = 0, squares = 0;
        int count = 0;
        for (int block = 0; block < 3000; ++block) {
            // The blocks of a burst share one nominal time. With bursts of 2, blocks 4 and 5 are
            // both due at 4 * 512 / 48030 = 42.6 ms, and each then gets its own random delay.
            double asked = (block - block % device.burst) * 512 / device.rate + late(random);
            clock.OnBlock(asked, block * 512, 512);
            // The first 1000 blocks, over 10 seconds of sound, are not judged. After that, the
            // clock is read only when a burst is complete, because the time until the next request
            // begins there.
            if (block < 1000 || block % device.burst != device.burst - 1)
                continue; // the clock needs a few seconds to learn the device's rate
            // Reads the clock every 2 ms until the next burst can come at the earliest. This
            // request may itself have been late by the full jitter and the next one may be
            // punctual, hence the subtraction.
            for (double now = asked; now < asked + device.burst * 512 / device.rate - device.jitter; now += 0.002) {
                double frame = clock.FrameAt(now);
                EXPECT_GT(frame, last - 48) << "the clock went back by more than a millisecond";
                EXPECT_LT(frame, (block + 1) * 512) << "the clock is ahead of what the device has received";
                last = frame;
                // A clock that runs at the device's rate has a constant offset here. Its size is
                // just latency and isn't judged, but its spread is.
                offset = frame - now * device.rate;
                sum += offset, squares += offset * offset, ++count;
            }
        }
        // The standard deviation is the root of the mean square less the squared mean. At 48000
        // frames a second, 24 frames are half a millisecond.
        double mean = sum / count;
        EXPECT_LT(std::sqrt(squares / count - mean * mean), 24) << "the clock deviates by more than half a millisecond";
    }
}

/// Plays on SDL's dummy audio device, which asks for blocks at the right time and discards them.
class RealTime : public testing::Test {
protected:
    void SetUp() override
    {
        // SDL reads this variable when its audio starts, so it must be set before the device is
        // opened.
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        auto opened = mixer.OpenDevice();
        // A failed assertion in SetUp also skips the test's body, which would be meaningless
        // without a device.
        ASSERT_TRUE(opened) << opened.Message();
    }
    void TearDown() override { mixer.CloseDevice(); }

    Mixer mixer;
};

TEST_F(RealTime, TimeRunsEvenlyHoldsAndJumpsAtOnce)
{
    SoundSource source(mixer);
    source.SetClip(Staircase(48000 * 10));
    source.Play();
    mixer.Commit();
    double lastTime = 0, lastNow = SteadyNow(), start = lastNow;
    // Polls like a game loop for 0.7 seconds. Time may stand still between two blocks but must not
    // go back.
    while (SteadyNow() < start + 0.7) {
        std::this_thread::sleep_for(4ms);
        mixer.Advance(99); // this length is ignored, because the device's time counts
        double time = source.Time(), now = SteadyNow();
        EXPECT_GE(time, lastTime);
        // A step may exceed the time that really passed, because sound arrives in blocks: after a
        // sleep of 4 ms, up to 36 ms are accepted.
        EXPECT_LT(time - lastTime, (now - lastNow) * 1.5 + 0.03);
        lastTime = time, lastNow = now;
    }
    EXPECT_GT(lastTime, 0.4);
    EXPECT_LT(lastTime, 1.0);

    source.Pause();
    // Pausing may shift the time by one frame at most. From then on it must be exactly constant,
    // even though the device goes on asking for blocks.
    EXPECT_NEAR(source.Time(), lastTime, 1.0 / 48000);
    double paused = source.Time();
    std::this_thread::sleep_for(40ms);
    mixer.Advance(0);
    EXPECT_EQ(source.Time(), paused);

    EXPECT_DOUBLE_EQ(source.SetTime(5), 5);
    source.Play();
    mixer.Advance(0);
    // The new time must show at once, not only after the device has played what it had already
    // received.
    EXPECT_NEAR(source.Time(), 5, 0.001);
    std::this_thread::sleep_for(60ms);
    mixer.Advance(0);
    EXPECT_GT(source.Time(), 5.01);

    mixer.Hold(true);
    mixer.Advance(0);
    double held = source.Time();
    std::this_thread::sleep_for(40ms);
    // A whole second is passed in, yet the time must not change while the mixer is held.
    mixer.Advance(1);
    EXPECT_EQ(source.Time(), held);
    mixer.Hold(false);
    std::this_thread::sleep_for(60ms);
    mixer.Advance(0);
    EXPECT_GT(source.Time(), held);
}

// Plays one long track twice, the second time at volume -0.5, and jumps about in both. If they are
// in step, half of the song remains.
TEST_F(RealTime, LongTracksAreDecodedInTimeAndStayLocked)
{
    auto file = Encode("flac", "flac", 44100, Stereo(Sine(44100 * 60, 0.01)));
    SoundSource song(mixer), voice(mixer);
    double sound = 0, difference = 0;
    // SetUp has opened the device already. It is closed so that onBlock isn't replaced while
    // blocks are being delivered.
    mixer.CloseDevice();
    mixer.onBlock = [&](const float* block, int frames) {
        for (int i = 0; i < frames; ++i) {
            // The right channel is the negative of the left, so their sum stays near zero unless
            // channels are exchanged or shifted against each other.
            difference = std::max<double>(difference, std::abs(block[i * 2] + block[i * 2 + 1]));
            sound += std::abs(block[i * 2]);
        }
    };
    ASSERT_TRUE(mixer.OpenDevice());
    for (SoundSource* source : {&song, &voice}) {
        auto clip = AudioClip::Decode("track", file);
        ASSERT_TRUE(clip);
        source->SetClip(*clip);
        source->SetVolume(source == &song ? 1 : -0.5f);
    }
    for (int i = 0; i < 8; ++i) {
        for (SoundSource* source : {&song, &voice}) {
            // Rounds 2 and 5 are paused, the other six play. The jumps go up to 7 * 7.1 = 49.7
            // seconds, still within the track of 60 seconds.
            i % 3 == 2 ? source->Pause() : source->Play();
            source->SetTime(i * 7.1);
        }
        // Both sources are changed before this single Commit. The exact comparison of their times
        // below shows whether the changes took effect together.
        mixer.Commit();
        std::this_thread::sleep_for(50ms);
        mixer.Advance(0);
        EXPECT_EQ(song.Time(), voice.Time());
    }
    // Closed before the sums are read, so that no block can still add to them.
    mixer.CloseDevice();
    // Six rounds of 50 ms are about 14400 frames at 48000 a second. With a mean level near 0.16
    // they add up to about 2300, so 1000 leaves room for a slow start but not for missing sound.
    EXPECT_GT(sound, 0.1 * 10000) << "the song was not decoded in time";
    EXPECT_LT(difference, 1e-4) << "the right channel must be the negative of the left one";
}

/// An audio device that can be unplugged.
struct LosableDevice : AudioDevice {
    explicit LosableDevice(const bool& isThere) : isThere(isThere) {}
    void Pause(bool) override {}
    bool IsLost() const override { return !isThere; }
    // Refers to the test's own variable, so that changing it there unplugs a device that the mixer
    // already owns.
    const bool& isThere;
};

TEST(Mixer, ALostDeviceStopsTheSongForOneFrameThenItGoesOnSilently)
{
    Mixer mixer;
    bool isThere = true;
    AudioDevice::Fill fill;
    mixer.openOutput = [&](const std::string&, AudioDevice::Fill newFill) -> Result<std::unique_ptr<AudioDevice>> {
        if (!isThere)
            return Error{"no sound output"};
        // Keeps the mixer's callback, so that the test can ask for blocks in the device's place.
        fill = std::move(newFill);
        return std::unique_ptr<AudioDevice>(new LosableDevice(isThere));
    };
    SoundSource source(mixer);
    source.SetClip(Staircase(48000 * 10));
    std::vector<OutputChange> changes;
    mixer.onOutputChange = [&](OutputChange change) {
        changes.push_back(change);
        EXPECT_TRUE(source.IsPlaying());
    };
    ASSERT_TRUE(mixer.OpenDevice());
    source.Play();
    mixer.Commit();
    // Holds 512 frames of two samples each.
    std::array<float, 1024> block;
    fill(block.data(), 512);
    fill(block.data(), 512);
    mixer.Advance(0.1);
    double time = source.Time();

    // The Advance that notices the loss reports it and leaves the song's time as it was. From the
    // next one on, the length passed in moves the time.
    isThere = false;
    mixer.Advance(0.1);
    EXPECT_EQ(changes, std::vector{OutputChange::Lost});
    EXPECT_EQ(source.Time(), time);
    EXPECT_FALSE(mixer.HasDevice());
    mixer.Advance(0.1);
    EXPECT_NEAR(source.Time(), time + 0.1, 0.0001) << "without a device, the song must go on in time";
    EXPECT_FALSE(mixer.OpenDevice()) << "a failed OpenDevice must return an error";
}

TEST(Mixer, FindsAnOutputThatComesAfterTheStart)
{
    Mixer mixer;
    bool isThere = false;
    mixer.openOutput = [&](const std::string&, AudioDevice::Fill) -> Result<std::unique_ptr<AudioDevice>> {
        if (!isThere)
            return Error{"no sound output"};
        return std::unique_ptr<AudioDevice>(new LosableDevice(isThere));
    };
    std::vector<OutputChange> changes;
    mixer.onOutputChange = [&](OutputChange change) { changes.push_back(change); };
    EXPECT_FALSE(mixer.LacksDevice()) << "no device was requested yet";
    // The failed attempt counts as a request: the mixer now lacks a device and looks for one
    // during Advance.
    ASSERT_FALSE(mixer.OpenDevice());
    EXPECT_TRUE(mixer.LacksDevice());
    isThere = true;
    // The mixer decides when it tries again, so this loop waits for up to 10 real seconds.
    for (const double start = SteadyNow(); !mixer.HasDevice() && SteadyNow() < start + 10;
         std::this_thread::sleep_for(50ms))
        mixer.Advance(0.05);
    EXPECT_TRUE(mixer.HasDevice());
    EXPECT_FALSE(mixer.LacksDevice());
    // One change is expected in all, so the failed attempt must not have been reported.
    EXPECT_EQ(changes, std::vector{OutputChange::Changed});
}

TEST(Mixer, TellsWhenTheSoundMovesToAnotherOutput)
{
    // Static, because the member functions of a local class can't use the automatic variables of
    // the function around it.
    static OutputInUse output;
    struct MovingDevice : AudioDevice {
        void Pause(bool) override {}
        bool IsLost() const override { return false; }
        const OutputInUse& Output() override { return output; }
    };
    Mixer mixer;
    mixer.openOutput = [&](const std::string&, AudioDevice::Fill) -> Result<std::unique_ptr<AudioDevice>> {
        return std::unique_ptr<AudioDevice>(new MovingDevice);
    };
    int changes = 0;
    mixer.onOutputChange = [&](OutputChange change) {
        EXPECT_EQ(change, OutputChange::Changed);
        EXPECT_EQ(mixer.Output(), output) << "listeners must be able to ask for the new output";
        ++changes;
    };
    ASSERT_TRUE(mixer.OpenDevice());
    const OutputInUse moves[] = {{"Built-in Audio", false}, {"AB-1000", true}, {"Monitor", false}};
    for (int i = 0; i < 3; ++i) {
        output = moves[i];
        // Each output stays for three frames but must be reported once. The first one counts too,
        // as it differs from the empty output before it.
        for (int frame = 0; frame < 3; ++frame)
            mixer.Advance(0.01);
        EXPECT_EQ(changes, i + 1);
    }
    mixer.CloseDevice();
    EXPECT_EQ(mixer.Output(), OutputInUse{});
}

} // namespace
} // namespace engine
