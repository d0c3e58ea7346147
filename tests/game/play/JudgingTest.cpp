/*
 * Puts single notes at chosen heights around the press line, presses them with touches or keys,
 * and checks the judgement and its effect on score, combo, health and voice. A test places notes,
 * feeds touches and then runs frames; after a raw touch, a frame must run before the result is
 * read. Heights are in units, and at the usual speed of 6.25 units a second a note falls 0.625
 * units in 0.1 s. Cases in a loop share one play, so they reset counters and empty the note pools,
 * or a note left behind would take part in the next case.
 */
#include "engine/scene/Resources.h"
#include "game/play/events/EventHandler.h"
#include "game/play/flow/PlayState.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/hud/TouchEffect.h"
#include "game/play/judging/Feedback.h"
#include "game/play/judging/LaneKeys.h"
#include "game/stage/ComboTextEffect.h"
#include "tests/game/play/NoteField.h"

#include <chrono>

using namespace engine;
using namespace rvx;
using namespace ::test;
using Hit = TextScoreBonusEffect::JudgementKind;

TEST_F(NoteField, WindowsGrowWithTheSpeedOfTheNotes)
{
    constexpr int Nothing = -1;
    // Up to twice the usual speed, the windows stay equal in time: 0.49 / 6.25 and 0.98 / 12.5 are
    // both 0.078 s. At 25 they are no wider in units than at 12.5, where 1.1 is already GOOD, so
    // the time for a PERFECT is about halved.
    struct Case {
        float speed, above;
        int judgement;
    };
    // At the usual speed, at twice that speed, where the windows are widest, and at a higher one
    for (const Case& c : {Case{6.25f, 0, Hit::PERFECT},
                          {6.25f, 0.49f, Hit::PERFECT},
                          {6.25f, -0.49f, Hit::PERFECT},
                          {6.25f, 0.6f, Hit::GOOD},
                          {6.25f, -0.74f, Hit::GOOD},
                          {6.25f, 0.85f, Hit::COOL},
                          {6.25f, 1.2f, Hit::BAD},
                          {6.25f, -1.45f, Hit::BAD},
                          {6.25f, 1.6f, Nothing},
                          {12.5f, 0.98f, Hit::PERFECT},
                          {12.5f, 1.4f, Hit::GOOD},
                          {12.5f, -1.7f, Hit::COOL},
                          {12.5f, 2.9f, Hit::BAD},
                          {25, 1.1f, Hit::GOOD},
                          {25, 3.1f, Nothing}}) {
        SCOPED_TRACE(testing::Message() << "speed " << c.speed << ", " << c.above << " above the line");
        play->boxSpeed = c.speed;
        Ref<BoxBase> note = Note(1, c.above);
        Tap(1);
        EXPECT_EQ(note->isTouched, c.judgement != Nothing);
        if (note->isTouched)
            EXPECT_EQ(note->boxState, c.judgement);
        play->boxSquarePool.DestroyAll();
    }
}

TEST_F(NoteField, APressCountsAtItsOwnTime)
{
    Frame(0.2); // long enough to contain a press 0.1 s before its end
    // 0.1 s ago the note was 0.625 units higher, right on the line.
    Ref<BoxBase> note = Note(2, -0.6f);
    // Judged where it is at the end of the frame, 0.6 below the line, the note would be GOOD.
    // Taken back by 0.1 s, it is 0.025 above the line, a PERFECT.
    Tap(2, 0.1);
    EXPECT_EQ(note->boxState, Hit::PERFECT);
    EXPECT_NEAR(note->startTouchPositionY, Line, 0.05f);
}

TEST_F(NoteField, PerfectHitsInARowAreWorthMoreAndMore)
{
    std::vector<int> gains;
    for (int i = 0; i < 3; ++i) {
        const int before = play->score;
        Note(i, 0);
        Tap(i);
        gains.push_back(play->score - before);
    }
    // A PERFECT is worth 3 points and the note itself 2; each further one in the row adds one
    // point more than the last.
    EXPECT_EQ(gains, (std::vector{5, 6, 7}));
    EXPECT_EQ(play->GetRatingFC(), "SFC");
}

