/// The weeks that come before and after one week of the story.
#pragma once

#include <string>
#include <vector>

namespace engine {
class Describer;
}

namespace rvx {

struct WeekRelationship {
    void Describe(engine::Describer&);

    std::string weekId;
    std::vector<std::string> nextWeeksId; ///< shown as its successors on the map of weeks
    std::vector<std::string> previousWeeksId;
    std::vector<std::string> nextWeeksIdCanUnlock; ///< unlocked when this week is finished
};

} // namespace rvx
