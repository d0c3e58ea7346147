// Tests characters that sing with voices of their own.
#include "engine/audio/SceneSound.h"
#include "engine/base/BuildFolders.h"
#include "engine/object/Time.h"
#include "engine/scene/Resources.h"
#include "game/play/GameController.h"
#include "game/play/music/MusicController.h"
#include "game/play/music/PianoSoundController.h"
#include "game/stage/characters/SoundFontData.h"
#include "game/stage/characters/VoicePlayer.h"
#include "tests/engine/audio/TestSounds.h"
#include "tests/engine/scene/Parts.h"
#include "tests/game/stage/TestPlay.h"

#include <fmt/format.h>

using namespace engine;
using namespace ::test;
using namespace rvx;

namespace {

// Writes down what it is asked to sing instead of making a sound, so a test can compare text.
class RecordingVoicePlayer : public VoicePlayer {
public:
    void Describe(Describer&);
    // Being the current voice player from its creation, it receives the notes in place of a real
    // one.
    void OnCreated() override { current = this; }
    void Init() override { Notes().push_back("init"); }
    void PlaySound(const BoxBaseData& note, Ref<Character> singer, int lane) override
    {
        // For example "pip:2+1": the singer, the lane and the length in seconds.
        Notes().push_back(fmt::format("{}:{}+{:g}", singer->Name(), lane, note.length));
    }
};
DESCRIBE(RecordingVoicePlayer) {}

std::shared_ptr<TextAsset> List(std::string text) { return std::make_shared<TextAsset>("voice", std::move(text)); }

class VoiceTest : public PlayTest {
protected:
    LogLines log;
};

} // namespace

// A region is chosen by its key range if it has one. Otherwise the next higher key is taken, or
// the highest when nothing is above the note.
TEST_F(VoiceTest, RegionsAreFoundByKeyRangeOrTheNextHigherKey)
{
    auto font =
        SoundFontData::Make(nullptr, List(R"([{"key":72},{"key":48,"offset":5},{"key":60},{"pitch_keycenter":9}])"));
    ASSERT_TRUE(font);
    SoundFontData& voice = **font;
    // The entry without a usable key does not count, so the average is (72 + 48 + 60) / 3 = 60.
    EXPECT_EQ(voice.Items.size(), 3u);
    EXPECT_EQ(voice.averageKey, 60);
    for (auto [note, key] : {std::pair{60, 60}, {61, 72}, {80, 72}, {40, 48}})
        EXPECT_EQ(voice.FindRegion(note).key, key) << note;

    auto ranges = SoundFontData::Make(
        nullptr,
        List(R"([{"pitch_keycenter":60,"lokey":55,"hikey":65},{"pitch_keycenter":0},{"pitch_keycenter":70}])"));
    ASSERT_TRUE(ranges);
    // 64 lies within 55 to 65, so the range decides, although 70 would be the next higher key.
    EXPECT_EQ((*ranges)->FindRegion(64).RootKey(), 60);
    EXPECT_EQ((*ranges)->averageKey, 65);

    // The chart is moved towards the voice by whole octaves, with the rest cut off. From 50 to 62
    // is 12, a full octave; from 51 it is 11, which gives 0; from 75 it is -13, which gives -12.
    voice.averageKey = 62;
    for (auto [chart, offset] : {std::pair{50, 12}, {51, 0}, {75, -12}}) {
        voice.SetKeyOffset(chart);
        EXPECT_EQ(voice.offsetKey, offset) << chart;
    }
}

