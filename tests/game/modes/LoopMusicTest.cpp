// Tests the loop music: all singers stay in time, and a recording replays what was played.
#include "engine/base/Random.h"
#include "engine/object/Time.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "game/data/BinaryObjectStore.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/modes/loops/LoopGameActionTrackingController.h"
#include "game/modes/loops/MusicLoopGameController.h"
#include "game/progress/PlayerInfoController.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/layout/BannerArea.h"
#include "tests/game/play/SongPlay.h"

#include <cmath>
#include <gmock/gmock.h>

using namespace engine;
using namespace rvx;
using namespace test;
using testing::IsEmpty;

namespace {

/// Make the sound of a loop: a click at its start, on the left (0) or the right (1), or a steady sound on both sides.
AudioClipRef Click(int side, float seconds)
{
    // Two samples for each moment, left and right in turn.
    std::vector<float> samples(size_t(seconds * 48000) * 2);
    // 480 samples are 10 ms. The value 0.5 is well above the 0.1 from which the listeners below
    // count a sound.
    for (size_t i = 0; i < 480; ++i)
        samples[2 * i + size_t(side)] = 0.5f;
    return AudioClip::FromSamples("click", 48000, 2, std::move(samples));
}
AudioClipRef Steady(float seconds)
{
    return AudioClip::FromSamples("steady", 48000, 1, std::vector<float>(size_t(seconds * 48000), 0.4f));
}

// Opens a loop song and gives the tests short ways to its singers, places and recorder. LineUp
// turns the stage into a text, so that whole states can be compared before and after a change.
class LoopMusic : public SongPlay {
protected:
    // The listener refers to local variables of the test, and the mixer outlives them, so it must
    // be taken off.
    ~LoopMusic() override { SceneSound::Get().mixer.onBlock = {}; }
    // Adds the song to the catalog the first time only, so a test may call this again to enter the
    // scene anew. The run has to be started before the scene is loaded, because the name of the
    // scene comes from it.
    void Open(GameMode mode = GameMode::FreePlay)
    {
        if (!SongCatalog::ins->GetSong("soundcheck")) {
            AddSong("soundcheck", SongGameType::TUVO);
            SongCatalog::ins->GetSong("soundcheck")->isIncludeInBuild = true;
        }
        SongRun::ins->StartGame(mode, "soundcheck", false);
        ModeChoice::ins->gameMode = mode;
        LoadScene(SongRun::ins->GetSceneGameName());
        Frames(3);
        // The instance is checked first, because Game dereferences it.
        ASSERT_TRUE(Until([] { return MusicLoopGameController::instance && Game().IsPlaying(); }, 10));
    }
    // Looks the controller up on each call. A change of scene brings a new one, so don't keep a
    // reference to it, its icons or its places across such a change.
    static MusicLoopGameController& Game() { return *MusicLoopGameController::instance; }
    static LoopGameActionTrackingController& Tracker() { return LoopGameActionTrackingController::Instance(); }
    // The name must belong to an icon, because the result of the search is used unchecked.
    static LoopCharacterIcon& Icon(std::string_view name)
    {
        auto found =
            std::ranges::find_if(Game().loopCharacterIcons, [&](const auto& icon) { return icon->Name() == name; });
        return **found;
    }
    static LoopCharacterSlot& Slot(int index) { return *Game().loopCharacterSlots[size_t(index)]; }
    // Chooses the place and then clicks the icon, which takes the singer there.
    static void Place(std::string_view name, int slot)
    {
        Icon(name).tempSlot = &Slot(slot);
        Icon(name).InvokeAllOnClickEvent();
    }
    // Gives singers new data with one clip and a loop of 4.8 s. Those without a loop, which switch
    // the dark on and off, are skipped and use up no number.
    static void UseClips(const std::function<AudioClipRef(int)>& make)
    {
        int number = 0;
        for (const auto& icon : Game().loopCharacterIcons)
            if (icon->character->musicLoop)
                icon->character->musicLoop = std::make_shared<MusicLoopData>(MusicLoopData{{make(number++)}, 4.8f});
    }
    /// Returns the singers in their places, as in " Pip - - Bram(muted) ...". In the dark, "dark:" comes first.
    static std::string LineUp()
    {
        std::string text = Game().isHorror ? "dark:" : "";
        for (const auto& slot : Game().loopCharacterSlots)
            text +=
                " " + (slot->IsDefaultCharacter() ? "-" : slot->character->Name()) + (slot->isMute ? "(muted)" : "");
        return text;
    }
    void Hear(std::function<void(float left, float right)> listener)
    {
        // Splits each block into pairs of left and right samples. There is one listener at a time;
        // a second call replaces the first.
        SceneSound::Get().mixer.onBlock = [listener = std::move(listener)](const float* stereo, int frames) {
            for (int i = 0; i < frames; ++i)
                listener(stereo[2 * i], stereo[2 * i + 1]);
        };
    }
};

} // namespace

