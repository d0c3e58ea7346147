// Tests the song's clock with frames of fixed length: its time, its beats and its notes.
#include "game/play/music/MusicController.h"

#include "game/data/GameConfig.h"
#include "game/play/GameController.h"
#include "game/play/events/DataEventHandler.h"
#include "tests/engine/audio/TestSounds.h"
#include "tests/engine/scene/Parts.h"
#include "tests/game/stage/TestPlay.h"

#include <fmt/format.h>

using namespace engine;
using namespace rvx;
using namespace ::test;

namespace {

/// Records what the song's clock calls.
class Play : public GameController {
public:
    void Describe(Describer&);
    void startGame(int) override
    {
        Notes().push_back("start");
        musicController->PlayMusic();
    }
    void SkipTime(float seconds) override
    {
        Notes().push_back(fmt::format("skip {:g}", seconds));
        // Both the music and the place in the chart must move. Otherwise the notes before the new
        // time would still be handed out.
        musicController->SetTimePlayMusic(seconds);
        musicController->SkipNoteToTime(seconds);
    }
    void OnMapNotFound(const SongRef& song) override { Notes().push_back("no " + song->id); }
};
DESCRIBE(Play) { BASES(GameController) }

/// Records the song's time and the tempo at each beat.
class Beats : public Component, public ITickable {
public:
    void Describe(Describer&);
    void Tick(int bpm) override
    {
        if (float time = clock->GetCurrentTimePlay(); time > 0)
            told.push_back({time, bpm});
    }
    Ref<MusicController> clock;
    std::vector<std::pair<float, int>> told;
};
DESCRIBE(Beats) { BASES(ITickable) }

AudioClipRef Silence(double seconds, int rate = 8000)
{
    // One channel of zeros. The low rate keeps long songs small: 30 seconds are 240,000 samples,
    // and 0 seconds give an empty clip.
    return AudioClip::FromSamples("silence", rate, 1, std::vector<float>(size_t(seconds * rate)));
}

constexpr const char* Plain = R"({"song":{"bpm":120,"speed":1,"notes":[{"mustHitSection":true,"sectionNotes":[]}]}})";
/// Returns a chart with 120 beats a minute, and 150 from the sixth bar (at 10 s) to the end of the ninth (at 16.4 s).
std::string WithFasterPart()
{
    std::string sections;
    // Each bar names 150, but only bar 5 says that the tempo changes. Bars 0 to 4 last 4 x 0.5 = 2
    // s each, which makes 10 s. Bars 5 to 8 last 4 x 0.4 = 1.6 s each, which makes 6.4 s more.
    for (int bar = 0; bar < 9; ++bar)
        sections += fmt::format(R"({}{{"sectionBeats":4,"changeBPM":{},"bpm":150,"sectionNotes":[]}})", bar ? "," : "",
                                bar == 5);
    return R"({"song":{"bpm":120,"speed":1,"notes":[)" + sections + "]}}";
}

class MusicControllerTest : public PlayTest {
protected:
    MusicControllerTest()
    {
        // Fixed here because the tests count with them: a beat is heard 0.05 + 0.175 = 0.225 s
        // after its place in the chart.
        GameConfig::DELAY_TIME_PLAY_MUSIC = 0.05f;
        GameConfig::DELAY_TIME_CUSTOM_DEFAULT = 0.175f;
        Ref<Object> object = CreateObject("Clock");
        clock = object->Add<MusicController>();
        clock->musicPlayer = object->Add<MusicPlayer>();
        play = CreateObject("Play")->Add<Play>();
        play->musicController = clock;
        play->isMapReady = true;
        play->mapData = CreateObject("Stage")->Add<MapData>();
        Ref<Object> listener = CreateObject("Listener");
        beats = listener->Add<Beats>();
        beats->clock = clock;
        clock->Add(listener);
        song->id = "test";
        // Stepped mode belongs to the shared world, so the destructor turns it off again for the
        // tests that follow.
        World::Get().SetStepped(true);
    }
    ~MusicControllerTest() override { World::Get().SetStepped(false); }