// Runs a song in which pip has a voice and bram's list can't be read. Checks which notes reach the
// voice player, and what happens to them when the song jumps.
TEST_F(VoiceTest, WhoHasAVoiceSingsInPlaceOfTheRecordedOne)
{
    CreateObject("voices")->Add<RecordingVoicePlayer>();
    auto singer = [](const char* name, const char* list) {
        Ref<Character> made = CreateObject(name)->Add<Character>();
        made->SoundFontClip = engine::test::Staircase(100);
        made->SoundFontTextAsset = List(list);
        made->isVoiceForced = true;
        return made;
    };
    // Says that the player has turned the character's voice on.
    struct Wanted : ICharacterResource {
        bool IsVoiceEnabled() const override { return true; }
    };
    Ref<GameController> play = CreateObject("Play")->Add<GameController>();
    Ref<Object> clockObject = CreateObject("Clock");
    Ref<MusicController> clock = play->musicController = clockObject->Add<MusicController>();
    clock->musicPlayer = clockObject->Add<MusicPlayer>();
    play->isMapReady = true;
    Ref<MapData> stage = play->mapData = CreateObject("Stage")->Add<MapData>();
    stage->myPlayer = singer("pip", R"([{"key":60}])");
    stage->myPlayer->characterResource = std::make_shared<Wanted>();
    stage->opPlayer = singer("bram", "damaged");
    stage->opPlayer->characterResource = std::make_shared<Wanted>();
    stage->musicInst = stage->musicVoice = engine::test::Staircase(48000 * 5);
    // Pip has notes at 1 s and 1.5 s, and bram has one at 3 s. At 120 beats a minute a beat is 0.5
    // s, so the second note's 9000 ms are cut to two beats, which is 1 s.
    const char* chart = R"({"song":{"bpm":120,"speed":1,"notes":[
        {"mustHitSection":true,"sectionNotes":[[1000,1,0,"",60],[1500,2,9000,"",62]]},
        {"mustHitSection":false,"sectionNotes":[[3000,3,100,"",60]]}]}})";
    stage->noteDatas = {List(chart)};
    stage->voiceData = List(chart);

    // The world now advances just when the test calls Frames, which keeps the song's time
    // predictable.
    World::Get().SetStepped(true);
    auto song = std::make_shared<Song>();
    // Init decides who has a voice and whether the recorded singing is needed, and it comes before
    // the music is loaded.
    clock->Init(song, play);
    EXPECT_NE(log.Take().find("bram has no voice"), std::string::npos);
    EXPECT_TRUE(song->hasVocal) << "the recorded singing is needed for bram, who has no voice";
    clock->LoadMusic(song);
    Frames(3);
    clock->PlayMusic();
    // Takes the song past the first note but not as far as the second.
    Frames(75);
    EXPECT_EQ(TakeNotes(), "init pip:1+0");
    // The recorded singing is silent during pip's part, or he would be heard twice.
    EXPECT_EQ(clock->musicPlayer->voiceSource->Volume(), 0);
    Frames(120);
    EXPECT_EQ(TakeNotes(), "pip:2+1"); // lasts at most two beats
    // Back to a time between pip's two notes, so just the second one is sung again.
    clock->SetTimePlayMusic(1.2f);
    Frames(30);
    EXPECT_EQ(TakeNotes(), "pip:2+1") << "the note must be sung again after the song was moved back, as by a revival";
    // Both jumps happen without a frame between them. The song ends up behind both notes, and
    // neither may be made up for.
    clock->SetTimePlayMusic(0.5f);
    clock->SetTimePlayMusic(2);
    Frames(10);
    EXPECT_EQ(TakeNotes(), "") << "notes that were skipped must not be sung";
    // The setting belongs to the shared world, so it is given back for the tests that follow.
    World::Get().SetStepped(false);
}

