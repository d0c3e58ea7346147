/*
 * Checks the limits of random numbers and how shuffling draws them. Equal seeds give equal
 * numbers, so a second generator can replay the shuffle.
 */
#include "engine/base/Random.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <limits>
#include <vector>

using namespace engine;

TEST(Random, StaysInItsRange)
{
    Random random(1);
    int seen[3] = {};
    for (int i = 0; i < 300; i++)
        seen[random.Int(-1, 2) + 1]++;
    EXPECT_TRUE(std::all_of(seen, seen + 3, [](int count) { return count > 60; }));
    EXPECT_EQ(random.Int(5, 5), 5);
    // The upper bound is excluded; if no number lies between the bounds, the first is returned.
    EXPECT_EQ(random.Int(5, -5), 5);
    constexpr int lowest = std::numeric_limits<int>::min(), highest = std::numeric_limits<int>::max();
    for (int i = 0; i < 100; i++) {
        // This span does not fit an int.
        EXPECT_LT(random.Int(lowest, highest), highest);
        float value = random.Float(2, 3);
        EXPECT_TRUE(value >= 2 && value <= 3);
    }
}

TEST(Random, ShuffleDrawsFromTheEnd)
{
    std::vector<int> list = {0, 1, 2, 3, 4}, expected = list;
    Random random(7), same(7);
    Shuffle(list, random);
    for (size_t left = 5; left > 1; left--)
        std::swap(expected[same.Index(left)], expected[left - 1]);
    EXPECT_EQ(list, expected);
    // Equal numbers here show that Shuffle drew no more often than the replay.
    EXPECT_EQ(random.Index(1000), same.Index(1000));
}
