// Fuzzes GIF files, because players of the game send them to each other.
#include "engine/graphics/GifPicture.h"

#include <cstdlib>

using namespace engine;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    auto picture = GifPicture::Decode({reinterpret_cast<const char*>(data), size});
    std::vector<uint32_t> texels;
    for (size_t frame = 0; picture && frame < (*picture)->FrameCount(); ++frame)
        (*picture)->Unpack(frame, texels);
    if (picture && !((*picture)->Length() > 0))
        std::abort();
    return 0;
}