// Follows single notes from their pitch to their end, including one that outlasts its recording
// and one stretch of stopped time.
TEST_F(VoiceTest, ANoteSoundsAtItsPitchForItsLengthAndRestsInAPause)
{
    World::Get().SetStepped(true);
    Ref<PianoSoundController> voices = CreateObject("voices")->Add<PianoSoundController>();
    // The notes in the loop below have a length of 0, so this minimum decides how long they sound.
    voices->minLength = 0.1f;
    Ref<Character> singer = CreateObject("pip")->Add<Character>();
    singer->SoundFontClip = engine::test::Staircase(48000);
    // The region ends after half a second at 48000 samples a second. The part from 12000 to 18000
    // can be repeated for longer notes.
    singer->SoundFontTextAsset = List(R"([{"key":60,"end":24000,"loop_start":12000,"loop_end":18000}])");
    singer->isVoiceForced = true;
    // Made by hand here, because there is no song whose start would prepare the singer's voice.
    singer->soundFontData = *SoundFontData::Make(singer->SoundFontClip, singer->SoundFontTextAsset);
    auto sing = [&](int midi, float length) {
        BoxBaseData note;
        note.midi = midi;
        note.length = length;
        voices->PlaySound(note, singer, 0);
    };
    auto source = [&] { return voices->GetObject().Child(0)->Get<AudioSource>(); };
    // Shifts of more than an octave are brought back by whole octaves: 90 is 30 above the key and
    // becomes 6, and 47 is 13 below and becomes -1. Exactly one octave stays, so 72 plays at twice
    // the speed.
    for (auto [midi, semitones] : {std::pair{90, 6}, {72, 12}, {47, -1}, {48, -12}, {60, 0}}) {
        sing(midi, 0);
        EXPECT_FLOAT_EQ(source()->Pitch(), std::exp2(float(semitones) / 12)) << midi;
        Frames(15);
        EXPECT_FALSE(source()->GetObject().IsActive()) << "must end after 0.1 s of singing and 0.1 s of fading";
    }
    sing(60, 2); // longer than what was recorded
    Frames(60);
    EXPECT_TRUE(source()->IsPlaying());
    // Stopped time must stop the note as well as its clock. If the pause counted, the 2 s would be
    // over before the sound goes on.
    Time::SetScale(0);
    Frames(120);
    EXPECT_FALSE(source()->IsPlaying());
    Time::SetScale(1);
    Frames(30);
    EXPECT_TRUE(source()->IsPlaying());
    Frames(50);
    EXPECT_FALSE(source()->IsPlaying());
    EXPECT_EQ(voices->GetObject().ChildCount(), 1u) << "all notes must use the same audio source";
    World::Get().SetStepped(false);
}

// Without a singer the note is played on an instrument, which is chosen by the lane.
TEST_F(VoiceTest, WhoHasNoVoicePlaysTheInstrumentOfTheLane)
{
    Ref<PianoSoundController> voices = CreateObject("voices")->Add<PianoSoundController>();
    const AudioClipRef own = engine::test::Staircase(4800), common = engine::test::Staircase(4800);
    voices->Instrument1 = common;
    // There is one entry, for lane 0. Lane 3 lies beyond the list and falls back to Instrument1.
    voices->customInstruments = {own};
    BoxBaseData note;
    note.midi = 60;
    note.length = 1;
    auto source = [&] { return voices->GetObject().Child(0)->Get<AudioSource>(); };
    auto play = [&](int lane, const AudioClipRef& clip, float semitones) {
        voices->PlaySound(note, {}, lane);
        EXPECT_EQ(source()->Clip(), clip) << lane;
        EXPECT_FLOAT_EQ(source()->Pitch(), std::exp2(semitones / 12)) << lane;
        voices->StopSound();
    };
    play(0, own, 12);
    play(3, common, 6);
    voices->SetInstOffsets({1, 2, 3});
    play(1, common, -2);
    // With an offset for each of the four lanes, the shift is the note minus the lane's offset: 60
    // - 57 = 3.
    voices->SetInstOffsets({60, 59, 58, 57});
    play(3, common, 3);
    // A note number that isn't expected is logged but still played, with the common instrument and
    // at the given volume.
    voices->playSound(109, 1, 0.5f);
    EXPECT_NE(log.Take().find("PLAY UNWANT NOTE ID 109"), std::string::npos);
    EXPECT_EQ(source()->Clip(), common);
    EXPECT_EQ(source()->Volume(), 0.5f);
}

