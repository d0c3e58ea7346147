/*
 * Encodes generated sounds in several formats, decodes them again and compares the result with
 * what was sent. The test sound is a click followed by a changing tone: the click shows whether
 * the start is exact, and the tone shows whether later parts lie at their place. Other tests cover
 * long clips that are decoded in parts, damaged files and unloaded clips. Samples are interleaved
 * stereo, so an index into them is twice the frame.
 */
#include "tests/engine/audio/TestSounds.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

namespace engine {
namespace {

using namespace test;

struct Format {
    const char *container, *codec;
    int sampleRate;
    int lengthError; ///< frames by which the container may be wrong about the length
    float likeness;  ///< how much the decoded sound must resemble the original; 1 means equal
};
// Lossless formats must come back almost equal, at 0.9999. Lossy ones pass at 0.98.
constexpr Format Formats[] = {
    {"wav", "pcm_s16le", 44100, 0, 0.9999f}, {"flac", "flac", 48000, 0, 0.9999f},
    {"mp3", "libmp3lame", 44100, 0, 0.98f},  {"ogg", "libvorbis", 44100, 0, 0.98f},
    {"opus", "libopus", 48000, 0, 0.98f},    {"ipod", "aac", 44100, 44, 0.98f},
    {"adts", "aac", 44100, 1024, 0.98f},     {"webm", "libopus", 48000, 480, 0.98f},
};

/// Returns a click in the first frame, silence, then a tone whose pitch rises and falls, so that each place sounds
/// different.
std::vector<float> ClickAndTone(int frames)
{
    std::vector<float> samples(frames);
    // Frames 1 to 1999 stay zero, so nothing near the click can be mistaken for it.
    for (int i = 2000; i < frames; ++i)
        samples[i] = 0.4f * static_cast<float>(std::sin(i * (0.05 + 0.03 * std::sin(i * 0.0001))));
    samples[0] = 0.9f;
    return samples;
}

/// Returns 1 if both sounds are equal except for their volume, 0 if they have nothing in common.
float Likeness(const float* a, const float* b, std::size_t count)
{
    // This is the normalized correlation. For {1, 2} and {2, 4}, ab is 10, aa is 5 and bb is 20,
    // so the result is 10 / sqrt(100) = 1. If one sound is all zeros, the result is NaN, which
    // fails each EXPECT_GT.
    double ab = 0, aa = 0, bb = 0;
    for (std::size_t i = 0; i < count; ++i) {
        ab += a[i] * b[i];
        aa += a[i] * a[i];
        bb += b[i] * b[i];
    }
    return static_cast<float>(ab / std::sqrt(aa * bb));
}

class EveryFormat : public testing::TestWithParam<Format> {};
// The container becomes part of the test's name, so it must be unique in Formats and consist of
// letters and digits.
INSTANTIATE_TEST_SUITE_P(Audio, EveryFormat, testing::ValuesIn(Formats),
                         [](auto& test) { return std::string(test.param.container); });

TEST_P(EveryFormat, DecodesEveryFrameAtItsPlace)
{
    const Format& format = GetParam();
    std::vector<float> sent = Stereo(ClickAndTone(format.sampleRate * 2 + 123));
    auto clip = AudioClip::Decode("two seconds", Encode(format.container, format.codec, format.sampleRate, sent));
    ASSERT_TRUE(clip) << clip.Message();

    EXPECT_EQ((*clip)->SampleRate(), format.sampleRate);
    EXPECT_NEAR((*clip)->Frames(), sent.size() / 2, format.lengthError);
    std::vector<float> got = (*clip)->Samples();
    // Searches the first 1000 frames. max_element returns the first of equal samples, so the left
    // channel wins if both are equally loud.
    auto loudest = std::max_element(got.begin(), got.begin() + 2000);
    EXPECT_EQ(loudest - got.begin(), 0) << "the click isn't in the first frame";
    // Sample 4000 is frame 2000, where the tone begins. The comparison covers 1.5 seconds, and a
    // shift in time would lower the likeness.
    EXPECT_GT(Likeness(got.data() + 4000, sent.data() + 4000, format.sampleRate * 3), format.likeness);
}

TEST_P(EveryFormat, LongClipsReadTheSameFromAnyPlace)
{
    const Format& format = GetParam();
    std::vector<float> sent = Stereo(ClickAndTone(format.sampleRate * 40));
    auto loaded = AudioClip::Decode("forty seconds", Encode(format.container, format.codec, format.sampleRate, sent));
    ASSERT_TRUE(loaded) << loaded.Message();
    AudioClip& clip = **loaded;
    std::vector<float> whole = clip.Samples();

    constexpr int Count = 5000;
    std::vector<float> part(Count * 2);
    EXPECT_FALSE(clip.Read(format.sampleRate * 20, Count, part.data())) << "a long clip must not be decoded as a whole";
    // The places jump back and forth, so no read can profit from the one before it.
    for (int second : {33, 7, 39, 0, 20}) {
        std::int64_t first = second * format.sampleRate + 77;
        // Read is called right afterwards and must succeed, so Prepare has to finish decoding
        // before it returns.
        clip.Prepare(first, Count);
        ASSERT_TRUE(clip.Read(first, Count, part.data()));
        EXPECT_GT(Likeness(part.data(), whole.data() + first * 2, Count * 2), 0.9995f) << "at second " << second;
    }
}

TEST(AudioClip, DamagedFilesAreErrors)
{
    std::vector<float> sound = Stereo(ClickAndTone(44100 * 3));
    EXPECT_FALSE(AudioClip::Decode("nothing", ""));
    std::string text(5000, 'x');
    EXPECT_FALSE(AudioClip::Decode("no sound", text));
    EXPECT_FALSE(AudioClip::Load("/nowhere/song.mp3"));
    for (const Format& format : Formats) {
        std::string file = Encode(format.container, format.codec, format.sampleRate, sound);
        // Half a file of these formats must be refused. For the others, either outcome is
        // accepted.
        bool knowsItsLength = std::string("flac mp3 ipod").find(format.container) != std::string::npos;
        if (knowsItsLength) {
            auto half = AudioClip::Decode("half", std::string_view(file).substr(0, file.size() / 2));
            EXPECT_FALSE(half) << format.container << " lasts " << (*half)->Length();
        }
        // Damaged bytes may lead to an error or to a wrong sound, but not to a crash or an endless loop.
        for (std::size_t step : {7, 101, 1009}) {
            std::string damaged = file;
            // Changes every step-th byte by the low byte of its index. Where that byte is 0, as at
            // 1792 = 7 * 256, the file stays as it was.
            for (std::size_t i = step; i < damaged.size(); i += step)
                damaged[i] ^= static_cast<char>(i);
            if (auto clip = AudioClip::Decode("damaged", damaged))
                for (float sample : (*clip)->Samples())
                    ASSERT_LT(std::abs(sample), 16.0f);
        }
    }
}

TEST(AudioClip, UnloadedClipsKeepTheirLengthAndAreSilent)
{
    AudioClipRef clip = Staircase(1000);
    std::vector<float> read(20);
    EXPECT_TRUE(clip->Read(995, 10, read.data()));
    // Ten frames from 995 on reach past the end: read[8] is the left sample of frame 999, the last
    // one, and read[10] belongs to frame 1000 and must be silent.
    EXPECT_EQ(read[8], StairOf(999));
    EXPECT_EQ(read[10], 0);
    clip->Unload();
    EXPECT_FALSE(clip->IsLoaded());
    EXPECT_EQ(clip->Frames(), 1000);
    // Prepare must not bring an unloaded clip back. The buffer still holds the earlier sound, so
    // Read has to overwrite it with silence.
    clip->Prepare(0, 1000);
    clip->Read(995, 10, read.data());
    EXPECT_EQ(read[8], 0);
}

} // namespace
} // namespace engine