TEST_F(NoteField, WhatAHitIsWorth)
{
    struct Case {
        float above;
        int points; ///< two of them for the note itself
        float accuracy;
    };
    for (const Case& c : {Case{0, 3 + 2, 100}, {0.6f, 2 + 2, 75}, {0.85f, 1 + 2, 50}, {1.2f, 0 + 2, 25}}) {
        SCOPED_TRACE(c.above);
        // The combo goes back to 0 because a row adds points, and the counts because the accuracy
        // must be that of this one hit.
        play->score = play->combo = play->perfectCount = play->goodCount = play->coolCount = play->badCount = 0;
        Note(1, c.above);
        Tap(1);
        EXPECT_EQ(play->score, c.points);
        EXPECT_FLOAT_EQ(play->GetAccuracy(), c.accuracy);
        play->boxSquarePool.DestroyAll();
    }
}

TEST_F(NoteField, AMissedNoteCostsHealthComboAndAccuracy)
{
    for (int i = 0; i < 3; ++i) {
        Note(i, 0);
        Tap(i);
    }
    const float health = play->healthBar->currentHealth;
    Ref<BoxBase> note = Note(3, 1);
    // The note started 1 above the line, so it is now 2.1 below it and not yet missed. The next
    // 0.1 s brings it to about 2.7, which is a miss, and a further second must not count it again.
    Fall(0.5f); // 3.1 units
    EXPECT_EQ(play->missCount, 0);
    Fall(0.1f);
    EXPECT_EQ(play->missCount, 1);
    Fall(1);
    EXPECT_EQ(play->missCount, 1);
    EXPECT_FALSE(note->GetObject().IsActive());
    EXPECT_EQ(play->combo, 0);
    EXPECT_EQ(play->healthBar->currentHealth, health - 1);
    EXPECT_FLOAT_EQ(play->GetAccuracy(), 75);
    EXPECT_EQ(play->currentGameActivity->MissCount, 1);
}

/// In a quick turn, the first note is still leaving the screen when the next ones are missed.
TEST_F(NoteField, AMissInAQuickTurnCostsItsSeal)
{
    play->comboTextEffectEachTurn = CreateObject("Seal")->Add<ComboTextEffect>();
    play->currentTimeMusic = -10; // so that no song moves the notes
    const bool& isAlive = play->feedback.isComboInTurnAlive;
    for (const bool isMissed : {true, false}) {
        Ref<BoxBase> notes[] = {Note(0, 0), Note(1, 1), Note(2, 2)};
        for (const Ref<BoxBase>& note : notes)
            note->boxBaseData->turnIndex = isMissed ? 1 : 2;
        // The notes are 1 unit apart and 0.16 s is 1 unit, so each is on the line when its turn
        // comes. The first round leaves out the middle one. The second round has a new turn index
        // and must get its seal again, with the miss count still at 1.
        for (int i = 0; i < 3; ++i, Fall(0.16f))
            if (!isMissed || i != 1)
                Tap(i);
        Fall(2);
        EXPECT_EQ(play->missCount, 1);
        EXPECT_EQ(isAlive, !isMissed);
    }
}

TEST_F(NoteField, TheCountOfATurnReplacesTheLastJudgement)
{
    const Ref<Object> seal = Instantiate(Resources::Template("Prefabs/ComboTextEffectEachTurn"));
    play->comboTextEffectEachTurn = seal->Get<ComboTextEffect>();
    play->comboTextEffectEachTurn->container->transform.SetLocalScale({});
    play->mapData->textScoreBonusEffect = Resources::Template("play/hud/Judgement")->Get<TextScoreBonusEffect>();
    play->currentTimeMusic = -10; // so that no song moves the notes
    const Ref<BoxBase> note = Note(0, 0);
    note->boxBaseData->isLastNoteOfTurn = true;
    Tap(0);
    const Ref<TextScoreBonusEffect> judgement = play->worldGame->GetInChildren<TextScoreBonusEffect>(true);
    EXPECT_TRUE(judgement->container->IsActive());
    play->boxSpeed = 25; // the turn ends when its last note leaves the screen
    // Stops at whichever vanishes first. If the judgement goes before the note, the first check
    // fails; if it outlives the note, the second does. So both have to go in the same frame.
    while (note->GetObject().IsActive() && judgement->container->IsActive())
        Fall(float(Step));
    EXPECT_FALSE(note->GetObject().IsActive()) << "the judgement must stay until the turn ends";
    EXPECT_FALSE(judgement->container->IsActive());
}