TEST_F(LoopMusic, AllPlacesStayInSightWhenTheWindowChanges)
{
    Open();
    for (const int width : {411, 720, 540}) {
        Screen::Fit(width, 960);
        Frames(1);
        for (const auto& slot : Game().loopCharacterSlots) {
            const float x = Game().mainCamera->WorldToScreen(slot->GetTransform().Position()).x;
            // Leaves a margin of 5 percent on both sides: at width 411 a singer must stand between
            // 20.55 and 390.45.
            EXPECT_TRUE(x > 0.05f * float(width) && x < 0.95f * float(width))
                << slot->Name() << " must be visible at width " << width;
        }
    }
}

TEST_F(LoopMusic, NoIconLiesOverASingerAboveABanner)
{
    Open();
    for (const float banner : {0.0f, 0.17f}) {
        BannerArea::heightDevideWidth = banner;
        Frames(3);
        const Object& panel = *Game().listIconScrollRect->GetObject().Parent();
        const Rect rect = panel.transform.LocalRect();
        // The upper edge of the panel as a point on the screen, where y grows upwards. Singers
        // must stand higher than this.
        const float edge = Canvas::ScreenPoint(panel, {0, rect.y + rect.height}).y;
        for (const auto& slot : Game().loopCharacterSlots)
            EXPECT_GT(Game().mapCamera->WorldToScreen(slot->GetTransform().Position()).y, edge)
                << "the panel covers a singer above a banner of height " << banner;
    }
    // The height is static and would otherwise move the layout of later tests.
    BannerArea::heightDevideWidth = 0;
}

TEST_F(LoopMusic, AllLayersStartOnTheSameSampleHoweverLongOnePlays)
{
    Open();
    // The clips are 0.1 s longer than the loop, as the real ones are, so each still sounds when
    // its next loop begins. Singers click on the left and on the right in turn, which lets the
    // listener tell layers apart.
    const AudioClipRef clicks[] = {Click(0, 4.9f), Click(1, 4.9f)};
    UseClips([&](int number) { return clicks[number % 2]; });
    // Both sides start one second in the past, so that a click on the very first sample counts as
    // new.
    long now = 0, last[2] = {-48000, -48000}, worst = 0;
    int together = 0;
    Hear([&](float left, float right) {
        const float sound[] = {left, right};
        ++now;
        for (int side : {0, 1}) {
            // A sound is a new click only after 0.1 s of quiet on its side. The exchange notes the
            // time of each loud sample, so the rest of a click is passed over.
            if (std::abs(sound[side]) < 0.1f || now - std::exchange(last[side], now) < 4800)
                continue;
            // The other side clicked less than 0.1 s ago, so both belong to the same loop. Left at
            // sample 1000 and right at 1003 give a distance of 3.
            if (now - last[1 - side] < 4800) {
                ++together;
                worst = std::max(worst, now - last[1 - side]);
            }
        }
    });
    Random random(5);
    const std::vector<double> steps = {1 / 30.0, 1 / 60.0, 0.0217};
    // Icons are clicked in six of ten cases, places muted in two, and solo switched on or off in
    // one each. Frames of three lengths keep the loops from falling in step with the frames.
    for (int i = 0; i < 240; ++i) {
        LoopCharacterSlot& slot = Slot(random.Int(0, 7));
        const int what = random.Int(0, 10);
        if (what < 6)
            Game().loopCharacterIcons[size_t(random.Int(0, 18))]->InvokeAllOnClickEvent();
        else if (what < 8)
            slot.ToggleMute();
        else
            Game().SetCharacterSoloState(&slot, what == 8);
        Play(random.Float(0.05f, 1), steps[size_t(i) % steps.size()]);
    }
    // Without this, the test would also pass if no two layers had ever been heard together.
    EXPECT_GT(together, 5);
    // 96 samples are 2 ms.
    EXPECT_LT(worst, 96) << "samples between two layers of the same loop";
}

