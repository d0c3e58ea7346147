/// Small GIF files, made for a test.
#pragma once

#include <string>
#include <vector>

namespace test {

struct GifFrame {
    std::string pixels; ///< a letter each, from the top left: "." is transparent, "r", "g" and "b" are colours
    int left = 0, top = 0, width = 2;
    int hundredths = 10; ///< of a second
    int disposal = 0;    ///< 2 clears the frame before the next one, 3 brings back what was there
    bool interlaced = false;
};
std::string MakeGif(int width, int height, const std::vector<GifFrame>& frames);

} // namespace test
