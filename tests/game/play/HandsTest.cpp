// Plays whole songs with touches and keys: late, early, inexact, at random, and with pauses.
#include "engine/base/Random.h"
#include "game/data/SettingController.h"
#include "game/levels/StoryWeeks.h"
#include "game/levels/Weeks.h"
#include "game/online/PlayerPPManager.h"
#include "game/play/field/Movement.h"
#include "game/play/hud/GameUI.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/hud/TouchEffect.h"
#include "game/play/music/MusicController.h"
#include "game/progress/LuckyItems.h"
#include "game/stage/IntroData.h"
#include "tests/engine/scene/Parts.h"
#include "tests/game/play/Fingers.h"
#include "tests/game/play/SongPlay.h"

#include <fmt/core.h>

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

class Hands : public SongPlay {
protected:
    // Input is one shared object, so a key still down when a test ends, for example after a failed
    // ASSERT, would reach the next test.
    ~Hands() override { Input::Get().ReleaseAll(0); }

    /// Uses chords, and long notes that end among other notes, so that hits, misses and ends of long notes fall into
    /// one frame.
    void UseBusyNotes()
    {
        // Each note is [milliseconds, lane, length in milliseconds]. The gap to the next time is
        // 190 + (37 * i) % 170, at most 359 ms, so both long lengths, 370 and 610, outlast the
        // start of the next note. For i = 0 this gives [1000,0,610] and [1000,2,370]; i = 1
        // follows at 1190.
        std::string notes;
        for (int i = 0, time = 1000; time < 59000; time += 190 + 37 * i % 170, ++i) {
            notes += fmt::format("{}[{},{},{}]", i ? "," : "", time, i % 4, i % 5 == 0 ? 610 : 0);
            if (i % 3 == 0)
                notes += fmt::format(",[{},{},{}]", time, (i + 2) % 4, i % 2 ? 0 : 370);
        }
        UseNotes(notes);
    }

    std::string Result() const
    {
        return fmt::format("perfect {} good {} cool {} bad {} miss {} score {} combo {} longest {} health {}",
                           play->perfectCount, play->goodCount, play->coolCount, play->badCount, play->missCount,
                           play->score, play->combo, play->playerPPSystem->maxCombo, play->healthBar->currentHealth);
    }

    /// Plays a minute at several frame rates, also with frames that take half a second. The results must be equal.
    template<class F> void ExpectOneResult(F plan)
    {
        // The default of 1000 s lies beyond the 60 s that are played, so it means no hang. With
        // 3.3, the first frame after 3.3 s takes half a second, and the next hang is due at 6.6 s.
        struct Machine {
            int rate;
            double hangsEvery = 1000; ///< seconds
        };
        std::string first;
        for (const Machine& machine : {Machine{60}, {30}, {144}, {60, 3.3}}) {
            SCOPED_TRACE(testing::Message() << machine.rate << " frames, hangs every " << machine.hangsEvery << " s");
            Start("click");
            ILuckyItems::current.Reset(); // lucky items appear at random, which would change the result
            // Health begins in the middle of a wide range, so that it doesn't run into an end,
            // where further gains or losses would no longer show.
            play->healthBar->SetMaxHealth(1000);
            play->healthBar->SetPlayerHealth(500);
            ASSERT_TRUE(Until([this] { return play->GetSongPosition() > 0.1f; }, 5));
            Fingers fingers(*play);
            plan(fingers);
            double nextHang = machine.hangsEvery;
            while (play->GetSongPosition() < 60) {
                const bool hangs = play->GetSongPosition() > nextHang;
                const double step = hangs ? 0.5 : 1.0 / machine.rate;
                nextHang += hangs ? machine.hangsEvery : 0;
                // The fingers move first, up to the time at which the coming frame will end, so
                // that this frame finds the presses that fall inside it.
                fingers.MoveUntil(Time::RealNow() + step);
                Frames(1, step);
            }
            if (first.empty())
                first = Result();
            EXPECT_EQ(Result(), first);
        }
    }

    /// Runs frames, and updates the input before each of them, so that keys arrive as they do from a window.
    void PlayKeys(double seconds)
    {
        // Even a tiny duration gives one frame: PlayKeys(0.01) is one input update and one frame,
        // PlayKeys(0.049) three of each.
        for (double time = 0; time < seconds; time += 1 / 60.0) {
            Input::Get().Update(Screen::Height(), 1);
            Frames();
        }
    }
    void PlayKeysUntil(float position)
    {
        // Gives up after 600 frames, about ten seconds, without a failure, so the checks after a
        // call must notice a song that stood still. Runs nothing if the position is already
        // reached.
        for (int i = 0; i < 600 && play->GetSongPosition() < position; ++i)
            PlayKeys(0.01);
    }
};

} // namespace

