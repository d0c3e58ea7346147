/// For testers who skip a song to its next event.
#pragma once

#include "engine/object/Asset.h"

#include <string>
#include <vector>

namespace rvx {

class TestGameConfig : public engine::Asset {
public:
    void Describe(engine::Describer&);

    float timeOffsetEventSkip = 2;          ///< the song continues this many seconds before the event
    std::vector<std::string> skipEventList; ///< names of events that are ignored
};

} // namespace rvx