    void Begin(std::string chart, AudioClipRef music)
    {
        play->mapData->noteDatas = {std::make_shared<TextAsset>("chart", std::move(chart))};
        play->mapData->musicInst = std::move(music);
        clock->Init(song, play);
        clock->LoadMusic(song);
        // These frames let the play start, so a little of the song may have passed on return. A
        // test may call Begin again to start over with other music.
        Frames(2, 0.02);
    }
    void PlayUntil(float time, double frame = 1 / 60.0)
    {
        // Stops at the first frame that reaches the time, so it may go over by up to a frame. The
        // count of frames ends the loop if the time stands still.
        for (int i = 0; i < 100000 && clock->GetCurrentTimePlay() < time; ++i)
            Frames(1, frame);
    }
    std::vector<std::pair<float, int>> TakeBeats() { return std::exchange(beats->told, {}); }

    Ref<MusicController> clock;
    Ref<Play> play;
    Ref<Beats> beats;
    SongRef song = std::make_shared<Song>();
    LogLines log;
};

} // namespace

class AtAnyFrameRate : public MusicControllerTest, public testing::WithParamInterface<int> {};

TEST_P(AtAnyFrameRate, BeatsAreToldWhenTheyAreHeard)
{
    Begin(Plain, Silence(30));
    const float frame = 1.0f / float(GetParam());
    PlayUntil(20, frame);
    std::vector<std::pair<float, int>> told = TakeBeats();
    ASSERT_GE(told.size(), 40u);
    for (size_t beat = 0; beat < 39; ++beat) {
        // Beat 4, for example, is heard at 4 x 0.5 + 0.225 = 2.225 s. It must be told within one
        // frame after that and not before it; the 1e-4 is for rounding.
        float heard = float(beat) * 0.5f + 0.225f;
        EXPECT_GT(told[beat].first, heard);
        EXPECT_LT(told[beat].first, heard + frame + 1e-4f) << "beat " << beat;
    }
    // 120 beats a minute are 2 beats a second, and 4 steps a beat make 8 steps. Steps follow the
    // song's time without the 0.225 s of the beats.
    EXPECT_EQ(clock->currentStep, int(clock->GetCurrentTimePlay() * 8));
}

INSTANTIATE_TEST_SUITE_P(Clock, AtAnyFrameRate, testing::Values(30, 60, 144), testing::PrintToStringParamName());

TEST_F(MusicControllerTest, TimeIsThatOfTheMusicThroughPausesSeeksAndSpeeds)
{
    Begin(Plain, Silence(60));
    const float start = clock->GetCurrentTimePlay();
    Frames(60);
    EXPECT_NEAR(clock->GetCurrentTimePlay(), start + 1, 1e-4f);

    clock->PauseMusic();
    const float paused = clock->GetCurrentTimePlay();
    TakeBeats();
    Frames(120);
    EXPECT_EQ(clock->GetCurrentTimePlay(), paused);
    EXPECT_TRUE(TakeBeats().empty());

    clock->PlayMusic();
    clock->SetTimePlayMusic(20);
    EXPECT_EQ(clock->GetCurrentTimePlay(), 20);
    Frames(30);
    EXPECT_NEAR(clock->GetCurrentTimePlay(), 20.5f, 1e-4f);
    // Between 20 and 20.5 s just one beat is heard, the one at 20.225.
    EXPECT_EQ(TakeBeats().size(), 1u) << "beats that a jump has passed must not be sent later";

    clock->musicPlayer->ChangePlaybackSpeed(1.5f);
    Frames(120);
    // 120 frames are 2 s, which at speed 1.5 are 3 s of the song, enough for six beats of 0.5 s.
    // The clock counts the song's time, not real time.
    EXPECT_NEAR(clock->GetCurrentTimePlay(), 23.5f, 1e-3f);
    EXPECT_EQ(TakeBeats().size(), 6u);
}

