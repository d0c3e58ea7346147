#include "game/core/Guid.h"

#include <cstdint>
#include <random>

namespace rvx {

std::string NewGuid()
{
    // Its own source: ids must differ also when the game's random numbers are seeded for a repeatable run.
    thread_local std::mt19937_64 source = [] {
        std::random_device device;
        std::seed_seq seed{device(), device(), device(), device()};
        return std::mt19937_64(seed);
    }();
    std::string id = "xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx";
    uint64_t bits = 0;
    int left = 0;
    for (char& c : id) {
        if (c != 'x' && c != 'y')
            continue;
        if (left == 0) {
            bits = source();
            left = 16;
        }
        c = "0123456789abcdef"[c == 'y' ? 8 + (bits & 3) : bits & 15];
        bits >>= 4;
        left--;
    }
    return id;
}

} // namespace rvx