TEST_F(Hands, TheSameFingersGetTheSameResultAtAnyFrameRate)
{
    UseBusyNotes();
    ExpectOneResult([this](Fingers& fingers) {
        // Seconds by which the presses are off, used in turn. The counter starts at 0 in each call
        // of the plan, so note for note, every machine gets the same error. Long notes are let go
        // after 70 % of their length.
        constexpr float Errors[] = {0, 0.07f, -0.07f, 0.09f, -0.1f, 0.13f, -0.135f, 0.18f, 0.3f, -0.03f};
        int number = 0;
        for (const BoxRef& note : play->musicController->levelData->boxes)
            if (note->mustHitSection)
                fingers.Press(note->note_id, note->start_time + Errors[number++ % std::size(Errors)],
                              std::max(0.05f, note->length * 0.7f));
    });
    for (int count : {play->perfectCount, play->goodCount, play->coolCount, play->badCount, play->missCount})
        EXPECT_GT(count, 4);
}

TEST_F(Hands, MashingGetsTheSameResultAtAnyFrameRate)
{
    UseBusyNotes();
    ExpectOneResult([](Fingers& fingers) {
        // The seed is set inside the plan, so that each machine gets the same presses. A generator
        // outside would go on where the previous run had stopped.
        Random random(5);
        for (int lane = 0; lane < 4; ++lane)
            for (float time = 0.5f; time < 59; time += random.Float(0.1f, 1.4f)) {
                const float length = random.Float(0.02f, 0.6f);
                fingers.Press(lane, time, length);
                // Adds the length too, so that the next press in this lane begins at least 0.1 s
                // after this one has ended.
                time += length;
            }
    });
    EXPECT_GT(play->missCount, 20);
}

/// The music can only begin at the start of a frame. Until then, the first note waits on the line.
TEST_F(Hands, TheVeryFirstNoteCanBeHitOnASlowMachine)
{
    for (const double step : {0.13, 0.17, 0.2}) {
        UseNotes("[0,0,0],[9000,3,0]");
        Start("click");
        Fingers fingers(*play);
        fingers.Press(0, play->timeUntilMusicStart, 0.05f);
        while (play->GetSongPosition() < 0.5f) {
            fingers.MoveUntil(Time::RealNow() + step);
            Frames(1, step);
        }
        EXPECT_EQ(play->perfectCount, 1) << step;
    }
}

TEST_F(Hands, ALongNoteCanBeTakenUpAgainAfterAPause)
{
    constexpr int Key = 'f';
    UseNotes("[2000,1,2000]");
    struct Case {
        const char* name;
        double liftAt, pressAt; ///< seconds after the pause began; the notes go on after 3
        bool isWhole;
    };
    for (const Case& c : {Case{"held all the time", -1, -1, true},
                          {"pressed again while it is counted down", 0.2, 2, true},
                          {"pressed again a little late", 0.2, 3.15, true},
                          {"let go", 0.2, -1, false}}) {
        SCOPED_TRACE(c.name);
        Start("click");
        PlayKeysUntil(1.99f);
        Input::Get().InjectKey(Key, true);
        PlayKeysUntil(3);
        Ref<BoxBase> note = play->heldBoxes.at(0)->Get<BoxBase>();
        play->PauseGame();
        // Each pass runs three frames, 0.05 s, in step with the variable. Sums of 0.05 aren't
        // exact, so moments are compared with a tolerance smaller than half a step, and each
        // matches one pass; -1 matches none. The game is resumed at 1, the notes move on at 3, and
        // the second half of the note is over at 4, before the loop ends.
        for (double time = 0; time < 4.5; time += 0.05) {
            if (std::abs(time - 1) < 0.01)
                play->ResumeGame();
            if (std::abs(time - c.liftAt) < 0.01)
                Input::Get().InjectKey(Key, false);
            if (std::abs(time - c.pressAt) < 0.01)
                Input::Get().InjectKey(Key, true);
            PlayKeys(0.049);
        }
        EXPECT_TRUE(note->isTouchEnded);
        // A key that comes back 0.15 s after the notes moved on still earns the whole length. Let
        // go for good, the note keeps what was held from 2 to 3 s, half of its two seconds.
        if (c.isWhole)
            EXPECT_FLOAT_EQ(note->heldLength, note->sizeY);
        else
            EXPECT_NEAR(note->heldLength, note->sizeY / 2, 0.3f);
        EXPECT_EQ(play->missCount, 0);
        Input::Get().InjectKey(Key, false);
        PlayKeys(0.1);
    }
}