TEST_F(MusicControllerTest, ChangesOfTempoApplyFromTheirMoment)
{
    Begin(WithFasterPart(), Silence(30));
    PlayUntil(9.97f);
    EXPECT_EQ(clock->bpm, 120);
    TakeBeats();
    PlayUntil(12);
    EXPECT_EQ(clock->bpm, 150);
    // The first 10 s hold 10 x 8 = 80 steps. From there, 150 beats a minute give 10 steps a
    // second, so at 12 s the step is about 100.
    EXPECT_EQ(clock->currentStep, 80 + int((clock->GetCurrentTimePlay() - 10) * 10));
    std::vector<std::pair<float, int>> told = TakeBeats();
    ASSERT_GE(told.size(), 5u);
    EXPECT_NEAR(told[0].first, 10.02f, 0.02f); // the new tempo begins with a beat at once
    EXPECT_EQ(told[0].second, 150);
    EXPECT_NEAR(told[2].first - told[1].first, 0.4f, 0.02f);
    EXPECT_FLOAT_EQ(clock->stepCrochet(), 0.125f) << "the length of a step must stay that of the first tempo";

    // A change to the present tempo, or to 0, must leave the count of beats alone.
    clock->beatIndex = 7;
    clock->ChangeBPM(150);
    clock->ChangeBPM(0);
    EXPECT_EQ(clock->beatIndex, 7);
    PlayUntil(20); // after the last bar, the tempo stays, and steps are counted from the start
    EXPECT_EQ(clock->bpm, 150);
    // At 20 s this gives 200, not the 80 + 100 = 180 that counting on from the change would give.
    EXPECT_EQ(clock->currentStep, int(clock->GetCurrentTimePlay() * 10));
}

TEST_F(MusicControllerTest, ChartsOfTracksKeepTheirTempoUpToTheChange)
{
    Begin(
        R"({"bpm":120,"track_1":[{"notes":[[{"note_id":0,"start_time":1},{"note_id":1,"start_time":4,"bpm":150}]]}]})",
        Silence(10));
    PlayUntil(3.9f);
    EXPECT_EQ(clock->bpm, 120);
    EXPECT_EQ(clock->currentStep, int(clock->GetCurrentTimePlay() * 8));
    PlayUntil(4.5f);
    EXPECT_EQ(clock->bpm, 150);
    // There are 4 x 8 = 32 steps before the change. The loop below goes the other way, from step
    // to time: step 42 is 10 steps past the change, which take 1 s, so it lies at 5 s.
    EXPECT_EQ(clock->currentStep, 32 + int((clock->GetCurrentTimePlay() - 4) * 10));
    for (auto [step, time] : {std::pair(16, 2.0f), std::pair(42, 5.0f)})
        EXPECT_FLOAT_EQ(DataEventHandler::MomentOf(NoteEventData({}, -1, step)), time) << "step " << step;
}

TEST_F(MusicControllerTest, TheStageMovesBeforeTheMusic)
{
    int ticks = 0;
    clock->bpm = 120;
    clock->musicPlayer->mainSource->SetClip(Silence(10));
    for (int frame = 0, last = 0; frame < 120; ++frame) {
        Frames();
        // exchange returns the index of the previous frame and stores the present one, so each
        // change counts once.
        ticks += clock->idleBeatIndex != std::exchange(last, clock->idleBeatIndex);
    }
    EXPECT_EQ(ticks, 4); // 0.5 s each, over two seconds
}