TEST_F(LoopMusic, NoHoleBetweenTwoLoopsAtThirtyFramesASecond)
{
    Open();
    const AudioClipRef steady = Steady(4.9f);
    UseClips([&](int) { return steady; });
    Place("Pip", 2);
    Frames(3);
    long silent = 0, longest = 0;
    Hear([&](float left, float) {
        // Counts the quiet samples in a row and starts again at each loud one.
        silent = std::abs(left) < 0.1f ? silent + 1 : 0;
        longest = std::max(longest, silent);
    });
    Play(20, 1 / 30.0);
    // 20 s contain four changes of a 4.8 s loop, so there were enough seams to listen to. The
    // limit of 48 samples below is 1 ms.
    EXPECT_GE(Game().loopMusicController->loopIndex, 4);
    EXPECT_LT(longest, 48);
}

TEST_F(LoopMusic, EverybodyHasAPlaceALayerAndATwin)
{
    Open();
    EXPECT_EQ(Game().loopCharacterSlots.size(), 7u);
    int singers = 0;
    for (const auto& icon : Game().loopCharacterIcons) {
        const LoopCharacter& singer = *icon->character;
        EXPECT_TRUE(singer.icon && singer.iconDie) << singer.Name();
        // The two who switch the dark on and off are no singers: they need neither a loop nor a
        // twin.
        if (singer.isTurnOnHorror || singer.isTurnOffHorror)
            continue;
        ++singers;
        // Must end the test on failure, because the twin is dereferenced in the next line.
        ASSERT_TRUE(singer.swapCharacter) << singer.Name();
        // Both pointers must have the same type for the list, so the twin is made const too.
        for (const LoopCharacter* one : {&singer, &std::as_const(*singer.swapCharacter)}) {
            ASSERT_FALSE(one->musicLoop->musicLoops.empty()) << one->Name();
            for (const AudioClipRef& clip : one->musicLoop->musicLoops)
                // 0.1 s longer than the loop
                EXPECT_NEAR(clip->Length(), one->musicLoop->timeLoop + 0.1f, 0.001) << one->Name();
            // An animation is found by its name, so a step with a wrong name would show nothing on
            // the stage.
            for (const LoopCharacter::Steps* steps : {&one->animationDatas, &one->animationDatas2})
                for (const AnimationData& step : *steps)
                    EXPECT_TRUE(one->HasAnimation(step.animationName)) << one->Name() << " " << step.animationName;
        }
    }
    EXPECT_GE(singers, 16);
}

TEST_F(LoopMusic, ANewSingerWaitsForTheNextLoopAndARemovedOneIsSilentAtOnce)
{
    Open();
    Place("Juno", 0);
    Frames(2);
    EXPECT_TRUE(Slot(0).audioSource->IsPlaying()) << "the first singer must start at once";
    // Bram comes about 2 s into a loop of 4.8 s. A second later he must still be silent, and after
    // two more, at about 5 s, the next loop has begun.
    Play(2);
    Place("Bram", 1);
    Play(1);
    EXPECT_FALSE(Slot(1).audioSource->IsPlaying());
    Play(2);
    EXPECT_TRUE(Slot(1).audioSource->IsPlaying());
    Slot(1).ToggleMute();
    // A click on the icon of a singer on the stage takes him off. His place was muted before and
    // must come back without the mute, as the line-up below shows.
    Icon("Bram").InvokeAllOnClickEvent();
    EXPECT_FALSE(Slot(1).audioSource->IsPlaying());
    EXPECT_EQ(LineUp(), " Juno - - - - - -");
    Place("Pip", 0); // in the place of Juno
    EXPECT_EQ(LineUp(), " Pip - - - - - -");
    // Whoever is pushed out must also be free to be chosen again.
    EXPECT_FALSE(Icon("Juno").IsSelected());
}