TEST_F(NoteField, WrongPressesCostOnlyWhereANoteCouldBeMeant)
{
    Tap(0); // no note is on its way
    EXPECT_EQ(play->missCount, 0);
    Ref<BoxBase> note = Note(3, 4);
    Tap(0);
    EXPECT_EQ(play->missCount, 1);
    EXPECT_EQ(play->healthBar->currentHealth, 14);

    // A note that was just missed costs enough: a press for it must cost nothing more
    note->GetTransform().SetPosition({LaneX[3], Line - 2.35f, 0});
    // Marked by hand, so the miss itself isn't counted here and the total stays at 1 unless the
    // tap adds to it.
    note->isTriggerMissed = true;
    Frame();
    Tap(0);
    EXPECT_EQ(play->missCount, 1);
}

TEST_F(NoteField, AFingerThatSlidesHitsButNeverCosts)
{
    // With this note on its way, an empty press in another lane would cost a miss. Without it, the
    // last slide to lane 0 would prove nothing.
    Note(3, 4);
    Ref<BoxBase> note = Note(1, 0);
    Touch(1, TouchPhase::Began, 1);
    Frame();
    EXPECT_TRUE(note->isTouched);
    Ref<BoxBase> next = Note(2, 0.2f);
    Touch(1, TouchPhase::Moved, 2);
    Frame();
    EXPECT_TRUE(next->isTouched);
    Touch(1, TouchPhase::Moved, 0);
    Frame();
    EXPECT_EQ(play->missCount, 0);
}

TEST_F(NoteField, AFingerHitsWhatItSlidesOverBetweenTwoFrames)
{
    const Ref<BoxBase> notes[] = {Note(1, 0), Note(2, 0)};
    Touch(1, TouchPhase::Began, 0);
    Frame();
    // All three moves arrive before one frame, at whose end the finger is already in lane 3. The
    // notes in lanes 1 and 2 must be hit on the way.
    for (int lane : {1, 2, 3})
        Touch(1, TouchPhase::Moved, lane);
    Frame();
    for (const Ref<BoxBase>& note : notes)
        EXPECT_TRUE(note->isTouched) << note->lane;
}

TEST_F(NoteField, WhoSlidesOverAllLanesInVainHasToPressAnew)
{
    auto slide = [this](std::initializer_list<int> lanes, double wait = Step) {
        for (int lane : lanes) {
            Touch(1, TouchPhase::Moved, lane);
            Frame(wait);
        }
    };
    // Puts a note right on the line and tells whether finger 1 hits it by pressing or by sliding
    // there.
    auto hits = [this](int lane, TouchPhase phase) {
        const Ref<BoxBase> note = Note(lane, 0);
        Touch(1, phase, lane);
        Frame();
        return note->isTouched;
    };
    Note(3, 4); // a note is on its way, so that slides without a hit count
    EXPECT_TRUE(hits(0, TouchPhase::Began));
    slide({1, 2, 1}); // on the way to another lane
    EXPECT_TRUE(hits(3, TouchPhase::Moved));
    slide({2, 1, 0, 3}, 0.8); // waits for a note in each lane, so this is no blind sliding
    EXPECT_TRUE(hits(1, TouchPhase::Moved));
    // Now all four lanes were passed quickly without a hit, so sliding onto a note no longer
    // counts until the finger is lifted and pressed again.
    slide({2, 3, 2, 1, 0});
    EXPECT_FALSE(hits(1, TouchPhase::Moved));
    EXPECT_EQ(play->missCount, 0);
    Touch(1, TouchPhase::Ended, 1);
    Frame();
    EXPECT_TRUE(hits(2, TouchPhase::Began));
    EXPECT_TRUE(hits(3, TouchPhase::Moved));

    // A hit clears only its own lane: the other lanes still count
    slide({2, 1, 0, 1});
    EXPECT_TRUE(hits(2, TouchPhase::Moved));
    // Lanes 0 and 1 still count from before the hit in lane 2. With 3 and 2 added, all four were
    // passed in vain, and the next slide must fail.
    slide({3, 2});
    EXPECT_FALSE(hits(1, TouchPhase::Moved));
    Touch(1, TouchPhase::Ended, 1);
    Frame();
    EXPECT_TRUE(hits(2, TouchPhase::Began));

    // Lanes that another finger slides over count too
    play->boxSquarePool.DestroyAll();
    Note(3, 4);
    Touch(2, TouchPhase::Began, 0);
    Frame();
    // Finger 2 covers lanes 0 and 1, finger 1 then 3 and 2: together all four.
    Touch(2, TouchPhase::Moved, 1);
    slide({3, 2});
    EXPECT_FALSE(hits(3, TouchPhase::Moved));
    Touch(1, TouchPhase::Ended, 3);
    Frame();
    EXPECT_TRUE(hits(2, TouchPhase::Began));

    // Between two turns, sliding over all lanes has no effect
    play->boxSquarePool.DestroyAll();
    slide({2, 3, 2, 1, 0});
    EXPECT_TRUE(hits(1, TouchPhase::Moved));
}

