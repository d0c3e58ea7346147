/// The weeks around one week of the story.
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
    std::vector<std::string> nextWeeksId; ///< drawn as its successors on the map
    std::vector<std::string> previousWeeksId;
    std::vector<std::string> nextWeeksIdCanUnlock; ///< opened by clearing it
};

} // namespace rvx
