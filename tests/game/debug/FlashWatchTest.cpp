/*
 * Shows grey pictures to the flash finder and compares the frames it reports with a table. Each
 * picture has a left part and a rest, each of one brightness per frame. The pictures go to Look in
 * order, and the found flashes are read after the last one.
 */
#include "game/debug/flashes/FlashWatch.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace rvx;

TEST(FlashWatch, FindsWhatIsSeenForAMomentOnly)
{
    // Frames count from 0: in {60, 60, 90, 30, 30} the bright frame is number 2. Three dark frames
    // still count as a flash, four bright ones no longer do.
    const struct {
        const char* what;
        std::vector<int> brightness; ///< of the left part of the picture, in each frame
        int width;                   ///< of that part; the whole picture has 96 pixels
        std::vector<int> around;     ///< brightness of the rest, in each frame
        std::vector<int> flashes;    ///< the frames in which flashes begin
    } cases[] = {
        {"a cut", {10, 10, 200, 200, 200}, 96, {}, {}},
        {"a fade", {200, 160, 120, 80, 40, 10, 10}, 96, {}, {}},
        {"a bright frame between two dark screens", {60, 60, 90, 30, 30}, 96, {}, {2}},
        {"three dark ones", {60, 60, 0, 0, 0, 90}, 96, {}, {2}},
        {"bars that come back for a moment", {10, 10, 200, 10, 10}, 6, {200, 200, 120, 50, 50}, {2}},
        {"something that stays a while", {10, 10, 200, 200, 200, 200, 10}, 96, {}, {}},
        {"a number that comes right after a cut", {10, 10, 200, 100, 100}, 12, {10, 10, 200, 200, 200}, {}},
        {"a spark", {10, 10, 200, 10, 10}, 12, {50, 50, 50, 50, 50}, {}},
    };
    for (const auto& [what, brightness, width, around, flashes] : cases) {
        // A watch carries its findings from picture to picture, so each case needs a new one.
        FlashWatch watch;
        for (size_t frame = 0; frame < brightness.size(); ++frame) {
            Bitmap picture(96, 96);
            for (int i = 0; i < 96 * 96; ++i) {
                // With a width of 96 the first list is chosen for every pixel, which is why the
                // other may be empty.
                const auto level = uint8_t((i % 96 < width ? brightness : around)[frame]);
                picture.At(i % 96, i / 96) = Pixel(level, level, level);
            }
            watch.Look(std::move(picture));
        }
        std::vector<int> found;
        for (const FlashWatch::Flash& flash : watch.found)
            found.push_back(flash.frame);
        EXPECT_EQ(found, flashes) << what;
    }
}
