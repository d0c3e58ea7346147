/// For songs with several stages: which one is shown from which time on.
#pragma once

#include "engine/object/Component.h"
#include "game/chart/SongRecords.h"

namespace rvx {

class AllModLoader : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::vector<TimingMap> listMapId; ///< in the order of the song; the first one is there from the start
    int mapPoolSize = 5;              ///< how many are kept loaded
    bool isLoadMapDone = false;
    int currentIndex = 0;
    bool isSwitching = false;
};

} // namespace rvx
