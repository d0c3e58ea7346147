/*
 * Checks the result of a play as data: its default state, the percentage of hit notes and the
 * example result for testers. The component sits on an object of its own, made and destroyed with
 * each test. Nothing needs frames, so the tests set fields and ask at once.
 */
#include "game/levels/DataTransaction.h"

#include "engine/object/FieldPath.h"
#include "engine/object/World.h"
#include "game/levels/GameActivity.h"

#include <gtest/gtest.h>

using namespace rvx;

namespace {

struct Transaction : testing::Test {
    engine::Ref<engine::Object> object = engine::CreateObject("result");
    // The object owns the component, so the reference is valid until the destructor.
    DataTransaction& data = *object->Add<DataTransaction>();
    ~Transaction() override { engine::DestroyNow(object); }
};

TEST_F(Transaction, BeginsAsDefault)
{
    EXPECT_TRUE(data.IsDefault());
    EXPECT_FALSE(data.IsWin());
    // Without a single note the percentage is 0 instead of a division by zero.
    EXPECT_EQ(data.ClearPercent(), 0);
    // Rating, score and playerPP don't count as a change, but the coin factor does.
    data.ratingLevel = Rating::Great;
    data.songScore = data.playerPP = 5;
    EXPECT_TRUE(data.IsDefault());
    data.xCoinTimes = 2;
    EXPECT_FALSE(data.IsDefault());
}

TEST_F(Transaction, PercentIsCutNotRounded)
{
    struct Row {
        int perfect, bad, miss, percent;
    };
    // 999 of 1000 is 99.9 and gives 99; 1 of 3 gives 33. Bad notes count in the total but not as
    // hits.
    for (Row row : {Row{999, 0, 1, 99}, {1, 0, 2, 33}, {0, 4, 0, 0}, {7, 0, 0, 100}}) {
        data.perfectCount = row.perfect;
        data.badCount = row.bad;
        data.missCount = row.miss;
        EXPECT_EQ(data.ClearPercent(), row.percent);
    }
}

TEST_F(Transaction, ThePlayForTestersIsKnownAsSuch)
{
    EXPECT_FALSE(data.IsTestCase());
    data.InitDataForTestCase();
    EXPECT_TRUE(data.IsTestCase());
    EXPECT_TRUE(data.IsWin());
    EXPECT_EQ(data.TotalNote(), 677);
    EXPECT_EQ(data.ClearPercent(), 64);
    EXPECT_EQ(data.ratingLevel, Rating::Good);
    EXPECT_EQ(data.onFinishedSongActivity->record, data.matchRecorder);
    EXPECT_EQ(data.matchRecorder->Accuracy, 60);
    EXPECT_EQ(engine::ReadMember("DataTransaction.gameResult")->text, "WIN");
    // The counts are still those of the example; the other record alone makes it a real result.
    data.matchRecorder = std::make_shared<FinishedGameActivity>();
    EXPECT_FALSE(data.IsTestCase()) << "the result of a real play must not be taken for the example";
}

} // namespace