TEST_F(NoteField, AHeldNoteIsWorthWhatWasHeld)
{
    struct Case {
        float held; ///< seconds that the note is held, of 1.28 (8 units)
        int points, health;
    };
    // 0.32 s are 2 of the 8 units, 0.9 s about 5.6. The last case holds beyond the end of the
    // note, which earns the full 5 points and no more. The other 4 points are the same in each
    // case, and nothing is paid before the hold ends.
    for (const Case& c : {Case{0.32f, 2 + 4, 1}, {0.9f, 4 + 4, 2}, {2, 5 + 4, 3}}) {
        SCOPED_TRACE(c.held);
        play->combo = play->score = 0;
        play->healthBar->currentHealth = 15;
        Ref<BoxBase> note = Note(0, 0, 1.28f);
        Touch(1, TouchPhase::Began, 0);
        Frame();
        ASSERT_TRUE(note->canTouchLong);
        EXPECT_EQ(play->score, 0);
        Fall(c.held);
        Touch(1, TouchPhase::Ended, 0);
        Frame();
        EXPECT_TRUE(note->isTouchEnded);
        EXPECT_EQ(play->score, c.points);
        EXPECT_EQ(play->healthBar->currentHealth, 15 + c.health);
        EXPECT_EQ(play->missCount, 0);
        play->boxSquareLongPool.DestroyAll();
    }
}

TEST_F(NoteField, AHoldUpToTheEndIsWorthTheWholeNoteAtAnyFrameRate)
{
    for (const float step : {0.09f, 0.033f, 0.007f}) {
        SCOPED_TRACE(step);
        Ref<BoxBase> note = Note(0, 0, 1.28f);
        Touch(1, TouchPhase::Began, 0);
        Frame();
        play->currentTimeMusic = 0; // so that no song begins
        // The end of the note at 1.28 s falls between two frames: with steps of 0.09 s, between
        // 1.26 and 1.35. The held length must be neither short by the rest of a frame nor longer
        // than 1.28 * 6.25 = 8 units.
        for (float time = 0; time < 1.5f; time += step) {
            play->boxsContainer->transform.SetLocalPosition({0, -play->boxSpeed * time, 0});
            Frame(step);
        }
        EXPECT_FLOAT_EQ(note->heldLength, 8) << "as much as automatic play earns";
        Touch(1, TouchPhase::Ended, 0);
        play->boxSquareLongPool.DestroyAll();
        play->boxsContainer->transform.SetLocalPosition({});
        Frame();
    }
}

TEST_F(NoteField, WhoPlaysAutomaticallyMeetsEveryNoteAfterALongFrameToo)
{
    play->AutoPlay();
    std::vector<Ref<BoxBase>> chord{Note(0, 0.5f), Note(3, 0.5f)};
    // In one frame the notes go from 0.5 above the line to 3.5 below it, further than a note may
    // fall before it is missed. The skill must hit them all the same.
    play->boxsContainer->transform.SetLocalPosition({0, -4, 0}); // far beyond the line at once
    Frame();
    for (const Ref<BoxBase>& note : chord)
        EXPECT_EQ(note->boxState, Hit::PERFECT);
    EXPECT_EQ(play->GetAccuracy(), 100);
    EXPECT_EQ(play->perfectCount, 2);
    play->StopAutoPlay();
}