TEST_F(LoopMusic, TheDarkBringsTwinsAndSlowerLoops)
{
    Open();
    Place("Pip", 0);
    Place("Neep", 3);
    Slot(3).ToggleMute();
    // The game's data has no link back from a dark version.
    Icon("Pip").character->swapCharacter->swapCharacter = nullptr;
    // Has to come second, because the line above reaches the twin through this link.
    Icon("Pip").character->swapCharacter = nullptr; // a singer without a dark version
    Place("Snuffer", 6);
    // Pip has no twin and leaves. Neep is replaced in his place, and his mute is gone. Snuffer
    // changes the stage but takes no place himself.
    EXPECT_EQ(LineUp(), "dark: - - - NeepNight - - -");
    EXPECT_EQ(Game().loopMusicController->bpm, 70);
    // Even an empty place has a character, and in the dark it is this one.
    EXPECT_EQ(Slot(0).character->Name(), "Awake");
    EXPECT_FALSE(Icon("Snuffer").IsSelected());
    Place("Match", 6);
    // The twins go back to the singers they came from, but Pip, who left, doesn't return.
    EXPECT_EQ(LineUp(), " - - - Neep - - -");
    EXPECT_EQ(Game().loopMusicController->bpm, 100);
    EXPECT_EQ(Game().addedCharacterCount, 2) << "dark versions must not count as new singers";
}

TEST_F(LoopMusic, NobodyMakesRoomForTheSnufferAlsoInAReplay)
{
    Open();
    // Seven singers fill all seven places, so Snuffer finds none free when he is clicked.
    const char* const band[] = {"Pip", "Neep", "Juno", "Bram", "Fold", "Beam", "Gloop"};
    for (int i = 0; i < 7; ++i)
        Place(band[i], i);
    auto countHeard = [] {
        return std::ranges::count_if(Game().loopCharacterSlots,
                                     [](const auto& s) { return s->audioSource->IsPlaying(); });
    };
    // The singers are already on the stage, so the recording must hold them as its beginning.
    Tracker().StartTracking();
    Play(1);
    Icon("Snuffer").OnClick();
    EXPECT_EQ(LineUp(), "dark: PipNight NeepNight JunoNight BramNight FoldNight BeamNight GloopNight");
    EXPECT_EQ(Game().addedCharacterCount, 0)
        << "must be 0 after the advertisement for seven singers, because dark versions don't count";
    Play(0.5);
    EXPECT_EQ(countHeard(), 7);
    const std::string dark = LineUp();
    Tracker().StopTracking();
    Tracker().StartReplaying();
    Play(0.5);
    EXPECT_EQ(countHeard(), 7) << "a replay places one singer in each frame, but all must start together";
    // The dark came 1 s into the recording. By now the replay is 1.5 s old and must have passed
    // it.
    Play(1);
    EXPECT_EQ(LineUp(), dark);
    EXPECT_EQ(countHeard(), 7);
}

