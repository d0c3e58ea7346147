/*
 * Tests the audio source as a component of a scene object: it plays through the mixer of
 * SceneSound, falls silent with its object, can be copied and can be described in a template. The
 * fixture puts a source on a new object, and Run advances the whole world at 60 frames per second,
 * which also drives the mixer.
 */
#include "engine/audio/AudioSource.h"

#include "engine/audio/SceneSound.h"
#include "engine/object/World.h"
#include "tests/engine/audio/TestSounds.h"
#include "tests/engine/scene/Parts.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

using namespace test;
using ::test::LogLines, ::test::MakePackage;

class AudioSourceTest : public ::test::WorldTest {
protected:
    Ref<AudioSource> source = CreateObject("Speaker")->Add<AudioSource>();

    ~AudioSourceTest() override
    {
        // Leaves the scene and runs one frame, so that no source of this test still sounds in the
        // next one.
        World::Get().SwitchScene("Next", [] {});
        Run(1);
    }
    void Run(int frames)
    {
        for (int i = 0; i < frames; ++i)
            World::Get().RunFrame(1 / 60.0);
    }
};

TEST_F(AudioSourceTest, FallsSilentWithItsObject)
{
    Run(1);
    MixerRecorder heard(SceneSound::Get().mixer);
    source->SetClip(Staircase(48000));
    source->Play();
    Run(3);
    EXPECT_NEAR(source->Time(), 3 / 60.0, 1e-6);
    EXPECT_GT(heard.samples.back(), 0);

    source->GetObject().SetActive(false);
    EXPECT_FALSE(source->IsPlaying());
    // Neither call may have an effect while the object is inactive, nor be made up for later.
    source->Play();
    source->PlayOneShot(source->Clip());
    Run(2);
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_EQ(heard.samples.back(), 0);

    // Set while the object is inactive, so that activating it starts the clip.
    source->playOnEnable = true;
    source->GetObject().SetActive(true);
    Run(2);
    EXPECT_GT(heard.samples.back(), 0);
    Destroy(source);
    Run(2);
    EXPECT_EQ(heard.samples.back(), 0);
}

TEST_F(AudioSourceTest, CopiesPlayTheSameClipInTheSameWay)
{
    source->SetClip(Staircase(48000));
    source->SetVolume(0.5f);
    source->SetLoop(true);
    source->Play();
    Run(2);
    Ref<AudioSource> copy = Instantiate(source);
    EXPECT_EQ(copy->Clip(), source->Clip());
    EXPECT_EQ(copy->Volume(), 0.5f);
    EXPECT_TRUE(copy->Loop());
    // A copy takes over the settings but not the running playback.
    EXPECT_FALSE(copy->IsPlaying());
    copy->Play();
    Run(2);
    EXPECT_GT(copy->Time(), 0);
}

TEST_F(AudioSourceTest, ContentNamesClipsAndHowTheyPlay)
{
    LogLines log;
    std::string sound = Encode("ogg", "libvorbis", 44100, Stereo(Sine(44100, 0.01)));
    Package package = MakePackage(
        {{"Audio/click.ogg", sound},
         {"Audio/broken.ogg", "?"},
         {"a.template", "Speaker\n    +AudioSource  clip=Audio/click  volume=0.25  loop=yes  playOnEnable=yes\n"}});
    auto speaker = Instantiate(package.Template("a"))->Get<AudioSource>();
    EXPECT_EQ(log.Take(), "");
    Run(30);
    ASSERT_TRUE(speaker->Clip());
    EXPECT_EQ(speaker->Clip()->Name(), "click");
    // The template and a direct load must share one clip, not hold two equal ones.
    EXPECT_EQ(speaker->Clip(), package.Load<AudioClip>("Audio/click"));
    // 30 frames are half a second, well within the first round of the one-second clip.
    EXPECT_NEAR(speaker->Time(), 0.5, 1e-3);
    EXPECT_FALSE(package.Load<AudioClip>("Audio/broken"));
    EXPECT_NE(log.Take().find("Audio/broken.ogg: not a sound file"), std::string::npos);
}

} // namespace
} // namespace engine
