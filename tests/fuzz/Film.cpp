// Fuzzes films, because downloaded stages may contain them.
#include "engine/video/Film.h"

using namespace engine;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    auto film = Film::Open(std::make_shared<const std::string>(reinterpret_cast<const char*>(data), size));
    Film::Picture picture;
    // The last step goes back from 1.0 to 0.5, so seeking is tried in both directions. Five
    // pictures per step keep long films from slowing the fuzzer.
    for (const double time : {0.0, 1.0, 0.5}) {
        if (!film)
            return 0;
        (*film)->Seek(time);
        for (int i = 0; i < 5 && (*film)->Next(time, picture); ++i) {
        }
    }
    return 0;
}
