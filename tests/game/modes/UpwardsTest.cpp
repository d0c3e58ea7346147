/*
 * Tests the mode in which notes rise to a second, upper tap area. Most tests start a song from a
 * chart written as text and advance it frame by frame. Two let scripted fingers play along and
 * check the hit counters or the held length; another places notes by hand and asks the touch and
 * miss checks directly. The last one needs no song and only builds tap areas.
 */
#include "game/play/field/Movement.h"
#include "game/play/field/TapAreaController.h"
#include "tests/game/play/Fingers.h"
#include "tests/game/play/SongPlay.h"

using namespace engine;
using namespace rvx;
using namespace ::test;

class UpwardsTest : public SongPlay {
protected:
    // Runs the song until an untouched note of the wanted kind is on the field. The callback
    // stores each note before it judges it, so the result is the match only as long as AnyNote
    // stops at the first hit.
    Ref<BoxBase> NextNote(bool isLong)
    {
        Ref<BoxBase> found;
        Until(
            [&] {
                return AnyNote(*play, [&](BoxBase& note) {
                    found = &note;
                    return !note.isTouched && note.IsLongNote() == isLong;
                });
            },
            10);
        return found;
    }
};

TEST_F(UpwardsTest, NotesRiseAndMeetTheUpperTapAreaInTime)
{
    // An entry holds time, lane and length, with times in milliseconds: [3000,2,1000] lasts from 3
    // s to 4 s in lane 2. The presses below repeat this in seconds, but lane 0 is pressed at 5.1 s
    // for a note due at 5 s.
    UseNotes("[2000,1,0],[3000,2,1000],[5000,0,0],[6000,3,1000]");
    Start("click", Difficulty::normal, GameMode::FreePlayNoteUp);
    ASSERT_TRUE(Until([this] { return play->GetSongPosition() > 0.1f; }, 5));
    Fingers fingers(*play);
    for (auto [lane, time, length] : {std::tuple{1, 2.0f, 0.1f}, {2, 3.0f, 1.0f}, {0, 5.1f, 0.1f}, {3, 6.0f, 1.0f}})
        fingers.Press(lane, time, length);
    const Ref<BoxBase> first = NextNote(false);
    const float before = first->boxPosition.y;
    Frames(10);
    EXPECT_GT(first->boxPosition.y, before);
    EXPECT_LT(first->boxPosition.y, play->tTapArea2Position.y);
    EXPECT_GT(play->tTapArea2Position.y, play->tTapAreaPosition.y + 5);
    const auto brightness = [](const Ref<Object>& area) {
        return area->Get<TapAreaController>()->sNotesLayer1.front()->color.a;
    };
    EXPECT_LT(brightness(play->tTapArea), brightness(play->tTapArea2) / 2)
        << "the area where no note is hit must be darker";

    bool isFaster = false; // changes the speed while notes are on their way, including a long one
    while (play->GetSongPosition() < 8) {
        if (!isFaster && play->GetSongPosition() > 4.5f) {
            isFaster = true;
            play->movement.ChangeSpeed(play->boxSpeed * 1.5f);
        }
        // Fingers move up to the end of the coming frame before it runs, so that a press within it
        // isn't seen late.
        fingers.MoveUntil(Time::RealNow() + 1 / 60.0);
        Frames();
    }
    EXPECT_EQ(play->missCount, 0);
    EXPECT_EQ(play->perfectCount, 3);
    EXPECT_EQ(play->goodCount + play->coolCount + play->badCount, 1) << "one note was hit 0.1 s late";
}

