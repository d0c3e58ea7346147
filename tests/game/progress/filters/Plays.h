/// Reads conditions from text, as they are written in files, and makes plays to check with them.
#pragma once

#include "game/progress/filters/BaseAchievementFilter.h"
#include "tests/engine/scene/Parts.h"
#include "tests/game/levels/TestLevels.h"

namespace test {

class PlaysTest : public LevelTest {
protected:
    // T is the type wanted back. A test names a derived type when it needs methods that the base
    // doesn't have.
    template<class T = rvx::BaseAchievementFilter> std::shared_ptr<T> Read(const std::string& line)
    {
        engine::Package package = MakePackage({{"it.asset", line + "\n"}});
        LogLines log;
        std::shared_ptr<T> read = package.Load<T>("it");
        // Whatever is logged while the line is read fails the test that asked for it, though the
        // test goes on.
        EXPECT_EQ(log.Take(), "");
        return read;
    }
    static bool Passes(const std::shared_ptr<rvx::BaseAchievementFilter>& filter, rvx::MatchRecord record)
    {
        return filter->IsPassed(rvx::FinishedGameFilterInput(std::move(record)));
    }

    rvx::MatchRecord NewPlay(std::string songId = "a", int week = 0)
    {
        auto record = std::make_shared<rvx::FinishedGameActivity>();
        record->SongId = std::move(songId);
        record->Week = week;
        // Number and id must agree: week 1 gives "w1", the form that the tests also use when they
        // make songs, as in "b:w1".
        record->WeekId = "w" + std::to_string(week);
        return record;
    }
};

} // namespace test
