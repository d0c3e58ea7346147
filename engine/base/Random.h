/// Random numbers. There are two shared generators. Code that needs repeatable results seeds one of them or creates its
/// own.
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
    /// Returns a number from `least` up to, but not including, `end`. If the range is empty, returns `least`.
    int Int(int least, int end);
    /// Returns an index below `end`.
    size_t Index(size_t end);
    /// Returns a number between `least` and `most`, including both.
    float Float(float least = 0, float most = 1);

private:
    std::mt19937 source;
};

/// The shared generators, for the main thread only. Shuffles have their own, so that they don't change a seeded
/// sequence.
Random& SharedRandom();
Random& ShuffleRandom();

/// Shuffles a list from its end. Always draws size - 1 positions, the first below size, the last below 2, so that a
/// seeded generator gives repeatable results.
template<class List> void Shuffle(List& list, Random& random = ShuffleRandom())
{
    for (size_t left = list.size(); left > 1; left--) {
        size_t chosen = random.Index(left);
        if (chosen != left - 1)
            std::swap(list[chosen], list[left - 1]);
    }
}

} // namespace engine
