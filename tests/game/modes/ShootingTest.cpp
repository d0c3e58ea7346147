/*
 * Plays short songs in the shooting mode and checks hits, holds, pauses, the gun, the stall and
 * the stars. A test writes its notes as text, StartShooting runs the song, and a Marksman holds
 * the planned touches. PlayWith then hands over the touches that fall due in the coming frame,
 * updates the input and runs that frame, until the song has come far enough. A Marksman must be
 * made while the song is running, because it works out the song's start on the real clock from the
 * position at that moment. Input and Screen are shared by the tests, so changes to them are undone
 * at the end.
 */
#include "engine/input/Input.h"
#include "engine/object/Time.h"
#include "engine/view/Camera.h"
#include "engine/view/Display.h"
#include "engine/view/Screen.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/modes/shooting/GunController.h"
#include "game/modes/shooting/ShottingGameController.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/lucky/LuckyItemController.h"
#include "game/progress/LuckyItems.h"
#include "tests/game/play/SongPlay.h"

#include <SDL2/SDL.h>
#include <algorithm>
#include <fmt/format.h>

using namespace engine;
using namespace rvx;
using namespace ::test;

namespace {

/// A finger that moves the sight and shoots at planned times of the song.
class Marksman {
public:
    // Touches carry real times, so the start of the song is fixed here once. A pause shifts the
    // song against the real clock and makes this value stale: after resuming, a new Marksman is
    // needed.
    explicit Marksman(GameController& play, int finger = 1)
        : play(play), finger(finger), songStart(Time::RealNow() - play.GetSongPosition())
    {}

    // Steps must be added in order of time, since MoveUntil stops at the first one that isn't due
    // yet.
    void Do(float time, TouchPhase phase, float sight) { plan.push_back({time, phase, sight}); }
    /// Aims before this time of the song, and shoots at it.
    void Shoot(float time, float sight, float hold = 0.05f)
    {
        // A first touch drags the sight and is lifted before the second one shoots. Shoot(2, x)
        // touches at 1.74, moves at 1.78, lifts at 1.82, shoots at 2 and lifts at 2.05.
        Do(time - 0.26f, TouchPhase::Began, sight);
        Do(time - 0.22f, TouchPhase::Moved, sight);
        Do(time - 0.18f, TouchPhase::Ended, sight);
        Do(time, TouchPhase::Began, sight);
        Do(time + hold, TouchPhase::Ended, sight);
    }
    void MoveUntil(double time)
    {
        // Several steps may fall into one frame. Each is sent once, with its planned time and not
        // that of the frame, so that the frame rate doesn't change when a touch happened.
        for (; next < plan.size() && songStart + plan[next].time <= time; ++next) {
            const Step& step = plan[next];
            // The sight follows the way of the finger, not its place: a touch begins at x = 200
            // wherever the sight is, and only a move uses the sight of its step.
            if (step.phase == TouchPhase::Began)
                start = sight;
            else if (step.phase == TouchPhase::Moved)
                sight = step.sight;
            // A finger that crosses the whole window moves the sight by twice the camera's size.
            // With a width of 540 and a size of 5, a way of -0.7 would be 37.8 pixels to the left.
            const float range = play.mainCamera->size;
            const float x = 200 + (sight - start) * float(Screen::Width()) / (2 * range);
            Input::Get().InjectTouch(finger, step.phase, {x, 100}, songStart + step.time);
        }
    }

private:
    struct Step {
        float time;
        TouchPhase phase;
        float sight;
    };

    GameController& play;
    int finger;
    double songStart;
    std::vector<Step> plan;
    size_t next = 0;
    float start = 0, sight = 0;
};

class Shooting : public SongPlay {
protected:
    // A Marksman may still have a finger down when its test ends, and the next test uses the same
    // Input.
    ~Shooting() override { Input::Get().ReleaseAll(0); }

    // Notes are written as [milliseconds, lane, length in milliseconds]. Waiting until the song
    // has moved lets a Marksman be made right after this call.
    void StartShooting(const std::string& notes)
    {
        UseNotes(notes);
        Start("click", Difficulty::hard, GameMode::FreePlayShottingGame);
        EXPECT_TRUE(Until([this] { return play->GetSongPosition() > 0.1f; }, 5));
    }
    // Ends only when the song reaches the given second, so the song must be playing. Touches are
    // sent up to the end of the coming frame, before that frame runs.
    void PlayWith(std::initializer_list<Marksman*> hands, double until, double step = 1 / 60.0)
    {
        while (play->GetSongPosition() < until) {
            for (Marksman* hand : hands)
                hand->MoveUntil(Time::RealNow() + step);
            Input::Get().Update(Screen::Height(), 1);
            Frames(1, step);
        }
    }
    // The four counts stand in the order perfect, good, cool, bad. One text lets a test compare
    // the whole outcome at once.
    std::string Figures() const
    {
        return fmt::format("{} points, {}/{}/{}/{}, {} missed", play->score, play->perfectCount, play->goodCount,
                           play->coolCount, play->badCount, play->missCount);
    }

