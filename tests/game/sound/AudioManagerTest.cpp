/*
 * Checks music, effects and stored volume levels of the audio manager, and the components that
 * play sounds for objects and buttons. Most tests use silent clips, since they look at the state
 * of the sources and not at what is heard. Time passes through Frames, so fades, loops and delays
 * can be followed frame by frame. The last test listens to the mixer instead and compares the
 * loudness of real music.
 */
#include "engine/audio/SceneSound.h"
#include "engine/base/BuildFolders.h"
#include "engine/base/Settings.h"
#include "engine/scene/Resources.h"
#include "engine/ui/Button.h"
#include "game/sound/AudioManager2.h"
#include "game/sound/SoundComponents.h"
#include "tests/engine/audio/TestSounds.h"
#include "tests/engine/scene/Parts.h"
#include "tests/game/stage/TestPlay.h"
#include "tools/songs/Measure.h"

using namespace engine;
using namespace ::test;
using namespace rvx;

namespace {

AudioClipRef Sound(double seconds)
{
    // The samples are zeros in one channel at 8000 per second, so the length is exact to a sample:
    // 5 seconds are 40000 samples.
    return AudioClip::FromSamples("sound", 8000, 1, std::vector<float>(size_t(seconds * 8000)));
}

class AudioManagerTest : public PlayTest {
protected:
    AudioManagerTest()
    {
        // Must come before the manager is created, which then starts from its default levels and
        // not from those of an earlier test.
        StoredSettings().EraseAll();
        manager = CreateObject("AudioManager2")->Add<AudioManager2>();
    }
    ~AudioManagerTest() override { DestroyNow(&manager->GetObject()); }

    float Volume() const { return manager->bgmSource->Volume(); }

    Ref<AudioManager2> manager;
    LogLines log;
};

} // namespace

TEST_F(AudioManagerTest, LevelsAreStoredAndCombine)
{
    EXPECT_EQ(StoredSettings().GetFloat("MUSIC_VOLUME_KEY"), 0.3f);
    manager->PlaySFX(Sound(5), "");
    EXPECT_EQ(Volume(), 0.3f);
    EXPECT_EQ(manager->audioSourcesSFX[0]->Volume(), 0.5f);
    manager->EffectOn(false);
    // Switching effects off must also silence a source that is already playing, not just those
    // that start later.
    EXPECT_EQ(manager->audioSourcesSFX[0]->Volume(), 0);
    // A volume given as a number is used as it is, even while effects are switched off.
    manager->PlaySFX(Sound(5), 0.1f);
    EXPECT_FLOAT_EQ(manager->audioSourcesSFX[1]->Volume(), 0.1f);
    manager->MusicOn(false);
    manager->MusicOn(true);
    EXPECT_EQ(AudioManager2::musicVolume, 0.3f);
    manager->Mute(true);
    manager->Mute(false);
    EXPECT_TRUE(manager->IsMute());
}

TEST_F(AudioManagerTest, TheSeventhEffectCutsOffTheFirst)
{
    for (int i = 0; i < 7; ++i)
        manager->PlaySFX(Sound(5), "");
    EXPECT_EQ(manager->audioSourcesSFX.size(), 6u);
    // A single frame of 6 seconds outlasts the clips of 5 seconds, so a source is free again and
    // no new one may be added.
    Frames(1, 6);
    manager->PlaySFX(Sound(5), "");
    EXPECT_EQ(manager->audioSourcesSFX.size(), 6u);
    manager->PlaySFX("no such sound");
    EXPECT_NE(log.Take().find("Not found"), std::string::npos);
}

