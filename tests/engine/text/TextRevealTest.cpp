/*
 * Checks the timing of texts that appear bit by bit.
 */
#include "engine/text/TextReveal.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(TextReveal, TagsTakeTimeAndOvershootShowsTheWhole)
{
    // The clef counts as two, as in UTF-16: 22 units of 0.05 make 1.1.
    EXPECT_FLOAT_EQ(RevealTime("<color=red>ế𝄞</color>"), 0.05f * (11 + 1 + 2 + 8));
    EXPECT_EQ(RevealTime(""), 0);
    EXPECT_EQ(RevealedCharacters(10, -0.2f), 0);
    EXPECT_EQ(RevealedCharacters(10, 0.54f), 5);
    EXPECT_EQ(RevealedCharacters(10, 1.3f), 10);
}