TEST_F(LoopMusic, ARecordingPlaysTheSamePerformanceAlsoWhenItWasShared)
{
    Open();
    // Gloop comes and is muted before the recording starts, to check that the recording also keeps
    // the state it began with.
    Place("Gloop", 1);
    Slot(1).ToggleMute();
    Tracker().StartTracking();
    const std::vector<std::function<void()>> acts = {
        [] { Place("Juno", 0); }, [] { Slot(1).ToggleMute(); }, [] { Place("Fold", 4); }, [] { Slot(0).ToggleMute(); },
        // An empty place.
        [] { Game().SetCharacterSoloState(&Slot(6), false); }, [] { Place("Snuffer", 5); },
        [] { Game().SetCharacterSoloState(&Slot(4), true); }, [] { Place("Match", 5); }, [] { Icon("Juno").OnClick(); },
        [] { Place("Pip", 4); }, [] { Game().OnClickButtonRestart(); }, [] { Place("Jar", 2); }};
    std::vector<std::string> played, again;
    // Each act comes in the middle of its second and the line-up is noted at the end of it, so act
    // 3 happens at 3.5 s and is noted at 4 s.
    for (const auto& act : acts) {
        Play(0.5);
        act();
        Play(0.5);
        played.push_back(LineUp());
    }
    Tracker().StopTracking();

    // Sends the recording through its text form and back, as when one player gives it to another.
    auto shared = ReadSharedLoops(WriteSharedLoops("soundcheck", Tracker().recordedActions));
    ASSERT_TRUE(shared) << shared.Message();
    ComingPlay::ins->previewRecordedData = std::make_shared<LoopGameActionTrackingDataWrapper>(*shared);
    Open();
    // The scene must take the recording away when it starts, or the next start would replay it
    // again.
    EXPECT_FALSE(ComingPlay::ins->previewRecordedData);
    ASSERT_TRUE(Tracker().isReplaying);
    for (size_t i = 0; i < acts.size(); ++i) {
        // Looks 0.4 s after the act and 0.6 s before the next one, so small shifts in time don't
        // matter.
        Until([&] { return Tracker().currentTime >= float(i) + 0.9f; }, 5);
        again.push_back(LineUp());
    }
    EXPECT_EQ(again, played);
    Play(1);
    // The replay ends by itself, but the input stays closed until StopReplaying.
    EXPECT_FALSE(Tracker().isReplaying);
    EXPECT_FALSE(Game().TakesTouches()) << "must take no input until the replay is closed";
    Tracker().StopReplaying();
    EXPECT_TRUE(Game().TakesTouches());

    // The replay has placed Juno elsewhere. The place chosen now must win over any that is still
    // noted from then.
    Game().SelectSlot(&Slot(6));
    Icon("Juno").OnClick();
    EXPECT_TRUE(Slot(6).icon) << "must come to the chosen place, not to the one from the replay";
}

TEST_F(LoopMusic, AReplayIsHeardAsItWasRecorded)
{
    Open();
    Place("Juno", 0);
    Place("Gloop", 1);
    Place("Bram", 2);
    Play(8); // into the middle of a loop
    // Serves for both the recording and the replay. Only the recording clicks Fold; in the replay
    // he has to come from the recorded actions. Each of the 30 lines shows who is heard at that
    // moment, a quarter of a second apart.
    auto heard = [this] {
        std::string text;
        for (int i = 0; i < 30; ++i) {
            Play(0.1);
            if (i == 4 && Tracker().isTracking)
                Place("Fold", 4); // is heard from the next loop on, and only for a while
            if (i == 24 && Tracker().isTracking)
                Icon("Fold").OnClick();
            // Looks a while after the clicks, so that a difference of a frame doesn't change the
            // text.
            Play(0.15);
            for (const auto& slot : Game().loopCharacterSlots)
                text += slot->audioSource->IsPlaying() ? "x" : "-";
            text += "\n";
        }
        return text;
    };
    Tracker().StartTracking();
    const std::string recorded = heard();
    Tracker().StopTracking();
    Play(1);
    Tracker().StartReplaying();
    // The replay needs some frames to set up the three singers. Listening must begin when its
    // clock is still at 0, or the two texts would be shifted.
    Until([] { return Tracker().currentTime == 0 && Game().GetNumCharacterOnSlot() == 3; }, 1);
    EXPECT_EQ(heard(), recorded);
}

TEST_F(LoopMusic, LoopsStayInTimeAtAnyFrameRate)
{
    Open();
    Place("Juno", 0);
    const LoopMusicController& clock = *Game().loopMusicController;
    constexpr double Step = 0.017; // no loop ends exactly with a frame
    // Begins to measure at a change of loop, not in the middle of one.
    Until([&clock] { return clock.loopIndex == 1; }, 30, Step);
    const double begin = Time::Now();
    Until([&clock] { return clock.loopIndex == 11; }, 60, Step);
    // Both ends are seen up to one frame late, so the difference may be about one step. Ten loops
    // that each waited for the next frame would add up to more.
    EXPECT_NEAR(Time::Now() - begin, 10 * clock.TIME_LOOP, 1.1 * Step);
}

