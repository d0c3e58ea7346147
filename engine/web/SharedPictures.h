/// Pictures on their way from one program to another, in memory that both see. The newest one wins; neither side ever
/// waits for the other.
#pragma once

#include <cstdint>
#include <span>

namespace engine {

class SharedPictures {
public:
    static constexpr int LargestSide = 2048;

    /// A new place for pictures.
    SharedPictures();
    /// One that the other program has made, by the file that it handed over.
    explicit SharedPictures(int file);
    ~SharedPictures();
    SharedPictures(const SharedPictures&) = delete;
    SharedPictures& operator=(const SharedPictures&) = delete;

    bool IsOpen() const { return shared != nullptr; }
    int File() const { return file; }

    struct Picture {
        int width = 0, height = 0;
        std::span<uint32_t> texels; ///< blue, green, red, 255; the bottom row first
    };
    /// Where the next picture is painted. Publish hands it over.
    Picture Paint(int width, int height);
    void Publish();
    /// The newest one; without texels when there is none since the last call. Valid until the next call.
    Picture TakeNewest();

private:
    struct Shared;

    void Map();

    int file = -1;
    Shared* shared = nullptr;
    uint32_t own = 0; ///< the one of three places that nobody else touches
};

} // namespace engine
