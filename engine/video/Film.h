/// Decodes the pictures of a film in memory, one after another.
#pragma once

#include "engine/base/Math.h"
#include "engine/base/Result.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace engine {

/// Only one thread may use a film at a time.
class Film {
public:
    /// Opens an MP4, WebM, Matroska, Ogg or AVI file. Fails if its pictures are larger than a screen can show.
    static Result<std::unique_ptr<Film>> Open(std::shared_ptr<const std::string> bytes);
    virtual ~Film() = default;

    int Width() const { return width; }
    int Height() const { return height; }
    /// Returns the size, in pixels, of the part in the middle that must always be visible. The rest is shown as far as
    /// the window has room. Returns (0, 0) if the film doesn't name such a part.
    Vec2 Middle() const { return middle; }
    double Length() const { return length; } ///< in seconds

    struct Picture {
        double time = 0;              ///< when the picture appears, in seconds of the film's sound
        std::vector<uint32_t> texels; ///< for `Texture::ShowNext`
    };
    /// Decodes the next picture that is still visible at `time`, and skips earlier ones. Returns false at the end of
    /// the film. Reuses the memory of `picture`.
    virtual bool Next(double time, Picture& picture) = 0;
    /// Continues near this time, which may be before or after the current one.
    virtual void Seek(double time) = 0;

protected:
    int width = 0, height = 0;
    Vec2 middle;
    double length = 0;
};

} // namespace engine
