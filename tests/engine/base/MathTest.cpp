/*
 * Checks that an affine map's inverse takes a mapped point back again.
 */
#include "engine/base/Math.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Affine, InverseUndoesTheMap)
{
    Affine map{2, 0, 1, -3, 5, 7};
    Vec2 back = map.Inverse().Apply(map.Apply({4, 9}));
    EXPECT_FLOAT_EQ(back.x, 4);
    EXPECT_FLOAT_EQ(back.y, 9);
}