TEST_F(AudioManagerTest, MusicFadesOver)
{
    AudioClipRef first = Sound(60), second = Sound(60);
    manager->PlayBGMusic(first, false);
    EXPECT_FLOAT_EQ(Volume(), 0.3f);
    manager->PlayBGMusic(second, true);
    Frames(10);
    EXPECT_EQ(manager->GetBgmClip(), first);
    // The old music fades out in about 20 frames, so after 10 of them 0.3 has sunk to about 0.15.
    // The clip is exchanged only at the bottom of the fade.
    EXPECT_NEAR(Volume(), 0.3f / 2, 0.02f) << "must be halfway down";
    Frames(30);
    EXPECT_EQ(manager->GetBgmClip(), second);
    EXPECT_TRUE(manager->IsPlayingBGM());
    EXPECT_FLOAT_EQ(Volume(), 0.3f);
    manager->PlayBGMusic(nullptr, true);
    Frames(40);
    EXPECT_FALSE(manager->IsPlayingBGM());
    // Fading to nothing stops the music but keeps the last clip as the default.
    EXPECT_EQ(manager->defaultBgmClip, second);
}

TEST_F(AudioManagerTest, TheMusicAskedForLastIsTheOneThatPlays)
{
    AudioClipRef first = Sound(60), second = Sound(60);
    manager->PlayBGMusic(first, false);
    manager->PlayBGMusic(second, true);
    Frames(3);
    // The first clip is still the one in the source here, so comparing clips is not enough: the
    // change to the second must be called off as well.
    manager->PlayBGMusic(first, true); // back to the first music, before the second one has started
    Frames(60);
    EXPECT_EQ(manager->GetBgmClip(), first);
    EXPECT_TRUE(manager->IsPlayingBGM());
}

TEST_F(AudioManagerTest, StoppedMusicStaysStopped)
{
    manager->PlayBGMusic(Sound(60), true);
    Frames(3);
    // The request is only 3 frames old, and stopping must also cancel a start that is still to
    // come.
    manager->StopBGM();
    Frames(40);
    EXPECT_FALSE(manager->IsPlayingBGM());

    manager->PlayBGMusic(Sound(60), false);
    manager->SetBGMLoop(true, 5, 6);
    AudioClipRef next = Sound(60);
    manager->PlayBGMusic(next, false);
    // One long frame takes the new music to about 1.5 seconds. A section left over from the old
    // music would have moved it to 5 or later.
    Frames(1, 1.5);
    Frames();
    EXPECT_LT(manager->bgmSource->Time(), 2) << "the section of the old music must not apply to the new one";
}

TEST_F(AudioManagerTest, SectionsRepeatOrPlayOnce)
{
    // An empty section is refused like a negative start, and each call logs its own message.
    manager->SetBGMLoop(true, 5, 5);
    manager->SetBGMLoop(true, -1, 4);
    EXPECT_EQ(log.Take(), "Loop end time must be bigger than loop start time\nLoop time must be bigger than 0\n");

    manager->PlayBGMusic(Sound(60), false);
    manager->SetBGMLoop(true, 5, 6);
    Frames(150);
    // 150 frames are 2.5 seconds. The section from 5 to 6 has been played twice and is halfway
    // through its third round, at 5.5.
    EXPECT_NEAR(manager->bgmSource->Time(), 5.5, 0.1);
    manager->SetBGMLoop(false, 5, 6);
    // Without the loop the section runs out after the half second that is left, well within 70
    // frames.
    Frames(70);
    EXPECT_FALSE(manager->IsPlayingBGM());
}

TEST_F(AudioManagerTest, TheDefaultMusicComesBackBetweenSongs)
{
    AudioClipRef usual = Sound(60);
    manager->PlayBGMusic(usual, false);
    // Temporary music must not replace the default, or the wrong clip would come back in the next
    // scene.
    manager->PlayBGMusicTemp(Sound(60), false);
    manager->StopBGM();
    World::Get().SwitchScene("Leaderboard", [] {});
    // The default music returns with a delay: not yet after 30 frames, but by 70.
    Frames(30);
    EXPECT_FALSE(manager->IsPlayingBGM());
    Frames(40);
    EXPECT_EQ(manager->GetBgmClip(), usual);
    EXPECT_TRUE(manager->IsPlayingBGM());

    World::Get().SwitchScene("Leaderboard", [] {});
    Frames(30);
    manager->StopBGM(); // the next song is already chosen
    Frames(60);
    EXPECT_FALSE(manager->IsPlayingBGM());
}