TEST_F(NoteField, AWrongPressBesideAHoldCostsTheSameWhereverTheFrameEnds)
{
    struct Case {
        const char* name;
        double lift, press; ///< seconds before the end of the frame
        int misses;
    };
    for (const Case& c : {Case{"in the hold", 0.01, 0.02, 0}, {"after it", 0.02, 0.01, 1}})
        for (const bool isOneFrame : {true, false}) {
            SCOPED_TRACE(testing::Message() << c.name << (isOneFrame ? ", one frame" : ", two frames"));
            play->missCount = 0;
            Note(3, 4);
            Note(0, -1, 1.28f);
            Touch(1, TouchPhase::Began, 0);
            for (int i = 0; i < 6; ++i)
                Frame();
            // The times count back from the end of the frame, so the larger one is the earlier
            // event. Touches are fed in that order, as a device would send them.
            const bool isLiftFirst = c.lift > c.press;
            for (const bool isLift : {isLiftFirst, !isLiftFirst}) {
                if (isLift)
                    Touch(1, TouchPhase::Ended, 0, c.lift);
                else
                    Touch(2, TouchPhase::Began, 1, c.press);
                if (!isOneFrame)
                    Frame();
            }
            Frame();
            EXPECT_EQ(play->missCount, c.misses);
            Touch(2, TouchPhase::Ended, 1);
            Frame();
            play->boxSquareLongPool.DestroyAll();
            play->boxSquarePool.DestroyAll();
        }
}

namespace {

class HeardMusic : public MusicPlayer {
public:
    void Describe(Describer&);
    // Counts the calls that silence the voice and sets no volume, so a test reads how often the
    // singer was cut off.
    void SetVolume(bool isVoice, float level) override { cuts += isVoice && level == 0; }
    int cuts = 0;
};
DESCRIBE(HeardMusic) { BASES(MusicPlayer) }

} // namespace

TEST_F(NoteField, SingersFallSilentForAMissedNoteNotForALateChord)
{
    auto heard = CreateObject("Heard")->Add<HeardMusic>();
    play->musicController->musicPlayer = heard;
    // The first two notes form a chord, and the links that spawning would set are made by hand.
    // With one of the chord hit, the voice goes on, since the other may still follow. When the
    // later note reaches the line, the second is 1.9 below it, too near to count as missed, but
    // the voice must stop.
    Ref<BoxBase> first = Note(0, 0.2f), second = Note(2, 0.2f), later = Note(3, 2);
    second->previousBox = first;
    later->previousBox = second;
    Fall(0.08f); // 0.3 units below the line
    Touch(1, TouchPhase::Began, 0);
    Frame();
    EXPECT_EQ(first->boxState, Hit::PERFECT);
    EXPECT_EQ(heard->cuts, 0);
    Fall(0.25f);
    EXPECT_EQ(heard->cuts, 1) << "the second note wasn't hit before the next one came";
}

TEST_F(NoteField, ALongNoteThatIsLetGoEarlyFallsSilent)
{
    auto heard = CreateObject("Heard")->Add<HeardMusic>();
    play->musicController->musicPlayer = heard;
    // Letting go at 1.2 s, 0.08 s before the end, still passes for a full hold and leaves the
    // voice on.
    for (const auto& [seconds, cuts] : {std::pair(0.4f, 1), {1.2f, 0}, {2.0f, 0}}) { // of 1.28 seconds
        heard->cuts = 0;
        Note(0, 0, 1.28f);
        Touch(1, TouchPhase::Began, 0);
        Frame();
        Fall(seconds);
        Touch(1, TouchPhase::Ended, 0);
        Frame();
        EXPECT_EQ(heard->cuts, cuts) << seconds;
        play->boxSquareLongPool.DestroyAll();
    }
}

