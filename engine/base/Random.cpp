#include "engine/base/Random.h"

#include <cstdint>

namespace engine {

int Random::Int(int least, int end)
{
    if (end <= least)
        return least;
    return int(int64_t(least) + int64_t(Index(size_t(int64_t(end) - least))));
}

size_t Random::Index(size_t end)
{
    // Scales 32 random bits to the range. Unlike the standard distributions, this takes exactly one draw and gives the
    // same result on every machine.
    return size_t(uint64_t(source()) * end >> 32);
}

float Random::Float(float least, float most)
{
    return float(least + (double(most) - least) * (source() / 4294967295.0));
}

Random& SharedRandom()
{
    static Random random;
    return random;
}

Random& ShuffleRandom()
{
    static Random random;
    return random;
}

} // namespace engine