TEST_F(MusicControllerTest, NotesAreHandedOutOnceWhenTheyAreDue)
{
    Begin(R"({"song":{"bpm":120,"speed":1,"notes":[
        {"mustHitSection":true,"sectionNotes":[[1000,0,0],[1200,1,0],[1400,2,3000]]},
        {"mustHitSection":false,"sectionNotes":[[2000,3,0],[3000,0,0]]}]}})",
          Silence(10));
    // The notes lie at 1, 1.2, 1.4, 2 and 3 s, the last two in the opponent's section. A note
    // exactly at the given time isn't returned, so 1 gives 1.2.
    EXPECT_EQ(clock->GetNoteByTime(1, MusicController::AnySide)->start_time, 1.2f);
    EXPECT_EQ(clock->GetNoteByTime(1, MusicController::OpponentSide)->start_time, 2);
    EXPECT_EQ(clock->GetNoteByTime(1, 7), nullptr);
    // This is the first note after a change of side. From 2.5 s on, the note at 3 still comes, but
    // the side changes no more.
    EXPECT_EQ(clock->GetNextNoteSwap(0, MusicController::AnySide)->start_time, 2);
    EXPECT_EQ(clock->GetNextNoteSwap(2.5f, MusicController::AnySide), nullptr);

    EXPECT_EQ(clock->GetNextNote(1.3f)->start_time, 1);
    EXPECT_EQ(clock->GetNextNote(1.3f)->start_time, 1.2f);
    // Each call hands out one note and moves on. The next one, at 1.4, isn't due yet.
    EXPECT_EQ(clock->GetNextNote(1.3f), nullptr);
    clock->SkipNoteToTime(2);
    // Skipping to 2 also passes the note at exactly 2, so the one at 3 is next.
    EXPECT_EQ(clock->GetNextNote(2), nullptr);
    EXPECT_EQ(clock->GetNextNote(9)->start_time, 3);
    EXPECT_EQ(clock->GetNextNote(9), nullptr);
    clock->DebugSeekNoteToTime(1.1f);
    EXPECT_EQ(clock->GetNextNote(9)->start_time, 1.2f);

    EXPECT_EQ(clock->GetMaxNoteByTag("", 0, 0.5f), 3); // the notes at 1.0 and 1.2, and one to spare
    EXPECT_EQ(clock->GetMaxNoteByTag("", 1, 0.5f), 2);
    EXPECT_EQ(clock->GetMaxNoteByTag("", -1, 0.5f), 4); // two more notes come during the long one, and one to spare
    EXPECT_EQ(clock->GetMaxNoteByTag("hurt", -1, 0.5f), 2);
}

TEST_F(MusicControllerTest, EndsShortlyBeforeTheMusicDoes)
{
    Begin(Plain, Silence(4));
    PlayUntil(2.8f);
    EXPECT_FALSE(clock->CheckEndSong());
    EXPECT_TRUE(clock->CanGenerateNextNote());
    PlayUntil(3);
    EXPECT_FALSE(clock->CheckEndSong());
    EXPECT_FALSE(clock->CanGenerateNextNote()) << "no new notes may appear that don't arrive before the end";
    Frames(1, 3); // a long frame, past the end
    EXPECT_NEAR(clock->GetCurrentTimePlay(), 6, 0.03f) << "must go on after the end, because notes are judged by it";
    EXPECT_TRUE(clock->CheckEndSong());

    Begin(Plain, Silence(4));
    PlayUntil(2);
    Frames(1, 1.5);
    EXPECT_FALSE(clock->CheckEndSong()) << "a long frame doesn't end the song before its end";

    Begin(Plain, Silence(4));
    PlayUntil(3.5f);
    while (!clock->CheckEndSong())
        Frames();
    // The song ends 0.1 s and two frames early, at about 3.87 s of 4, and the music is stopped
    // with it.
    EXPECT_NEAR(clock->GetCurrentTimePlay(), 4 - 0.1f - 2 / 60.0f, 0.02f);
    EXPECT_FALSE(clock->musicPlayer->mainSource->IsPlaying());
}

TEST_F(MusicControllerTest, APartOfTheSongEndsWhenItsLastNoteWasMet)
{
    song->endTime = 3;
    play->noteTimeDelay = 400; // as for wireless headphones
    Begin(Plain, Silence(10));
    while (!clock->CheckEndSong())
        Frames();
    // The end at 3 s moves later by both fixed delays and by the 400 ms of noteTimeDelay, to 3.625
    // s. The music lasts 10 s, so the end of the part decides.
    const float met = 3 + 0.05f + 0.175f + 0.4f;
    EXPECT_NEAR(clock->GetCurrentTimePlay(), met - 0.1f - 2 / 60.0f, 0.02f);
}