TEST_F(NoteField, TheVoiceGoesOnWhileAnotherLongNoteIsHeld)
{
    auto heard = CreateObject("Heard")->Add<HeardMusic>();
    play->musicController->musicPlayer = heard;
    for (const int lane : {0, 1}) {
        Note(lane, 0, 1.28f);
        Touch(lane + 1, TouchPhase::Began, lane);
    }
    Frame();
    Fall(0.4f);
    for (const int lane : {0, 1}) {
        Touch(lane + 1, TouchPhase::Ended, lane);
        Frame();
        // The lane number is also the expected count: 0 after the first finger is lifted, 1 after
        // the second.
        EXPECT_EQ(heard->cuts, lane) << "only the end of the last long note may silence the voice";
    }
}

TEST_F(NoteField, AMissSilencesNobodyButTheOneWhoMissed)
{
    struct Note {
        float start, length;
        bool isPlayers;
    };
    // The player's note at 4 is missed when the song is at 4.3. The voice falls silent unless the
    // opponent is singing then: a note begun at 4.2, or one held from 1 to 7, keeps it on. Once
    // silent, it returns with the opponent's next note, so at 6 it is back for a note at 5.5 but
    // not for one at 7.
    struct Case {
        const char* name;
        std::vector<Note> notes;
        bool isSilent, isSilentAtSix;
    };
    for (const Case& c : {Case{"the player sings alone", {{1, 0, false}, {4, 0, true}, {7, 0, false}}, true, true},
                          {"the opponent comes after that", {{4, 0, true}, {5.5f, 0, false}}, true, false},
                          {"the opponent has begun", {{4, 0, true}, {4.2f, 0, false}}, false, false},
                          {"the opponent holds a note", {{1, 6, false}, {4, 0, true}}, false, false}}) {
        SCOPED_TRACE(c.name);
        MusicController& clock = *play->musicController;
        clock.levelData = CreateObject("Chart")->Add<LevelData>();
        for (const Note& note : c.notes)
            clock.levelData->boxes.push_back(std::make_shared<BoxBaseData>(
                BoxBaseData{.mustHitSection = note.isPlayers, .length = note.length, .start_time = note.start}));
        const Ref<AudioSource>& voices = clock.musicPlayer->voiceSource;
        // The case before may have left the voice silent.
        clock.musicPlayer->SetVolume(true, 1);
        // 80000 samples at 8000 a second are ten seconds, enough to jump to 6.
        clock.musicPlayer->LoadSongAudio(std::make_shared<Song>(),
                                         AudioClip::FromSamples("silence", 8000, 1, std::vector<float>(80000)));
        clock.musicPlayer->ChangeTime(4.3f);
        Frame();
        play->MissNote(0, 1, "");
        EXPECT_EQ(voices->Volume() == 0, c.isSilent);
        clock.musicPlayer->ChangeTime(6);
        Frame();
        EXPECT_EQ(voices->Volume() == 0, c.isSilentAtSix);
    }
}

TEST_F(NoteField, ThousandsOfNotesInAMomentTakeNoTime)
{
    constexpr int Count = 20000;
    // The notes lie between 0.3 and 2.3 above the line, so moving them down by 4 takes all of them
    // across it in one frame. No finger presses, yet each must be hit. Comparing every note with
    // every other would take 400 million steps, which the time limit is there to catch.
    for (int i = 0; i < Count; ++i)
        Note(i & 3, 0.3f + float(i) * 1e-4f, 0, true);
    play->boxsContainer->transform.SetLocalPosition({0, -4, 0});
    const auto start = std::chrono::steady_clock::now();
    Frame();
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(5));
    int hits = 0;
    for (const Ref<Object>& note : play->boxSquarePool.InUseList())
        hits += note->Get<BoxBase>()->isTouched;
    EXPECT_EQ(hits, Count);
}

TEST_F(NoteField, ANoteThatIsUsedAgainIsNobodysNeighbour)
{
    Ref<BoxBase> first = Note(0, 0), second = Note(1, 3);
    first->nextBox = second;
    second->previousBox = first;
    play->lastSpawnedBox = first;
    // Notes come from a pool. A link that still pointed to this one would tie its former
    // neighbour, or the next note to be spawned, to whatever note it becomes later.
    first->endMoving();
    EXPECT_FALSE(second->previousBox);
    EXPECT_FALSE(play->lastSpawnedBox);
}

