/*
 * Tests how finished plays reach the parts of the game that react to them. Activities are pushed
 * into one centre, wait there, and are handed to the registered handlers in the next frame. The
 * handlers here write their name and the score to a shared list of notes, so one string such as
 * "a1 b1" shows who got what and in which order. The last tests look at the activities and records
 * alone.
 */
#include "game/progress/GameActivityCenter.h"
#include "tests/engine/scene/Parts.h"

#include <gmock/gmock.h>
#include <regex>

using namespace engine;
using namespace test;
using namespace rvx;

namespace test {

/// Records its name and the score of each activity that it handles.
class ScoreHandler : public Component, public IGameActivityHandler {
public:
    void Describe(Describer&);
    void Handle(IGameActivity& activity) override
    {
        auto input = std::dynamic_pointer_cast<FinishedGameFilterInput>(activity.FilterInput());
        // -1 marks an activity whose filter input is of another kind.
        Notes().push_back(Name() + std::to_string(input ? input->record->Score : -1));
        // The note is written first, so it remains even if the reaction throws.
        if (react)
            react(activity);
    }
    std::function<void(IGameActivity&)> react;
};
DESCRIBE(ScoreHandler) { BASES(IGameActivityHandler) }
// The activities that a handler takes are listed per class before the tests start; lost games and
// challenges are not among them.
static const bool scores = HandledActivities::Set<ScoreHandler, FinishedSongActivity, ActionEventActivity>();

class DerivedHandler : public ScoreHandler {
public:
    void Describe(Describer&);
};
DESCRIBE(DerivedHandler) { BASES(ScoreHandler) }

class Activities : public WorldTest {
protected:
    // The centre is shared by all tests. Destroying it drops waiting activities and handlers that
    // the next test would otherwise meet.
    ~Activities() { DestroyNow(&GameActivityCenter::Instance().GetObject()); }

    template<class T = ScoreHandler> Ref<T> AddHandler(const char* name)
    {
        Ref<T> handler = CreateObject(name)->Add<T>();
        center.Register(handler);
        return handler;
    }
    template<class T> std::shared_ptr<T> Push(int score)
    {
        auto record = std::make_shared<FinishedGameActivity>();
        record->Score = score;
        auto activity = std::make_shared<T>(record);
        center.PushActivity(activity);
        return activity;
    }
    std::string NextFrame()
    {
        Frames();
        return TakeNotes();
    }

    GameActivityCenter& center = GameActivityCenter::Instance();
};

TEST_F(Activities, WaitForTheirHandlersInOrder)
{
    Push<FinishedSongActivity>(1);
    Push<LostGameActivity>(2);
    Push<ChallengeGameActivity>(3);
    Push<FinishedSongActivity>(4);
    // Without a handler the activities stay in the queue instead of being lost.
    EXPECT_EQ(NextFrame(), "");
    Ref<ScoreHandler> a = AddHandler("a"), b = AddHandler("b");
    // Registering twice must not deliver twice.
    center.Register(a);
    AddHandler<DerivedHandler>("heir"); // a derived class doesn't handle the activities of its base class
    // One activity goes to all its handlers, in the order of registration, before the next has its
    // turn. 2 and 3 have no handler for their types.
    EXPECT_EQ(NextFrame(), "a1 b1 a4 b4");
    center.Unregister(a);
    auto again = Push<FinishedSongActivity>(5);
    // An activity that is already waiting isn't queued again. Once handled, it may be pushed anew.
    center.PushActivity(again);
    EXPECT_EQ(NextFrame(), "b5");
    center.PushActivity(again);
    EXPECT_EQ(NextFrame(), "b5");

    // This handler goes without unregistering. It must no longer count as one, so activity 6 waits
    // until "c" arrives.
    DestroyNow(&b->GetObject());
    Push<FinishedSongActivity>(6);
    EXPECT_EQ(NextFrame(), "");
    AddHandler("c");
    EXPECT_EQ(NextFrame(), "c6");
}

TEST_F(Activities, MayBePushedAndHandlersMayGoMeanwhile)
{
    Ref<ScoreHandler> a = AddHandler("a"), b = AddHandler("b");
    a->react = [&](IGameActivity&) {
        // The reaction must act only once: if each activity pushed two more, the queue would never
        // become empty.
        if (!b)
            return;
        // "b" goes before its turn, so activity 1 never reaches it. The two new activities wait
        // for the next frame.
        DestroyNow(&b->GetObject());
        Push<FinishedSongActivity>(2);
        Push<FinishedSongActivity>(3);
    };
    Push<FinishedSongActivity>(1);
    EXPECT_EQ(NextFrame(), "a1");
    EXPECT_EQ(NextFrame(), "a2 a3");
    EXPECT_EQ(NextFrame(), "");
}

TEST_F(Activities, AFailingHandlerStopsNobodyAndGetsNothingTwice)
{
    LogLines log;
    AddHandler("a")->react = [](IGameActivity&) { throw std::runtime_error("on purpose"); };
    AddHandler("b");
    Push<FinishedSongActivity>(1);
    Push<FinishedSongActivity>(2);
    EXPECT_EQ(NextFrame(), "a1 b1 a2 b2");
    // The exception doesn't put the activity back into the queue, so nobody is called again.
    EXPECT_EQ(NextFrame(), "");
    EXPECT_NE(log.Take().find("on purpose"), std::string::npos);
}

TEST(GameActivity, HasAnIdentityOfItsOwn)
{
    auto record = std::make_shared<FinishedGameActivity>();
    FinishedSongActivity a(record), b(record);
    // The identity belongs to the activity: the same record gives two different ids.
    EXPECT_NE(a.Id(), b.Id());
    EXPECT_TRUE(
        std::regex_match(a.Id(), std::regex("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}")));
    EXPECT_TRUE(std::dynamic_pointer_cast<LiveGameFilterInput>(ChallengeGameActivity(record).FilterInput()));
}

TEST(FinishedGameActivity, TellsItself)
{
    TwoPlayerGameActivity record;
    EXPECT_EQ(record.Text(), "accuracy: 0, miss 0, rating 0, date 01/01/0001 00:00:00, difficulty easy, week 0, game "
                             "mode TwoJivler, clear week False, song id , pressed lane 0, try week False");
    // This kind of record has a fixed mode and ignores the call.
    record.SetGameMode(GameMode::StoryMode);
    EXPECT_EQ(record.GetGameMode(), GameMode::TwoJivler);
    // A lane is kept once, at the place of its first press.
    for (int lane : {2, 2, 0})
        record.AddPressedLane(lane);
    EXPECT_THAT(record.PressedLanes, testing::ElementsAre(2, 0));
}

} // namespace test