TEST_F(Hands, APressIsJudgedByTheSpeedAtWhichItsNoteWasSeen)
{
    UseNotes("[2000,1,0]");
    for (const bool isBeforeChange : {true, false}) {
        Start("click");
        // The press comes about 60 ms after the note's time. At the usual speed this is still a
        // PERFECT; at four times the speed it is too late for one but still a hit, so the combo is
        // 1 in both cases.
        PlayKeysUntil(2.06f);
        play->movement.ChangeSpeed(4 * play->defaultBoxSpeed); // there, the time for a PERFECT is half as long
        // The third argument is the time of the press, 1 ms before or after the change of speed.
        // Both are judged in a frame after the change, so nothing but this time tells them apart.
        Input::Get().InjectKey('f', true, Time::RealNow() + (isBeforeChange ? -0.001 : 0.001));
        PlayKeys(0.01);
        EXPECT_EQ(play->perfectCount, isBeforeChange);
        EXPECT_EQ(play->combo, 1);
        Input::Get().InjectKey('f', false);
        PlayKeys(0.1);
    }
}

TEST_F(Hands, APressInTheVeryFrameOfThePauseCounts)
{
    UseNotes("[2000,1,0]");
    Start("click");
    PlayKeysUntil(1.99f);
    Input::Get().InjectKey('f', true);
    Input::Get().InjectKey(Key::Escape, true);
    PlayKeys(0.01);
    EXPECT_EQ(play->State(), GameState::PAUSE);
    EXPECT_EQ(play->perfectCount, 1);
    Input::Get().InjectKey('f', false);
    Input::Get().InjectKey(Key::Escape, false);
}

TEST_F(Hands, ADelayThatIsMadeShorterInAPauseCostsNoNote)
{
    UseNotes("[2000,1,0]");
    SettingController::SetTimeNoteDelay(400, "");
    Start("click");
    // This is 0.2 s after the note's own time but within the 400 ms of the delay, so taking the
    // delay away could put the note behind the player before it was ever playable.
    PlayKeysUntil(2.2f);
    play->PauseGame();
    SettingController::SetTimeNoteDelay(0, "");
    play->LoadNoteTimeDelayConfig();
    play->ResumeGame();
    ASSERT_TRUE(Until([this] { return play->isPlaying(); }, 5));
    PlayKeysUntil(1.99f);
    Input::Get().InjectKey('f', true);
    PlayKeys(0.1);
    EXPECT_EQ(play->perfectCount, 1);
    Input::Get().InjectKey('f', false);
}

TEST_F(Hands, ANoteThatWasHeldInDeathComesOnceMore)
{
    constexpr int Key = 'f';
    UseNotes("[3000,1,2000]");
    Start("click");
    PlayKeysUntil(2.99f);
    Input::Get().InjectKey(Key, true);
    PlayKeysUntil(4);
    Ref<BoxBase> note = play->heldBoxes.at(0)->Get<BoxBase>();
    // The note has been held for one of its two seconds. The key stays down through death and is
    // lifted before the revival, so that the second hold needs a new press.
    play->healthBar->Decrease(999);
    PlayKeys(8);
    Input::Get().InjectKey(Key, false);
    play->Revival(false);
    PlayKeysUntil(2);
    ASSERT_TRUE(Until([this] { return play->isPlaying(); }, 5));
    // The song has to come to the note again. The new press is 50 ms late and lasts past the end
    // at 5 s; the held length must still be whole, and the broken first hold must not count as a
    // miss.
    PlayKeysUntil(3.05f);
    EXPECT_FALSE(note->isTouchEnded);
    Input::Get().InjectKey(Key, true);
    PlayKeysUntil(5.1f);
    EXPECT_TRUE(note->isTouchEnded);
    EXPECT_FLOAT_EQ(note->heldLength, note->sizeY);
    EXPECT_EQ(play->missCount, 0);
}

