/// Passes pictures from one program to another, in memory that both share. Only the newest picture can be taken, and
/// neither program waits for the other.
#pragma once

#include <cstdint>
#include <span>

namespace engine {

class SharedPictures {
public:
    static constexpr int LargestSide = 2048;

    /// Creates the shared memory.
    SharedPictures();
    /// Opens the memory that the other program has created, by the file descriptor that it has passed on.
    explicit SharedPictures(int file);
    ~SharedPictures();
    SharedPictures(const SharedPictures&) = delete;
    SharedPictures& operator=(const SharedPictures&) = delete;

    bool IsOpen() const { return shared != nullptr; }
    int File() const { return file; }

    struct Picture {
        int width = 0, height = 0;
        std::span<uint32_t> texels; ///< bytes: blue, green, red, 255. The bottom row comes first
    };
    /// Returns the memory into which the next picture is to be painted. Call Publish when it is complete.
    Picture Paint(int width, int height);
    void Publish();
    /// Returns the newest picture, or one without texels if none was published since the last call. Valid until the
    /// next call.
    Picture TakeNewest();

private:
    struct Shared;

    void Map();

    int file = -1;
    Shared* shared = nullptr;
    uint32_t own = 0; ///< which of the three places only this side uses
};

} // namespace engine