    // Middles of the lanes, 1.4 apart.
    static constexpr float LaneX[] = {-2.1f, -0.7f, 0.7f, 2.1f};
};

} // namespace

TEST_F(Shooting, TheSightHitsWhatItCoversAndNothingElse)
{
    struct Case {
        float beside;
        bool isHit;
    };
    // The sight still hits at 1.05 to either side of the note. At 1.4 it stands in the middle of
    // the next lane, -0.7 + 1.4 = 0.7, and must miss.
    for (const Case& c : {Case{0, true}, {0.79f, true}, {1.05f, true}, {1.4f, false}, {-1.05f, true}}) {
        StartShooting("[2000,1,0]");
        Marksman hand(*play);
        hand.Shoot(2, LaneX[1] + c.beside);
        // The note is due at 2 s. Playing on to 3.5 s leaves time for an untouched one to be
        // counted as missed.
        PlayWith({&hand}, 3.5);
        EXPECT_EQ(play->perfectCount, c.isHit) << c.beside << " beside the note";
        EXPECT_EQ(play->missCount, !c.isHit) << c.beside << " beside the note";
        EXPECT_EQ(play->CurrentGameActivity()->PressedLaneCount(), c.isHit) << c.beside << " beside the note";
    }
}

TEST_F(Shooting, TheStallStandsInABroadWindowToo)
{
    StartShooting("[3000,3,0]");
    // The window becomes 3:4 instead of 9:16. The frames let the stage adapt before heights are
    // measured, where 0 is the lower edge.
    Screen::Fit(720, 960);
    Frames(2);
    const auto height = [this](const Object& thing) {
        return play->mainCamera->WorldToScreen(thing.transform.Position()).y;
    };
    const Object& stall = *play.As<ShottingGameController>()->stall;
    for (size_t i = 0; i < stall.ChildCount(); ++i)
        EXPECT_GT(height(*stall.Child(i)), 0) << stall.Child(i)->name;
    EXPECT_GT(height(*GunController::ins->gunTrans), 0);
    // Later tests expect the narrow window again.
    Screen::Fit(540, 960);
}

TEST_F(Shooting, ShotsThatMeetNothingAndOtherFingersDoNothing)
{
    StartShooting("[3000,3,0]");
    const float health = play->HealthShare();
    Marksman first(*play), second(*play, 2);
    first.Do(0.5f, TouchPhase::Began, 0);
    second.Do(1, TouchPhase::Began, 0);
    // This move must have no effect, as the first finger still has the sight. After 1.5 s the
    // second finger no longer moves, so the sight ends at 0.
    second.Do(1.2f, TouchPhase::Moved, LaneX[3]);
    first.Do(1.5f, TouchPhase::Ended, 0); // the second finger takes over, from where the sight is
    // At 3.2 s the note has passed its time but doesn't count as missed yet, so any change in the
    // figures would come from the presses.
    PlayWith({&first, &second}, 3.2);
    EXPECT_EQ(Figures(), "0 points, 0/0/0/0, 0 missed");
    EXPECT_EQ(play->HealthShare(), health);
    EXPECT_EQ(GunController::ins->gunSightTrans->transform.Position().x, 0);
}

TEST_F(Shooting, TheSightIsWhereTheMousePointsAndAClickShoots)
{
    // Kept in a variable so that the display stays open through the test, whose mouse events go
    // through SDL's queue.
    const auto display = std::move(*Display::Open({.width = 540, .height = 960, .offscreen = true}));
    StartShooting("[2000,0,0],[3000,3,0]");
    // Sends one mouse event at a place given in the world, and runs a frame so that the game
    // reacts before the next event. Whole pixels lose a fraction, hence the tolerance of 0.02
    // below.
    auto send = [this](uint32_t type, float x) {
        const int pixel = int(play->mainCamera->WorldToScreen({x, 0, 0}).x);
        SDL_Event event{};
        if (type == SDL_MOUSEMOTION)
            event.motion = {.type = type, .x = pixel, .y = 9};
        else
            event.button = {.type = type, .button = SDL_BUTTON_LEFT, .x = pixel, .y = 9};
        SDL_PushEvent(&event);
        Input::Get().Update(Screen::Height(), 1);
        Frames(1);
    };
    // Lane 0 has its note at 2 s and lane 3 at 3 s. The sight is moved there beforehand, and the
    // click comes in the first frames after the note's time.
    for (const int lane : {0, 3}) {
        send(SDL_MOUSEMOTION, LaneX[lane]);
        EXPECT_NEAR(GunController::ins->gunSightTrans->transform.Position().x, LaneX[lane], 0.02f);
        ASSERT_TRUE(Until([&] { return play->GetSongPosition() >= (lane ? 3 : 2); }, 5));
        send(SDL_MOUSEBUTTONDOWN, LaneX[lane]);
        send(SDL_MOUSEBUTTONUP, LaneX[lane]);
    }
    EXPECT_EQ(play->perfectCount, 2);
}