TEST_F(MusicControllerTest, StartsWhereTheSongOrThePlayerSays)
{
    song->startTime = 3;
    Begin(Plain, Silence(10));
    EXPECT_EQ(TakeNotes(), "skip 3 start");
    EXPECT_GE(clock->GetCurrentTimePlay(), 3);

    song->startTime = 300;
    song->endTime = 400;
    Begin(Plain, Silence(10));
    // A start at 300 s lies past the 10 s of music, so nothing is skipped. The end at 400 is cut
    // to 10 in the clock's own copy of the song.
    EXPECT_EQ(TakeNotes(), "start");
    EXPECT_EQ(clock->currentSong->endTime, 10);
    EXPECT_EQ(song->endTime, 400) << "the song in the catalogue must not change";
}

TEST_F(MusicControllerTest, MusicComesFromFilesWithBothTracksOrNotAtAll)
{
    MusicPlayer& player = *clock->musicPlayer;
    int completed = 0, failed = 0;
    player.onLoadMusicCompleted.Add([&] { ++completed; });
    player.onLoadMusicError.Add([&] { ++failed; });
    std::vector<float> sound = engine::test::Stereo(engine::test::Sine(4800, 0.01));
    auto put = [&](const std::string& name) {
        std::string file = engine::test::Encode("mp3", "libmp3lame", 48000, sound);
        ASSERT_TRUE(WriteFile(GetFolders().persistent + "/MusicData/" + name + ".mp3", file));
    };
    song->fileId = "own";
    song->hasVocal = true;
    put("own_Inst");
    // With an empty map, the music comes from the files. The song has vocals, so one file of the
    // two counts as a failure.
    player.LoadSongAudio(song, Ref<MapData>());
    Frames(20);
    EXPECT_EQ(completed, 0);
    EXPECT_EQ(failed, 1);

    put("own_Voices");
    player.LoadSongAudio(song, Ref<MapData>());
    Frames(20);
    EXPECT_EQ(completed, 1);
    EXPECT_NEAR(player.GetLength(), 0.1f, 0.01f);
    player.Dispose();
    EXPECT_FALSE(player.voiceSource->Clip());

    player.SetVolume(true, 0);
    player.SetVolume(false, 0.5f);
    EXPECT_EQ(player.mainSource->Volume(), 0.5f);
    EXPECT_EQ(player.voiceSource->Volume(), 0);
    player.LoadSongAudio(song, Silence(1));
    // A clip that is handed over directly needs no frames to load, and the song loses its mark for
    // vocals.
    EXPECT_EQ(completed, 2); // completed inside the call
    EXPECT_FALSE(song->hasVocal);
}

TEST_F(MusicControllerTest, MissingMusicReachesThePlayOnce)
{
    song->hasVocal = true;
    clock->Init(song, play);
    clock->LoadMusic(song);
    Frames(10);
    EXPECT_EQ(TakeNotes(), "no test");
    EXPECT_FALSE(clock->CanStartGame());
}

/// Otherwise the song would end early, and count as won.
TEST_F(MusicControllerTest, MusicWithoutItsEndIsDamaged)
{
    std::string notes;
    for (int second = 0; second < 30; ++second)
        notes += fmt::format("{}[{},0,0]", second ? "," : "", 1000 * second);
    const std::string chart = R"({"song":{"bpm":120,"notes":[{"sectionNotes":[)" + notes + "]}]}}";
    // The last note is at 29 s. Music of 28.9 s is still accepted, so the end may be slightly
    // short, but 25 s is refused, as is an empty clip.
    const std::pair<double, const char*> cases[] = {
        {0, "no test"}, {6, "no test"}, {25, "no test"}, {28.9, "start"}, {29.1, "start"}};
    for (const auto& [seconds, said] : cases) {
        Begin(chart, Silence(seconds));
        EXPECT_EQ(TakeNotes(), said) << seconds;
        EXPECT_EQ(clock->CanStartGame(), std::string(said) == "start");
    }
}
