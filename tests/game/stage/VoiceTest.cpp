// Characters that sing with voices of their own.
#include "engine/object/Time.h"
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

class Throats : public VoicePlayer {
public:
    void Describe(Describer&);
    void OnCreated() override { current = this; }
    void Init() override { Notes().push_back("init"); }
    void PlaySound(const BoxBaseData& note, Character& singer, int lane) override
    {
        Notes().push_back(fmt::format("{}:{}+{:g}", singer.Name(), lane, note.length));
    }
};
DESCRIBE(Throats) {}

std::shared_ptr<TextAsset> List(std::string text) { return std::make_shared<TextAsset>("voice", std::move(text)); }

class VoiceTest : public PlayTest {
protected:
    LogLines log;
};

} // namespace

TEST_F(VoiceTest, RegionsAreFoundByKeyRangeOrTheNextHigherKey)
{
    auto font =
        SoundFontData::Make(nullptr, List(R"([{"key":72},{"key":48,"offset":5},{"key":60},{"pitch_keycenter":9}])"));
    ASSERT_TRUE(font);
    SoundFontData& voice = **font;
    EXPECT_EQ(voice.Items.size(), 3u);
    EXPECT_EQ(voice.averageKey, 60);
    for (auto [note, key] : {std::pair{60, 60}, {61, 72}, {80, 72}, {40, 48}})
        EXPECT_EQ(voice.FindRegion(note).key, key) << note;

    auto ranges = SoundFontData::Make(
        nullptr,
        List(R"([{"pitch_keycenter":60,"lokey":55,"hikey":65},{"pitch_keycenter":0},{"pitch_keycenter":70}])"));
    ASSERT_TRUE(ranges);
    EXPECT_EQ((*ranges)->FindRegion(64).RootKey(), 60);
    EXPECT_EQ((*ranges)->averageKey, 65);

    voice.averageKey = 62;
    for (auto [chart, offset] : {std::pair{50, 12}, {51, 0}, {75, -12}}) {
        voice.SetKeyOffset(chart);
        EXPECT_EQ(voice.offsetKey, offset) << chart;
    }
}

TEST_F(VoiceTest, WhoHasAVoiceSingsInPlaceOfTheRecordedOne)
{
    CreateObject("voices")->Add<Throats>();
    auto singer = [](const char* name, const char* list) {
        Ref<Character> made = CreateObject(name)->Add<Character>();
        made->SoundFontClip = engine::test::Staircase(100);
        made->SoundFontTextAsset = List(list);
        made->isVoiceForced = true;
        return made;
    };
    struct Wanted : ICharacterResource {
        bool IsVoiceEnabled() const override { return true; }
    };
    Ref<GameController> play = CreateObject("Play")->Add<GameController>();
    Ref<Object> clockObject = CreateObject("Clock");
    Ref<MusicController> clock = play->musicController = clockObject->Add<MusicController>();
    clock->musicPlayer = clockObject->Add<MusicPlayer>();
    Ref<MapData> stage = play->mapData = CreateObject("Stage")->Add<MapData>();
    stage->myPlayer = singer("pip", R"([{"key":60}])");
    stage->myPlayer->characterResource = std::make_shared<Wanted>();
    stage->opPlayer = singer("bram", "damaged");
    stage->opPlayer->characterResource = std::make_shared<Wanted>();
    stage->musicInst = stage->musicVoice = engine::test::Staircase(48000 * 5);
    const char* chart = R"({"song":{"bpm":120,"speed":1,"notes":[
        {"mustHitSection":true,"sectionNotes":[[1000,1,0,"",60],[1500,2,9000,"",62]]},
        {"mustHitSection":false,"sectionNotes":[[3000,3,100,"",60]]}]}})";
    stage->noteDatas = {List(chart)};
    stage->voiceData = List(chart);

    World::Get().SetStepped(true);
    auto song = std::make_shared<Song>();
    clock->Init(song, play);
    EXPECT_NE(log.Take().find("bram has no voice"), std::string::npos);
    EXPECT_TRUE(song->hasVocal) << "bram's is the recorded one";
    clock->LoadMusic(song);
    Frames(3);
    clock->PlayMusic();
    Frames(75);
    EXPECT_EQ(TakeNotes(), "init pip:1+0");
    EXPECT_EQ(clock->musicPlayer->voiceSource->Volume(), 0);
    Frames(120);
    EXPECT_EQ(TakeNotes(), "pip:2+1"); // at most two beats
    World::Get().SetStepped(false);
}

TEST_F(VoiceTest, ANoteSoundsAtItsPitchForItsLengthAndRestsInAPause)
{
    World::Get().SetStepped(true);
    Ref<PianoSoundController> voices = CreateObject("voices")->Add<PianoSoundController>();
    voices->minLength = 0.1f;
    Ref<Character> singer = CreateObject("pip")->Add<Character>();
    singer->SoundFontClip = engine::test::Staircase(48000);
    singer->SoundFontTextAsset = List(R"([{"key":60,"end":24000,"loop_start":12000,"loop_end":18000}])");
    singer->isVoiceForced = true;
    singer->soundFontData = *SoundFontData::Make(singer->SoundFontClip, singer->SoundFontTextAsset);
    auto sing = [&](int midi, float length) {
        BoxBaseData note;
        note.midi = midi;
        note.length = length;
        voices->PlaySound(note, *singer, 0);
    };
    auto source = [&] { return voices->GetObject().Child(0)->Get<AudioSource>(); };
    for (auto [midi, semitones] : {std::pair{90, 6}, {72, 12}, {47, -1}, {48, -12}, {60, 0}}) {
        sing(midi, 0);
        EXPECT_FLOAT_EQ(source()->Pitch(), std::exp2(float(semitones) / 12)) << midi;
        Frames(15);
        EXPECT_FALSE(source()->GetObject().IsActive()) << "sung for 0.1 s, faded for 0.1 s";
    }
    sing(60, 2); // longer than what was recorded
    Frames(60);
    EXPECT_TRUE(source()->IsPlaying());
    Time::SetScale(0);
    Frames(120);
    EXPECT_FALSE(source()->IsPlaying());
    Time::SetScale(1);
    Frames(30);
    EXPECT_TRUE(source()->IsPlaying());
    Frames(50);
    EXPECT_FALSE(source()->IsPlaying());
    EXPECT_EQ(voices->GetObject().ChildCount(), 1u) << "one voice served all";
    World::Get().SetStepped(false);
}