TEST_F(Shooting, AHoldLastsWhileTheSightStaysOnIt)
{
    StartShooting("[2000,1,1500]");
    Marksman hand(*play);
    // The finger is down from 1 s on and isn't pressed anew at 2 s: a long note is also taken up
    // by a sight that already rests on it.
    hand.Do(1, TouchPhase::Began, 0);
    hand.Do(1.1f, TouchPhase::Moved, LaneX[1]);
    hand.Do(2.4f, TouchPhase::Moved, LaneX[1] + 0.5f); // still on it
    hand.Do(2.8f, TouchPhase::Moved, LaneX[3]);
    PlayWith({&hand}, 2.5);
    // The song has a single note, so the first long note in use is the right one.
    const Ref<BoxBase> note = play->boxSquareLongPool.InUseList().front()->Get<BoxBase>();
    EXPECT_TRUE(note->IsBeingHeld());
    PlayWith({&hand}, 3);
    EXPECT_TRUE(note->isTouchEnded);
    // Held from 2 s until the sight leaves at 2.8 s, which is 0.8 s of the note's 1.5. A note that
    // is let go early is no miss.
    EXPECT_NEAR(note->heldLength, 0.8f * play->boxSpeed, 0.1f);
    EXPECT_EQ(play->missCount, 0);
}

TEST_F(Shooting, ALongNoteCanBeTakenUpAgainAfterAPause)
{
    for (const bool isTakenUp : {true, false}) {
        StartShooting("[2000,1,2000]");
        Marksman hand(*play);
        // The note lasts from 2 to 4 s and the finger would stay until 5 s, but the pause comes at
        // 3 s with half of the note held.
        hand.Shoot(2, LaneX[1], 3);
        PlayWith({&hand}, 3);
        const Ref<BoxBase> note = play->boxSquareLongPool.InUseList().front()->Get<BoxBase>();
        play->PauseGame();
        const float sight = GunController::ins->gunSightTrans->transform.Position().x;
        for (const auto& [phase, x] :
             // As in the settings, which must not move the sight.
             {std::pair{TouchPhase::Moved, 500}, {TouchPhase::Ended, 500}}) {
            Input::Get().InjectTouch(1, phase, {float(x), 100}, Time::RealNow());
            Input::Get().Update(Screen::Height(), 1);
            Play(0.25);
        }
        EXPECT_EQ(GunController::ins->gunSightTrans->transform.Position().x, sight);
        play->ResumeGame();
        ASSERT_TRUE(Until([this] { return play->isPlaying(); }, 8));
        // The pause made the old plan's times wrong. The new finger needn't aim, because the sight
        // is still on the note.
        Marksman again(*play);
        if (isTakenUp)
            again.Do(3.12f, TouchPhase::Began, 0);
        PlayWith({&again}, 4.5);
        EXPECT_TRUE(note->isTouchEnded);
        // Pressing again at 3.12 s earns the full length, in spite of the short gap. Without it,
        // the held second of two gives half.
        EXPECT_NEAR(note->heldLength, note->sizeY / (isTakenUp ? 1 : 2), 0.3f);
        // The finger that took the note up was never lifted and would reach into the next round.
        Input::Get().ReleaseAll(0);
    }
}

TEST_F(Shooting, ASkillHoldsLongNotesWhereverTheSightIs)
{
    StartShooting("[2000,1,2000]");
    play->AutoPlay();
    Marksman elsewhere(*play);
    // The sight is in lane 3 and the note in lane 1, so only the automatic play can hold it.
    elsewhere.Shoot(2, LaneX[3], 3);
    PlayWith({&elsewhere}, 3);
    // Fetched while the note is in use, and kept to read its length after the end.
    const Ref<BoxBase> note = play->boxSquareLongPool.InUseList().front()->Get<BoxBase>();
    PlayWith({&elsewhere}, 4.5);
    play->StopAutoPlay();
    EXPECT_NEAR(note->heldLength, note->sizeY, 0.3f);
}