TEST_F(Hands, AWrongPressShowsOnItsLaneAtOnceAHarmlessOneDoesNot)
{
    UseNotes("[3000,1,0]");
    Start("click");
    auto crosses = [] {
        return std::ranges::count_if(FindAll<TouchEffect>(), [](const Ref<TouchEffect>& effect) {
            return effect->id == "wrong" && effect->GetObject().Find("Cross")->Get<SpriteRenderer>()->color.a > 0.9f;
        });
    };
    // The note comes at 3 s in lane 1, and J is lane 2. A press there is harmless 2.5 s before the
    // note, but wrong 0.9 s and 0.4 s before it. The second value is the total of misses so far,
    // not those of this press.
    for (const auto& [time, wrong] : {std::pair(0.5f, 0), {2.1f, 1}, {2.6f, 2}}) {
        SCOPED_TRACE(time);
        PlayKeysUntil(time);
        Input::Get().InjectKey('j', true);
        PlayKeys(0.01);
        EXPECT_EQ(crosses(), wrong > 0);
        EXPECT_EQ(play->missCount, wrong);
        Input::Get().InjectKey('j', false);
        PlayKeys(0.4);
        EXPECT_EQ(crosses(), 0);
    }
}

TEST_F(Hands, BeginnersReadTheKeysOnTheShapes)
{
    Start("click");
    Play(2); // the shapes slide in
    const Ref<Object> letters = play->tTapArea->Find("KeyLetters(Clone)");
    ASSERT_TRUE(letters);
    std::string text;
    for (size_t lane = 0; lane < letters->ChildCount(); ++lane) {
        text += letters->Child(lane)->Get<Label>()->Text();
        const Vec3 shape = play->GetPressPoint(int(lane), false), place = letters->Child(lane)->transform.Position();
        EXPECT_NEAR(place.x, shape.x, 0.01f);
        EXPECT_NEAR(place.y, shape.y, 0.01f);
    }
    EXPECT_EQ(text, "DFJK");

    Weeks::ins->BuildWeekRelationships();
    const std::vector<WeekInfo> story = StoryWeeks();
    ASSERT_FALSE(story.empty());
    Weeks::ins->SetWeekCompleteStatus(GameMode::StoryMode, story.front().week, 1);
    UseNotes("[1000,1,0]");
    Start("click");
    // Looks the letters up at each call, because those found above belong to the play before the
    // second Start.
    const auto areShown = [this] {
        const Ref<Object> letters = play->tTapArea->Find("KeyLetters(Clone)");
        return letters && letters->IsActive();
    };
    PlayKeysUntil(0.5f);
    EXPECT_TRUE(areShown()) << "the player may have finished the first week long ago";
    PlayKeysUntil(3);
    EXPECT_GT(play->playerNotesPassedCount, 0);
    EXPECT_FALSE(areShown());
    play->PauseGame();
    Play(0.1f);
    EXPECT_TRUE(areShown());
    Input::Get().InjectTouch(7, TouchPhase::Began, {}, 0);
    Input::Get().InjectTouch(7, TouchPhase::Cancelled, {}, 0);
    Play(0.1f);
    EXPECT_FALSE(areShown()) << "players who touch the screen need no keys";
}

TEST_F(Hands, TheSongStartsWhenItIsSaid)
{
    for (const int bpm : {60, 100, 190}) {
        SCOPED_TRACE(bpm);
        UseNotes("[9000,1,0]", bpm);
        Start("click");
        auto expectGo = [this] {
            // The position stands still during a countdown, so its first rise marks the moment at
            // which the song moves.
            const float before = play->GetSongPosition();
            ASSERT_TRUE(Until([&] { return play->GetSongPosition() > before; }, 8));
            EXPECT_TRUE(play->gameUI->introData->goSprite->IsActive());
            Play(0.1);
            EXPECT_TRUE(play->gameUI->introData->goSprite->IsActive());
        };
        expectGo();
        play->PauseGame();
        Play(0.5);
        play->ResumeGame();
        // Shortly before the countdown ends, GO must be hidden again. Otherwise a sprite left over
        // from the first start would satisfy the next check.
        Play(1.8);
        EXPECT_FALSE(play->gameUI->introData->goSprite->IsActive());
        expectGo();
    }
}

