/*
 * GIF files are built in memory from letters, decoded, and turned back into letters, so that a
 * whole frame can be compared as a short string. The tests cover how frames build on earlier ones,
 * how long they last, and which files are refused. Failed decoding must also give back the memory
 * that it had counted.
 */
#include "engine/graphics/GifPicture.h"

#include "engine/graphics/Texture.h"
#include "tests/engine/graphics/TestGif.h"

#include <gtest/gtest.h>

using namespace engine;
using test::GifFrame;
using test::MakeGif;

/// Returns one letter for each pixel, row by row from the top, as in GifFrame::pixels.
static std::string Letters(const GifPicture& picture, size_t frame)
{
    std::vector<uint32_t> texels;
    picture.Unpack(frame, texels);
    std::string text;
    // Texels are stored from the bottom row up, so counting down from the last row puts the top
    // row first in the text.
    for (int y = picture.Height(); y-- > 0;)
        for (int x = 0; x < picture.Width(); ++x) {
            const uint32_t texel = texels[size_t(y * picture.Width() + x)];
            const char* colors = Texture::HasBlueFirst() ? "bgr" : "rgb";
            // The highest byte is the alpha value, and zero there means a transparent pixel. The
            // lowest byte holds red or blue, depending on the texture format, while green is in
            // the second byte either way.
            text += texel >> 24 == 0 ? '.' : texel & 0xff ? colors[0] : texel & 0xff00 ? colors[1] : colors[2];
        }
    return text;
}

TEST(GifPicture, FramesLieOverEachOtherAsTheFileAsks)
{
    struct Case {
        const char* what;
        int disposal;
        const char* second;
    };
    for (const Case& c : {Case{"stays", 1,
                               "rg"
                               ".b"},
                          {"is cleared", 2,
                           ".."
                           ".b"},
                          {"is taken back", 3,
                           ".."
                           ".b"}}) {
        // The disposal belongs to the first frame, so frame 0 looks the same in all cases. It
        // decides what is left of "rg" when the blue pixel is placed at the lower right.
        const std::string file =
            MakeGif(2, 2, {{.pixels = "rg", .disposal = c.disposal}, {.pixels = "b", .left = 1, .top = 1, .width = 1}});
        const auto picture = GifPicture::Decode(file);
        ASSERT_TRUE(picture) << picture.Message();
        EXPECT_EQ(Letters(**picture, 0), "rg..") << c.what;
        EXPECT_EQ(Letters(**picture, 1), c.second) << c.what;
    }
}

TEST(GifPicture, RowsMayComeInAnotherOrderAndFramesReachOverTheEdge)
{
    // Three interlaced rows are stored in the order 0, 2, 1 and must come out sorted. The second
    // frame is 3 x 3 pixels at (1, 1), so only its first column and two rows fit, turning "rrggbb"
    // into "rrgbbb".
    const auto picture = GifPicture::Decode(MakeGif(
        2, 3, {{.pixels = "rrggbb", .interlaced = true}, {.pixels = "bbbbbbbbb", .left = 1, .top = 1, .width = 3}}));
    ASSERT_TRUE(picture) << picture.Message();
    EXPECT_EQ(Letters(**picture, 0), "rrggbb");
    EXPECT_EQ(Letters(**picture, 1), "rrgbbb");
}

TEST(GifPicture, FramesWithoutATimeLastATenthOfASecond)
{
    const auto picture = GifPicture::Decode(
        MakeGif(1, 1, {{.pixels = "r", .width = 1, .hundredths = 0}, {.pixels = "g", .width = 1, .hundredths = 25}}));
    ASSERT_TRUE(picture) << picture.Message();
    EXPECT_FLOAT_EQ((*picture)->EndOf(0), 0.1f);
    // A time of 0 counts as 0.1 seconds, and 25 hundredths follow, which makes 0.35.
    EXPECT_FLOAT_EQ((*picture)->Length(), 0.35f);
}

TEST(GifPicture, WhatIsDamagedOrTooLargeIsRefusedAndLeavesNothing)
{
    const std::string good = MakeGif(2, 2, {{.pixels = "rgbr"}});
    const size_t before = GifPicture::MemoryInUse();
    struct Case {
        const char* what;
        std::string file;
    };
    for (const Case& c : {Case{"nothing", ""},
                          {"a web page", "<html>"},
                          {"only the header", good.substr(0, 13)},
                          {"half a frame", good.substr(0, good.size() - 4)},
                          {"too many pixels wide", MakeGif(1025, 1, {{.pixels = "r", .width = 1}})},
                          {"too many frames", MakeGif(1, 1, std::vector<GifFrame>(201, {.pixels = "r", .width = 1}))}})
        EXPECT_FALSE(GifPicture::Decode(c.file)) << c.what;
    EXPECT_TRUE(GifPicture::Decode(good.substr(0, good.size() - 1))) << "a file without its end mark must still load";

    // Ten bytes of room are too few for this picture. The old limit is put back afterwards because
    // later tests share it.
    const size_t limit = GifPicture::memoryLimit.exchange(before + 10);
    EXPECT_FALSE(GifPicture::Decode(good));
    GifPicture::memoryLimit = limit;
    // The picture that did load was a temporary, so its memory must be free again as well.
    EXPECT_EQ(GifPicture::MemoryInUse(), before);
}
