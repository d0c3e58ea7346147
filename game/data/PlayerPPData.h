/// A number for each song: the best performance points, or how often it was played.
#pragma once

#include <string>
#include <vector>

namespace engine {
class Describer;
}

namespace rvx {

struct PlayerPPData {
    void Describe(engine::Describer&);

    std::string songId;
    int pp = 0;
};

struct ListPlayerPPData {
    void Describe(engine::Describer&);

    std::vector<PlayerPPData> listPlayerPP;
};

} // namespace rvx
