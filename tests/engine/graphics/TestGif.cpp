/*
 * A list of frames written as letters becomes the bytes of a GIF file. The frames are first laid
 * out in giflib's own structures, and then the library encodes them all at once, passing its
 * output piece by piece to a callback that adds it to a string.
 */
#include "tests/engine/graphics/TestGif.h"

#include <gif_lib.h>
#include <stdexcept>
#include <string_view>

namespace test {

static int Append(GifFileType* gif, const GifByteType* bytes, int count)
{
    static_cast<std::string*>(gif->UserData)->append(reinterpret_cast<const char*>(bytes), size_t(count));
    // The library takes any other number as a failed write.
    return count;
}

std::string MakeGif(int width, int height, const std::vector<GifFrame>& frames)
{
    constexpr std::string_view letters = ".rgb";
    constexpr GifColorType colors[] = {{0, 0, 0}, {255, 0, 0}, {0, 255, 0}, {0, 0, 255}};
    std::string file;
    GifFileType* gif = EGifOpen(&file, Append, nullptr);
    gif->SWidth = width;
    gif->SHeight = height;
    ColorMapObject* map = gif->SColorMap = GifMakeMapObject(4, colors);
    for (const GifFrame& frame : frames) {
        SavedImage* image = GifMakeSavedImage(gif, nullptr);
        image->ImageDesc = {frame.left,       frame.top, frame.width, int(frame.pixels.size()) / frame.width,
                            frame.interlaced, nullptr};
        // This memory must come from malloc, because GifFreeSavedImages releases it with free.
        image->RasterBits = static_cast<GifByteType*>(std::malloc(frame.pixels.size()));
        // The place of a letter in `letters` is also its colour number, so "b" becomes 3, and "."
        // becomes 0, which the control block below declares transparent.
        for (size_t i = 0; i < frame.pixels.size(); ++i)
            image->RasterBits[i] = GifByteType(letters.find(frame.pixels[i]));
        const GraphicsControlBlock control{frame.disposal, false, frame.hundredths, 0};
        EGifGCBToSavedExtension(&control, gif, gif->ImageCount - 1);
    }
    GifFileType images = *gif; // EGifSpew frees everything except the images and the colours
    const bool isWritten = EGifSpew(gif) == GIF_OK;
    GifFreeMapObject(map);
    GifFreeSavedImages(&images);
    if (!isWritten)
        throw std::runtime_error("a test GIF can't be written");
    return file;
}

} // namespace test
