/// Makes small GIF files for tests.
#pragma once

#include <string>
#include <vector>

namespace test {

struct GifFrame {
    /// One letter for each pixel, from the top left: "." is transparent, "r", "g" and "b" are colours
    std::string pixels;
    int left = 0, top = 0, width = 2;
    int hundredths = 10; ///< duration in hundredths of a second
    int disposal = 0;    ///< 2 clears the frame before the next one, 3 restores what the frame has covered
    bool interlaced = false;
};
std::string MakeGif(int width, int height, const std::vector<GifFrame>& frames);

} // namespace test
