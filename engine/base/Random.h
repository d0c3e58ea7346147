/// Random numbers. Two generators are shared by everybody; who needs repeatable results makes or seeds one.
#pragma once

#include <cstddef>
#include <random>
#include <utility>

namespace engine {

class Random {
public:
    Random() : Random(std::random_device()()) {}
    explicit Random(unsigned seed) : source(seed) {}

    void Seed(unsigned seed) { source.seed(seed); }
    /// From `least` up to, but not including, `end`. An empty range gives `least`.
    int Int(int least, int end);
    /// Below `end`, for positions in lists.
    size_t Index(size_t end);
    /// Both ends can come out.
    float Float(float least = 0, float most = 1);

private:
    std::mt19937 source;
};

/// Main thread only. Shuffles have their own, so that they don't disturb a seeded sequence.
Random& SharedRandom();
Random& ShuffleRandom();

/// From the end: draws Size - 1 positions, the first below Size, the last below 2.
template<class List> void Shuffle(List& list, Random& random = ShuffleRandom())
{
    for (size_t left = list.size(); left > 1; left--) {
        size_t chosen = random.Index(left);
        if (chosen != left - 1)
            std::swap(list[chosen], list[left - 1]);
    }
}

} // namespace engine
