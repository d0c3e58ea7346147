/// For testers who skip a song to its next event.
#pragma once

#include "engine/object/Asset.h"

#include <string>
#include <vector>

namespace rvx {

class TestGameConfig : public engine::Asset {
public:
    void Describe(engine::Describer&);

    float timeOffsetEventSkip = 2;          ///< seconds before the event where the song goes on
    std::vector<std::string> skipEventList; ///< names of events that are passed over
};

} // namespace rvx
