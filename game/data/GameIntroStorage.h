/// The films that the home screen shows once each, and which of them the player has seen.
#pragma once

#include "engine/object/Asset.h"
#include "game/data/NonVolatineStorage.h"

#include <string>
#include <vector>

namespace engine {
class Describer;
}

namespace rvx {

struct GameIntroData {
    void Describe(engine::Describer&);

    std::string url;                ///< films with the same address count as one
    int startTime = 0, endTime = 0; ///< seconds; if endTime is 0 or too large, the film plays to its end
};

/// The films in the order in which they are shown.
class GameIntroDataConfig : public engine::Asset {
public:
    void Describe(engine::Describer&);

    std::vector<GameIntroData> listGameIntroData;
};

class GameIntroStorage : public NonVolatineStorage {
public:
    bool HasSeenGameIntro(const GameIntroData& intro) const;
    void MarkGameIntroSeen(const GameIntroData& intro);
};

} // namespace rvx