TEST_F(LoopMusic, WhoJoinsOnTheOneJoinsTheSameLoopInAReplayAtAnyFrameRate)
{
    Open();
    Place("Juno", 0);
    const LoopMusicController& clock = *Game().loopMusicController;
    auto joins = [&](double step) {
        EXPECT_TRUE(Until([] { return Slot(4).audioSource->IsPlaying(); }, 30, step));
        return clock.loopIndex;
    };
    constexpr double Step = 0.017;
    for (int frame = 0; frame < 5; ++frame) { // the next loop begins in one of these frames
        Tracker().StartTracking();
        // Stops with between 1.5 and 2.5 frames left in loop 4.
        Until([&clock] { return clock.loopIndex == 4 && clock.GetLoopTimeRemaining() < 2.5 * Step; }, 30, Step);
        Frames(frame, Step);
        const int present = clock.loopIndex;
        Place("Fold", 4);
        const int loop = joins(Step);
        Tracker().StopTracking();
        // After 0 or 1 more frames it is still loop 4, and after 3 or 4 it is loop 5. After 2
        // frames either is possible, so that case is compared with itself.
        EXPECT_EQ(present, frame < 2 ? 4 : frame > 2 ? 5 : present);
        // Fold joins at the loop after the one in which he was placed, however little of that one
        // was left.
        EXPECT_EQ(loop, present + 1);
        // Neither rate fits the step of the recording, so the replay's frames fall differently
        // around the change of loop.
        for (const double rate : {58, 144}) {
            Tracker().StartReplaying();
            EXPECT_EQ(joins(1 / rate), loop) << "frame " << frame << " at " << rate << " frames a second";
            Tracker().StopReplaying();
        }
        // Takes Fold off again, so that the next round can place him anew.
        Icon("Fold").OnClick();
    }
}

TEST_F(LoopMusic, SavedRecordingsAreListedAndDamagedSharesRefused)
{
    Open();
    Tracker().StartTracking();
    Place("Juno", 0);
    // 2.125 can be stored exactly as a float and lies just between 2.12 and 2.13, so it is a true
    // tie.
    Tracker().currentTime = 2.125f;
    Tracker().StopTracking();
    ASSERT_TRUE(Tracker().SaveRecordedAction("soundcheck"));
    ASSERT_EQ(PlayerDataPrefs::GetRecordedList("soundcheck").size(), 1u);
    const auto loaded =
        BinaryObjectStore::Instance().Load<LoopActions>(PlayerDataPrefs::GetRecordedList("soundcheck")[0]);
    // The two actions are the placing of Juno and the end, which StopTracking adds.
    ASSERT_TRUE(loaded && loaded->size() == 2);
    EXPECT_EQ((*loaded)[1]->time, 2.12f) << "a tie must be rounded to the even digit";

    // The end is of type 3 and has -1 for both indices. The space in the song's name is dropped.
    EXPECT_EQ(WriteSharedLoops("my song", {loaded->back()}),
              R"({"a005":"mysong","a000":[{"a001":3,"a004":2.12,"a002":-1,"a003":-1}]})");
    // Besides broken text, this refuses an empty list, an empty action, times that run backwards
    // as from 5 to 1, and a time below 0.
    for (const char* text :
         {"", "hello", "{}", "[1,2]", R"({"a005":"x","a000":[]})", R"({"a005":"x","a000":[null]})",
          R"({"a005":"x","a000":[{"a001":0,"a004":5},{"a001":0,"a004":1}]})",
          R"({"a005":"x","a000":[{"a001":0,"a004":-1}]})", R"({"a005":"soundcheck","a000":[{"a001":0,)"})
        EXPECT_FALSE(ReadSharedLoops(text)) << text;

    // Actions with places or singers that don't exist do nothing.
    for (int type = -1; type < 8; ++type)
        for (int index : {-1, 7, 1 << 30}) {
            // With seven places, 7 is the first index behind the end. There is nothing to compare;
            // the test passes if the calls return.
            LoopGameActionTrackingData action{LoopGameActionType(type), 0, index, index};
            Tracker().PlayAction(action);
        }
}

TEST_F(LoopMusic, TurningTheScreenKeepsTheLineUp)
{
    Open();
    Place("Juno", 0);
    Place("Bram", 4);
    Slot(4).ToggleMute();
    // The dark has to survive the turns too, and LineUp shows it in front of the singers.
    Place("Snuffer", 1);
    const std::string before = LineUp();
    for (const char* scene : {"GameContainerLandscape", "GameContainer"}) {
        Game().OnClickButtonRotateScreen();
        Frames(1);
        Game().OnClickButtonRotateScreen(); // a second click changes nothing
        ASSERT_TRUE(Until([&] { return World::Get().ActiveScene() == scene; }, 10));
        ASSERT_TRUE(Until([] { return MusicLoopGameController::instance && Game().IsPlaying(); }, 10));
        EXPECT_EQ(LineUp(), before) << scene;
        // The line-up travels in this shared state. The new scene must empty it, or a later start
        // would find old singers there.
        EXPECT_THAT(DataTransaction::Instance().currentLoopGameState, IsEmpty());
    }
}