/// While a skill hits the notes, players go on pressing, even shortly after it has ended. That must cost nothing.
TEST_F(Hands, WhoPlaysOnWhileASkillPlaysLosesNothing)
{
    UseNotes("[2000,0,0],[2200,0,0],[3000,1,0],[4000,0,0],[4200,0,0],[9000,3,0]");
    Start("click");
    ASSERT_TRUE(Until([this] { return play->GetSongPosition() > 0.1f; }, 5));
    Fingers fingers(*play);
    // The skill ends at 4.05. Until then, 2.5 meets no note and 3.02 comes while the note is in
    // lane 1; neither costs anything. 4.08 is meant for the note at 4, which the skill has already
    // hit. 4.2 is the player's own hit, so the five PERFECTs are four from the skill and one from
    // the player. At 8.3, the last note is 0.7 s away in another lane: the one miss.
    for (const float time : {2.02f, 2.22f, 2.5f, 3.02f, 4.08f, 4.2f, 8.3f})
        fingers.Press(0, time, 0.05f);
    auto playUntil = [&](float time) {
        while (play->GetSongPosition() < time) {
            fingers.MoveUntil(Time::RealNow() + 1 / 60.0);
            Frames();
        }
    };
    play->AutoPlay();
    playUntil(4.05f);
    play->StopAutoPlay();
    playUntil(5);
    EXPECT_EQ(play->perfectCount, 5);
    EXPECT_EQ(play->missCount, 0);
    EXPECT_EQ(play->combo, 5);
    playUntil(8.5f);
    EXPECT_EQ(play->missCount, 1) << "after the skill, a wrong press must count again";
}

TEST_F(Hands, FingersTakeNothingFromNotesThatHitThemselves)
{
    UseNotes("[2000,0,0],[2190,0,0],[3000,1,1500],[5000,2,0],[9000,3,0]");
    struct Case {
        const char* name;
        int lane;
        float time, length;
    };
    std::string alone;
    // The first case presses 1.8 s before the first note, so its result is that of the skill
    // alone, and the others must equal it. 2.05 is 50 ms late for one note and 140 ms early for
    // the next; the press at 3.05 lets go at 3.25 of a note that lasts until 4.5.
    for (const Case& c : {Case{"none", 0, 0.2f, 0.01f},
                          {"late, when the next one is near", 0, 2.05f, 0.04f},
                          {"a long note is let go", 1, 3.05f, 0.2f},
                          {"early", 2, 4.88f, 0.05f}}) {
        SCOPED_TRACE(c.name);
        Start("click");
        ILuckyItems::current.Reset();
        ASSERT_TRUE(Until([this] { return play->GetSongPosition() > 0.1f; }, 5));
        Fingers fingers(*play);
        fingers.Press(c.lane, c.time, c.length);
        play->AutoPlay();
        while (play->GetSongPosition() < 6) {
            fingers.MoveUntil(Time::RealNow() + 1 / 60.0);
            Frames();
        }
        play->StopAutoPlay();
        if (alone.empty())
            alone = Result();
        EXPECT_EQ(Result(), alone);
    }
    EXPECT_EQ(play->perfectCount, 4);
}

TEST_F(Hands, WhoPressesEarlyWhenASkillEndsHitsAllTheSame)
{
    UseNotes("[2000,0,0],[3000,1,0],[9000,3,0]");
    Start("click");
    ASSERT_TRUE(Until([this] { return play->GetSongPosition() > 0.1f; }, 5));
    Fingers fingers(*play);
    // Both presses come 0.2 s before their notes, which is too early for a PERFECT, so the test
    // asks for the combo and the misses instead of a judgement.
    fingers.Press(0, 1.8f, 0.05f);
    fingers.Press(1, 2.8f, 0.05f);
    auto playUntil = [&](float time) {
        while (play->GetSongPosition() < time) {
            fingers.MoveUntil(Time::RealNow() + 1 / 60.0);
            Frames();
        }
    };
    const float delay = play->GetPlacementTimeOffset();
    for (const float end : {1.9f, 2.7f}) { // after the press, and before it
        play->AutoPlay();
        playUntil(end + delay);
        play->StopAutoPlay();
    }
    playUntil(5);
    EXPECT_EQ(play->combo, 2);
    EXPECT_EQ(play->missCount, 0);
}

TEST_F(Hands, ACountdownOfOnesOwnMovesAlsoAfterPauses)
{
    Start("click");
    play->mapData->introAsset = Resources::Template("countdownstartgame/biscuits")->Get<IntroData>();
    for (int pause = 0; pause < 2; ++pause) { // in the second pause, the countdown already exists on the stage
        play->PauseGame();
        play->ResumeGame();
        Play(0.8);
        const std::vector<Ref<ClipPlayer>> parts =
            play->mapData->introAsset->GetObject().AllInChildren<ClipPlayer>(true);
        EXPECT_FALSE(parts.empty());
        for (const Ref<ClipPlayer>& part : parts)
            EXPECT_EQ(part->speed, 1) << "after pause " << pause + 1;
        // The song must run again before the next round, or the second pause would fall into the
        // countdown of the first.
        ASSERT_TRUE(Until([this] { return play->isPlaying(); }, 10));
    }
}