TEST_F(NoteField, KeysAreFingers)
{
    CreateObject("Keys")->Add<LaneKeys>();
    Frame();
    Ref<BoxBase> left = Note(0, 0), right = Note(3, 0, 1);
    for (int key : {int('d'), Key::Right})
        Input::Get().InjectKey(key, true);
    Frame();
    const Vec3 target = play->mainCamera->WorldToScreen(play->GetPressPoint(0, false));
    EXPECT_EQ(Input::Get().Touches().front().position, target.XY())
        << "elements over the lanes must receive the touch of a key too";
    EXPECT_TRUE(left->isTouched);
    EXPECT_TRUE(right->canTouchLong);
    Fall(0.1f);
    EXPECT_FALSE(right->isTouchEnded);
    Input::Get().InjectKey(Key::Right, false);
    Frame();
    EXPECT_TRUE(right->isTouchEnded);

    // While the play is paused, keys must not act as touches
    play->state.Pause();
    Frame();
    Input::Get().InjectKey('f', true);
    Frame();
    EXPECT_EQ(Input::Get().Touches().size(), 1u); // the first key is still held
}

TEST_F(NoteField, ANoteThatHurtsIsNoHitAndNoMiss)
{
    Ref<EventHandler> events = CreateObject("Events")->Add<EventHandler>();
    for (NoteEventType type : {NoteEventType::TOUCHED_NOTE, NoteEventType::MISS_NOTE}) {
        auto item = std::make_shared<NoteEventItem>();
        item->eventType = type;
        item->noteID = NoteEventItem::ID_FOR_ALL_NOTE;
        item->noteTag = "hurt";
        item->mustHitSection = true;
        events->noteEvents.push_back(item);
    }
    auto heard = CreateObject("Heard")->Add<HeardMusic>();
    play->musicController->musicPlayer = heard;
    Ref<BoxBase> touched = Note(0, 0), passed = Note(1, 0), next = Note(2, 2);
    touched->noteTag = passed->noteTag = "hurt";
    next->previousBox = passed;
    Tap(0);
    EXPECT_TRUE(touched->IsTouchEnd());
    // The next note is now 0.2 below the line and the one before it was not hit. For ordinary
    // notes this silences the voice, but a note that hurts is meant to be left alone.
    Fall(0.35f);
    EXPECT_EQ(heard->cuts, 0) << "a late hit of the next note must not silence the voice";
    // Taken away before it can be missed itself, which would spoil the zeros below.
    next->endMoving();
    Fall(0.65f);
    EXPECT_EQ(play->combo + play->score + play->perfectCount + play->missCount, 0);
    EXPECT_EQ(play->healthBar->currentHealth, 15);
}

namespace {

class HoldEnd : public DoTrigger {
public:
    void Describe(Describer&);
    void Trigger() override { places.push_back(GetTransform().Position().x); }
    // Shared by all objects of the class, because the effects that fire are made from the prefab
    // and a test has no hold of them. It outlives a test, so it is cleared first.
    static inline std::vector<float> places;
};
DESCRIBE(HoldEnd) { BASES(DoTrigger) }

} // namespace

TEST_F(NoteField, AHoldEndsInItsOwnLaneOrUnseen)
{
    HoldEnd::places.clear();
    play->touchEffectPrefab = CreateObject("Splash");
    Ref<TouchEffect> look = play->touchEffectPrefab->Add<TouchEffect>();
    look->time = 0.1f;
    look->listTriggerLongEnd.assign(4, look->GetObject().Add<HoldEnd>());
    for (int lane : {0, 1}) { // the first lane is still held when its effect is reused
        play->addTouchEffect({}, {LaneX[lane], Line, 0}, lane, {}, true);
        // Twelve frames outlast the effect's 0.1 s, so the second lane gets the object that the
        // first one used.
        Frames(12);
    }
    // The effect now belongs to lane 1. Ending the hold in lane 0 must not fire it there; ending
    // lane 1 must fire it once, at that lane's place.
    play->StopLoopTouchEffect(0, false);
    EXPECT_TRUE(HoldEnd::places.empty());
    play->StopLoopTouchEffect(1, false);
    EXPECT_EQ(HoldEnd::places, std::vector{LaneX[1]});
}