TEST_F(LoopMusic, TheStageLiesWhileTheWindowDoes)
{
    Open();
    Place("Juno", 0);
    const std::string before = LineUp();
    for (const bool isWide : {true, false}) {
        // Changes the window alone, without a click on the button; the scene has to follow the
        // shape by itself.
        Screen::Fit(isWide ? 1707 : 540, 960);
        ASSERT_TRUE(Until([&] { return (World::Get().ActiveScene() == "GameContainerLandscape") == isWide; }, 10));
        ASSERT_TRUE(Until([] { return MusicLoopGameController::instance && Game().IsPlaying(); }, 10));
        EXPECT_EQ(LineUp(), before);
        Frames(2);
        EXPECT_EQ(Game().topBarMenuUI->buttonRotateScreen->IsActive(), !isWide)
            << "must be hidden in a wide window, where the screen can't be turned";
    }
    const std::optional<PlayerPPData> plays = PlayerInfoController::GetSongPlayMost();
    ASSERT_TRUE(plays);
    EXPECT_EQ(plays->pp, 1) << "must count as one play, however often the window has changed";
    // Entering the song again is a new play, so the count does go up when it should.
    Open();
    EXPECT_EQ(PlayerInfoController::GetSongPlayMost()->pp, 2);
}

TEST_F(LoopMusic, AReplayBeginsAnewWhenTheScreenTurns)
{
    // A singer is placed after 1 s and the recording ends after 2 s.
    constexpr const char* Replay = R"({"a005":"soundcheck","a000":[{"a001":0,"a004":1,"a002":0,"a003":0},)"
                                   R"({"a001":3,"a004":2,"a002":-1,"a003":-1}]})";
    auto recording = ReadSharedLoops(Replay);
    ASSERT_TRUE(recording) << recording.Message();
    ComingPlay::ins->previewRecordedData = std::make_shared<LoopGameActionTrackingDataWrapper>(*recording);
    Open();
    const std::string before = LineUp();
    // Stops between the two actions, when the singer is on the stage and the replay is still
    // running.
    Play(1.5);
    const std::string during = LineUp();
    // If the replay had changed nothing, the comparisons below would hold without proving
    // anything.
    ASSERT_NE(during, before);
    Game().OnClickButtonRotateScreen();
    ASSERT_TRUE(Until([] { return World::Get().ActiveScene() == "GameContainerLandscape"; }, 10));
    ASSERT_TRUE(Until([] { return MusicLoopGameController::instance && Game().IsPlaying(); }, 10));
    EXPECT_TRUE(Tracker().isReplaying);
    EXPECT_TRUE(Game().topBarMenuUI->buttonStopPreviewRecord->IsActiveInTree());
    EXPECT_EQ(LineUp(), before) << "singers must not be there before the replay places them";
    // The same 1.5 s bring the same line-up again, so the replay's clock has started from 0 in the
    // new scene.
    Play(1.5);
    EXPECT_EQ(LineUp(), during);

    // From here on the recording is closed but not saved, and turning the screen must not lose it.
    Game().topBarMenuUI->OnStopPreviewRecord();
    for (const char* scene : {"GameContainer", "GameContainerLandscape"}) {
        EXPECT_TRUE(Game().topBarMenuUI->buttonSaveRecord->IsActiveInTree())
            << "players must be able to save a recording that they got from somebody else";
        Game().OnClickButtonRotateScreen();
        ASSERT_TRUE(Until([&] { return World::Get().ActiveScene() == scene; }, 10));
        ASSERT_TRUE(Until([] { return MusicLoopGameController::instance && Game().IsPlaying(); }, 10));
        Frames(2);
    }
    // Once it is saved there is nothing left to keep, so the button for a new recording takes the
    // place of the one for saving.
    Tracker().isSaved = true;
    Game().topBarMenuUI->OnStopPreviewRecord();
    EXPECT_FALSE(Game().topBarMenuUI->buttonSaveRecord->IsActive());
    EXPECT_TRUE(Game().topBarMenuUI->buttonRecord->IsActive());
}