TEST_F(AudioManagerTest, ObjectsSoundWhenTheyComeAndGo)
{
    Ref<Object> object = CreateObject("object");
    // The object is inactive while its lists are filled, so the sounds start with SetActive(true)
    // and not with an empty list.
    object->SetActive(false);
    object->Add<PlaySoundOnEnable>()->listAudioClip = {Sound(10), {}, Sound(10.1)};
    object->Add<PlaySoundOnDisable>()->listAudioClip = {Sound(1), Sound(1)};
    object->SetActive(true);
    Frames(40);
    // The clip of 10 seconds plays as an effect, the slightly longer one becomes the music, and
    // the empty entry is skipped.
    EXPECT_EQ(manager->audioSourcesSFX.size(), 1u);
    EXPECT_NEAR(manager->GetBgmClip()->Length(), 10.1, 0.01);
    object->SetActive(false);
    EXPECT_EQ(manager->audioSourcesSFX.size(), 3u);
}

TEST_F(AudioManagerTest, ButtonsClick)
{
    Resources::SetFolder(ContentFolder());
    Ref<Object> object = CreateObject("button");
    Ref<Button> button = object->Add<Button>();
    object->Add<ButtonSound>()->buttonType = ButtonSound::ButtonSoundType::se_bt_cancel;
    Frames();
    button->Click();
    // An empty log shows that the sound for this button type was found.
    EXPECT_EQ(log.Take(), "");
    EXPECT_EQ(manager->audioSourcesSFX.size(), 1u);
}

TEST_F(AudioManagerTest, TheSoundsThatAreAskedForByNameExist)
{
    Resources::SetFolder(ContentFolder());
    for (const char* name : {"se_bt", "se_bt_ok", "confirmMenu", "clickText", "pixelText", "missnote1", "gameOverEnd",
                             "cheeringppl", "intro1", "intro2", "intro3", "intro4"}) {
        AudioClipRef clip = Resources::Load<AudioClip>(std::string("Audio/") + name);
        ASSERT_TRUE(clip) << name;
        EXPECT_LT(clip->Length(), 5);
    }
}

TEST_F(AudioManagerTest, MenusAreAsLoudAsSongs)
{
    Resources::SetFolder(ContentFolder());
    // The bare manager of the fixture is replaced by the one from the template, because the levels
    // set there are what is measured. The destructor then removes the new one.
    DestroyNow(&manager->GetObject());
    manager = Instantiate(Resources::Template("Services")->Find("AudioManager2"))->Get<AudioManager2>();
    const auto loudness = [](auto play) {
        engine::test::MixerRecorder heard(SceneSound::Get().mixer);
        play();
        // Records 160 frames of 0.1 seconds, so each value is measured over 16 seconds of sound.
        Frames(160, 0.1);
        songs::Stereo sound;
        for (int i = 0; i < heard.Frames(); ++i)
            sound.left.push_back(heard.Left(i)), sound.right.push_back(heard.Right(i));
        return songs::MeasureLoudness(sound).integrated;
    };
    const AudioClipRef song = *AudioClip::Load(ContentFolder() + "/songs/lamplight-strut/lamplight-strut_Inst.ogg");
    const Ref<AudioSource> stage = CreateObject("stage")->Add<AudioSource>();
    const double played = loudness([&] { stage->PlayOneShot(song); });
    // The song must be silent before the next measurement, or both sources would be recorded
    // together.
    stage->Stop();
    EXPECT_NEAR(loudness([&] { manager->PlayBGMusic(song, false); }), played, 3)
        << "must be as loud as in a play when it is tried in the list";
    for (const char* music : {"menu", "result-low", "result-normal", "result-perfect"})
        EXPECT_NEAR(loudness([&] { manager->PlayBGMusic(music); }), played, 4) << music;
}
