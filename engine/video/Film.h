/// The pictures of a film that lies in memory, decoded one after another.
#pragma once

#include "engine/base/Math.h"
#include "engine/base/Result.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace engine {

/// Belongs to one thread at a time.
class Film {
public:
    /// MP4, WebM, Matroska, Ogg and AVI. Larger pictures than a screen can show are refused.
    static Result<std::unique_ptr<Film>> Open(std::shared_ptr<const std::string> bytes);
    virtual ~Film() = default;

    int Width() const { return width; }
    int Height() const { return height; }
    /// What has to be seen, in pixels; the rest goes on to the edges of a window of any shape. 0: the film doesn't say.
    Vec2 Middle() const { return middle; }
    double Length() const { return length; } ///< seconds

    struct Picture {
        double time = 0;              ///< at which it appears, in seconds of the film's sound
        std::vector<uint32_t> texels; ///< for `Texture::ShowNext`
    };
    /// The next one that still shows at `time`; earlier ones are left out. False at the end. Uses the memory that
    /// `picture` brings.
    virtual bool Next(double time, Picture& picture) = 0;
    /// Goes on from near there, forwards or back.
    virtual void Seek(double time) = 0;

protected:
    int width = 0, height = 0;
    Vec2 middle;
    double length = 0;
};

} // namespace engine