TEST_F(LoopMusic, ARecordingIsSeenTurnsWithTheScreenAndIsNotLeftUnasked)
{
    Open();
    // An open stage without a recording isn't a play under way.
    EXPECT_FALSE(IsPlayUnderWay());
    Game().topBarMenuUI->ShowTopBarMenu();
    Game().topBarMenuUI->OnStartRecord();
    Place("Juno", 0);
    // The time must stay visible when the menu around it is closed, because the recording goes on.
    Game().topBarMenuUI->HideTopBarMenu();
    EXPECT_TRUE(Game().topBarMenuUI->timeRecordTxt->GetObject().IsActiveInTree());
    EXPECT_TRUE(IsPlayUnderWay()) << "must count as a play, so that rewards wait";
    Play(2);

    Game().OnClickButtonRotateScreen();
    // Counted before the new scene is there. Putting the singers back on the new stage must not be
    // recorded as new actions.
    const size_t actions = Tracker().recordedActions.size();
    ASSERT_TRUE(Until([] { return World::Get().ActiveScene() == "GameContainerLandscape"; }, 10));
    ASSERT_TRUE(Until([] { return MusicLoopGameController::instance && Game().IsPlaying(); }, 10));
    EXPECT_TRUE(Tracker().isTracking);
    // The clock goes on from about 2 s; neither a new start nor the time for the change of scene
    // may show in it.
    EXPECT_NEAR(Tracker().currentTime, 2, 0.1f);
    EXPECT_EQ(Tracker().recordedActions.size(), actions);
    EXPECT_TRUE(Game().topBarMenuUI->timeRecordTxt->GetObject().IsActiveInTree());

    // The recording isn't finished, so going back opens a question first.
    Game().OnClickButtonBack();
    const float now = Tracker().currentTime;
    Play(2);
    EXPECT_NEAR(Tracker().currentTime, now, 0.05f) << "must not record while a question is open";
    CommonPopup::ins()->OnClickButton1(); // answers no
    Play(1);
    EXPECT_EQ(World::Get().ActiveScene(), "GameContainerLandscape");
    // Sets the clock by hand to a recording of a minute, without playing that long.
    Tracker().currentTime = 60;
    Game().topBarMenuUI->OnStopRecord();
    Game().topBarMenuUI->OnSaveRecord();
    // The recording is saved now, so the same button leaves at once.
    Game().OnClickButtonBack();
    Frames(3);
    EXPECT_FALSE(CommonPopup::ins()->IsShown());
    EXPECT_NE(World::Get().ActiveScene(), "GameContainerLandscape");
}

TEST_F(LoopMusic, LoopsGoOnWhereTheyWereWhenARecordingTurns)
{
    Open();
    Place("Juno", 0);
    Tracker().StartTracking();
    // Leaves the first loop at about 2 of its 4.8 s, so that a loop that began anew after the turn
    // could be told from one that went on.
    Play(2);
    Game().OnClickButtonRotateScreen();
    ASSERT_TRUE(Until([] { return World::Get().ActiveScene() == "GameContainerLandscape"; }, 10));
    ASSERT_TRUE(Until([] { return MusicLoopGameController::instance && Game().IsPlaying(); }, 10));
    Frames(2);
    // Juno must be heard again right after the turn, not from the next loop on.
    EXPECT_TRUE(Slot(0).audioSource->IsPlaying());
    Place("Fold", 4);
    auto joins = [this] {
        EXPECT_TRUE(Until([] { return Slot(4).audioSource->IsPlaying(); }, 12));
        return Tracker().currentTime;
    };
    const float time = joins();
    // The recording and the first loop began together, so the next loop begins at 4.8 s. If the
    // loop had started anew with the scene, Fold would join about 2 s later.
    EXPECT_NEAR(time, 4.8f, 0.05f);
    Tracker().StopTracking();
    Tracker().StartReplaying();
    // The replay runs without the turn in between and must still bring Fold in at the same time.
    EXPECT_NEAR(joins(), time, 0.05f);
}