TEST_F(Shooting, ResultsDontDependOnTheFrameRate)
{
    std::string notes, first;
    // A note every half second, in the lanes 0, 3, 2, 1 and so on. Every fourth one is long: i = 1
    // gives [2500,3,300].
    for (int i = 0; i < 24; ++i)
        notes += fmt::format("{}[{},{},{}]", i ? "," : "", 2000 + 500 * i, i * 3 % 4, i % 4 == 1 ? 300 : 0);
    for (int rate : {30, 60, 144}) {
        StartShooting(notes);
        ILuckyItems::current.Reset(); // stars come at random, so the results would differ
        // Some notes are missed on purpose, and a song that ended early for lack of health would
        // spoil the comparison.
        play->healthBar->SetMaxHealth(1000);
        Marksman hand(*play);
        // Notes 3, 10 and 17 are left out. The others are shot up to 0.072 s early or late: i = 0
        // comes at 1.928 s, i = 12 at 8.072 s. The steps of neighbouring shots still don't
        // overlap, as the plan requires.
        for (int i = 0; i < 24; ++i)
            if (i % 7 != 3)
                hand.Shoot(2 + 0.5f * float(i) + 0.012f * float(i % 13 - 6), LaneX[i * 3 % 4],
                           i % 4 == 1 ? 0.2f : 0.05f);
        PlayWith({&hand}, 15, 1.0 / rate);
        if (first.empty())
            first = Figures();
        EXPECT_EQ(Figures(), first) << rate << " frames a second";
    }
    // Equal results would prove little if nothing was missed or nothing was perfect. With its
    // leading space, " 0/" finds only a perfect count of 0.
    EXPECT_EQ(first.find(" 0 missed"), std::string::npos) << first;
    EXPECT_EQ(first.find(" 0/"), std::string::npos) << first;
}

TEST_F(Shooting, ALostGunIsReplacedByTheUsualOne)
{
    // Must be set before the song starts, as the gun is chosen then. No gun has this id.
    PlayerDataPrefs::SetCurrentGunId("gun-of-tomorrow");
    StartShooting("[2000,1,0]");
    EXPECT_EQ(GunController::ins->gunID, "gun-1");
}

TEST_F(Shooting, TheGunComesBackWithARevival)
{
    StartShooting("[2000,1,0]");
    // The same object is watched throughout, so a new gun in its place wouldn't pass.
    const Object& gun = GunController::ins->GetObject();
    play->ShowGameOver();
    EXPECT_FALSE(gun.IsActive());
    play->Revival(true);
    EXPECT_TRUE(gun.IsActive());
}

TEST_F(Shooting, TheStallMakesRoomForWhatTheStageShows)
{
    StartShooting("[2000,1,0]");
    const Object& gun = GunController::ins->GetObject();
    const Object& stall = *play.As<ShottingGameController>()->stall;
    for (auto show : {&GameController::PlayEndAnimations, &GameController::PlayLoseAnimations}) {
        // Brings gun and stall back, without which the second round would find them already
        // hidden.
        play->OnStartAnimationsFinished();
        EXPECT_TRUE(gun.IsActive() && stall.IsActive());
        (void)((*play).*show)();
        EXPECT_FALSE(gun.IsActive() || stall.IsActive());
    }
}

TEST_F(Shooting, AStarInTheSightIsCaughtByShooting)
{
    // The only note is far off, so it doesn't meddle while the star is tested.
    StartShooting("[9000,3,0]");
    const Ref<LuckyItemController> stars = FindFirst<DuzorAvozItemController>();
    stars->GenerateItem();
    LuckyItem& star = *stars->allLuckyItems.front();
    Frames(2);
    // Puts the star at the height of the tap area and at x = 0, where the untouched sight stands,
    // and tells whether one frame there catches it.
    auto letFallThroughSight = [&] {
        star.GetTransform().SetPosition({0, play->tTapAreaPosition.y, 0});
        Input::Get().Update(Screen::Height(), 1);
        Frames();
        return star.IsActivating();
    };
    EXPECT_FALSE(letFallThroughSight());
    // The finger stays down. The input takes it in during the next call, before the star's frame.
    Input::Get().InjectTouch(1, TouchPhase::Began, {200, 100}, Time::RealNow());
    EXPECT_TRUE(letFallThroughSight());
}
