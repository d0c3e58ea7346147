#include "engine/web/SharedPictures.h"

#include <algorithm>
#include <atomic>
#include <sys/mman.h>
#include <unistd.h>

namespace engine {

/// Three places for pictures. Each program owns one of them, and the third is between them. To pass on a picture, or to
/// take one, a program swaps its own place with the third.
struct SharedPictures::Shared {
    static constexpr uint32_t Fresh = 4;

    struct Place {
        int32_t width, height;
        uint32_t texels[LargestSide * LargestSide];
    };
    std::atomic<uint32_t> between;
    Place places[3];
};

SharedPictures::SharedPictures() : file(::memfd_create("pictures", MFD_CLOEXEC))
{
    if (file < 0 || ::ftruncate(file, sizeof(Shared)) != 0)
        return;
    Map();
    if (shared)
        shared->between = 2;
}

SharedPictures::SharedPictures(int file) : file(file), own(1) { Map(); }

SharedPictures::~SharedPictures()
{
    if (shared)
        ::munmap(shared, sizeof(Shared));
    if (file >= 0)
        ::close(file);
}

void SharedPictures::Map()
{
    void* memory = ::mmap(nullptr, sizeof(Shared), PROT_READ | PROT_WRITE, MAP_SHARED, file, 0);
    shared = memory == MAP_FAILED ? nullptr : static_cast<Shared*>(memory);
}

SharedPictures::Picture SharedPictures::Paint(int width, int height)
{
    Shared::Place& place = shared->places[own];
    // Returns the values of this function, not those in the shared memory, because the other program could change them
    // at any time.
    place.width = width = std::clamp(width, 1, LargestSide);
    place.height = height = std::clamp(height, 1, LargestSide);
    return {width, height, {place.texels, size_t(width) * size_t(height)}};
}

void SharedPictures::Publish() { own = shared->between.exchange(own | Shared::Fresh) & 3; }

SharedPictures::Picture SharedPictures::TakeNewest()
{
    if (!(shared->between & Shared::Fresh))
        return {};
    // The other program could have written any numbers, so the place and the size are limited. Paint limits the size.
    own = std::min(shared->between.exchange(own) & 3, 2u);
    const Shared::Place& place = shared->places[own];
    return Paint(place.width, place.height);
}

} // namespace engine