TEST_F(UpwardsTest, ALongNoteThatWasHitEarlyIsHeld)
{
    UseNotes("[2000,1,1000]");
    Start("click", Difficulty::normal, GameMode::FreePlayNoteUp);
    ASSERT_TRUE(Until([this] { return play->GetSongPosition() > 0.1f; }, 5));
    Fingers fingers(*play);
    // The note lasts from 2 s to 3 s. The finger comes 0.18 s early and stays until 3.32 s, longer
    // than the loop runs, so the full length must count as held.
    fingers.Press(1, 1.82f, 1.5f);
    const Ref<BoxBase> note = NextNote(true);
    while (play->GetSongPosition() < 3.2f) {
        fingers.MoveUntil(Time::RealNow() + 1 / 144.0);
        Frames(1, 1 / 144.0);
    }
    EXPECT_FLOAT_EQ(note->heldLength, note->sizeY);
}

TEST_F(UpwardsTest, WhereAFingerFindsANote)
{
    UseNotes("[4000,1,0],[5000,2,1000]");
    Start("click", Difficulty::normal, GameMode::FreePlayNoteUp);
    const float tolerance = GameConfig::OFFSET_BOX_TOUCHED * play->GetTouchAreaScale();
    struct Case {
        bool isLong;
        float beside, above; ///< from the head
        bool exactly, nearly;
    };
    for (const Case& c : {Case{false, 0, 0, true, true},
                          {false, 0.78f, 0, true, true},
                          {false, 0.8f, 0, false, true},
                          {false, 1.1f, 0, false, false},
                          {false, 0, 0.9f, false, true},
                          {false, 0, tolerance + 0.1f, false, false},
                          {false, 0, -tolerance + 0.1f, false, true},
                          {false, 0, -tolerance - 0.1f, false, false},
                          {true, 0, 0.9f, false, true},
                          {true, 0, -3, true, true}, // on its body
                          {true, 0, -20, false, false}}) {
        SCOPED_TRACE(testing::Message() << (c.isLong ? "long, " : "short, ") << c.beside << " beside, " << c.above
                                        << " above");
        const Ref<BoxBase> note = NextNote(c.isLong);
        ASSERT_TRUE(note);
        // The finger stays at the perfect area and the note is moved instead: with 0.9 above, the
        // head lies 0.9 below it. The body of a rising note trails below its head, so -3 is on the
        // body and -20 is beyond its end.
        note->boxPosition.y = play->GetPerfectAreaPosition(true).y - c.above;
        const PressedLane finger{note->lane, note->boxPosition.x + c.beside};
        EXPECT_EQ(play->IsTouchOnBox(finger, note, c.isLong, false), c.exactly);
        EXPECT_EQ(play->IsTouchNearBox(finger, note, c.isLong, false), c.nearly);
        note->isTouched = true; // as while the note is held: the finger must stay on it
        EXPECT_EQ(play->IsTouchOnBox(finger, note, c.isLong, false), c.exactly && c.isLong);
        EXPECT_FALSE(play->IsTouchNearBox(finger, note, c.isLong, false));
        // NextNote skips touched notes, so the following cases need this reset to find the note
        // again.
        note->isTouched = false;
    }
    const Ref<BoxBase> note = NextNote(false);
    note->boxPosition.y = play->tTapArea2Position.y + note->MissLimit();
    EXPECT_FALSE(play->IsBoxPassTouchArea(note));
    note->boxPosition.y += 0.1f;
    EXPECT_TRUE(play->IsBoxPassTouchArea(note));
    EXPECT_EQ(play->tapAreaController->sNotesLayer1.front()->sortingOrder, 106)
        << "must be the order of the lower tap area";
}

TEST_F(UpwardsTest, TheSecondTapAreaIsAsLargeAsTheOneItIsACopyOf)
{
    const float usual = std::exchange(GameConfig::NOTE_SCALE_RATIO, 0.5f);
    // With a ratio of 0.5, scaling the copy a second time would show as 0.25. Both objects must be
    // made before the usual ratio returns.
    const Ref<Object> area = Instantiate(Resources::Template("play/TapArea")), copy = Instantiate(area);
    GameConfig::NOTE_SCALE_RATIO = usual;
    for (const Ref<Object>& any : {area, copy})
        EXPECT_EQ(any->Get<TapAreaController>()->sNotesLayer1.front()->GetTransform().LocalScale().x, 0.5f);
}