namespace {

/// Returns the pitch of a sound in Hz: finds the shift at which the sound is most like itself. `about` must be within
/// 15 percent of the result.
double Pitch(const std::vector<float>& stereo, size_t from, double about)
{
    // A tenth of a second at 48000 samples a second. The recording must reach beyond `from` by
    // this much plus the largest shift.
    constexpr size_t Window = 4800;
    // Multiplies the sound with itself moved by `lag` frames. The sum is greatest when waves fall
    // on waves, which is at one full period. Samples of both sides alternate, so index 2 * i reads
    // the left one.
    auto likeness = [&](size_t lag) {
        double sum = 0;
        for (size_t i = from; i < from + Window; ++i)
            sum += double(stereo[2 * i]) * double(stereo[2 * (i + lag)]);
        return sum;
    };
    size_t best = 0;
    // Silence never gets above 0, so `best` stays 0 and the result is infinite, which fails the
    // comparison of the caller.
    double most = 0;
    // For 440 Hz the period is about 109 frames, and shifts from 92 to 126 are tried. The range is
    // narrow because a sound is just as much like itself after two periods, which would give half
    // the pitch.
    for (size_t lag = size_t(48000 / about * 0.85); lag <= size_t(48000 / about * 1.15) + 1; ++lag)
        if (const double now = likeness(lag); now > most) {
            most = now;
            best = lag;
        }
    return 48000.0 / double(best);
}

// Returns the largest jump between neighbouring samples of the left side. A click shows up as a
// jump that is larger than those of the sound itself. The frame at `to` is read too, so the
// recording must be longer than that.
float LargestStep(const std::vector<float>& stereo, size_t from, size_t to)
{
    float largest = 0;
    for (size_t i = from; i < to; ++i)
        largest = std::max(largest, std::abs(stereo[2 * i + 2] - stereo[2 * i]));
    return largest;
}

} // namespace

/// Listens to the cast's own voices and to the piano.
TEST_F(VoiceTest, NotesHaveTheirPitchAndGoRoundWithoutAClick)
{
    // These are the game's real voices, so the test needs the real content and not a test folder.
    Resources::SetFolder(ContentFolder());
    World::Get().SetStepped(true);
    Ref<PianoSoundController> voices = CreateObject("voices")->Add<PianoSoundController>();
    voices->listPianoNotes = Resources::Load<AudioClip>("Audio/piano");
    // Note 69 is 440 Hz and 12 notes are an octave, so 57 gives 220 Hz.
    auto frequency = [](int note) { return 440 * std::exp2((note - 69) / 12.0); };
    for (const char* name : {"pip", "juno", "bram", "odette", "tamsin"}) {
        Ref<Character> singer = Instantiate(Resources::Template(std::string("cast/") + name))->Get<Character>();
        singer->soundFontData = *SoundFontData::Make(singer->SoundFontClip, singer->SoundFontTextAsset);
        singer->isVoiceForced = true;
        for (const SFZItem& region : singer->soundFontData->Items) {
            BoxBaseData note;
            note.midi = region.key;
            note.length = 2.5f;
            // Recording starts before the note, so positions in `heard` can be counted from its
            // beginning.
            engine::test::MixerRecorder heard(SceneSound::Get().mixer);
            voices->PlaySound(note, singer, 0);
            Frames(150);
            // At about 0.25 s, 1.25 s and 2.1 s of a note of 2.5 s, so the pitch is also checked
            // after the sound has begun to repeat.
            for (size_t at : {12000, 60000, 100000})
                EXPECT_NEAR(Pitch(heard.samples, at, frequency(region.key)) / frequency(region.key), 1, 0.025)
                    << name << " " << region.key << " at " << at;
            // An early stretch shows how large the steps of this voice normally are. A bad seam in
            // the repeated part would stand out by more than twice that.
            const float usual = LargestStep(heard.samples, 9000, 18000);
            EXPECT_LT(LargestStep(heard.samples, 18000, 110000), 2 * usual) << name << " " << region.key;
            // Ends the note before the next recording starts, so its rest can't disturb the next
            // measurement.
            voices->StopSound();
        }
    }
    // Keys from low to high are played directly on the piano, without a singer, to see that its
    // recordings are cut and tuned correctly.
    for (int key : {33, 57, 69, 84}) {
        engine::test::MixerRecorder heard(SceneSound::Get().mixer);
        voices->playSound(key, 1, 1);
        Frames(30);
        EXPECT_NEAR(Pitch(heard.samples, 6000, frequency(key)) / frequency(key), 1, 0.02) << key;
        voices->StopSound();
    }
    World::Get().SetStepped(false);
}
