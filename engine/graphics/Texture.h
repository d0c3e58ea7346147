/// A picture that can be drawn. Its pixels stay readable in memory and reach the graphics device when first drawn,
/// so textures can be made on any thread, and without a window.
#pragma once

#include "engine/graphics/Bitmap.h"

#include <atomic>
#include <cstdint>
#include <memory>
#include <vector>

namespace engine {

enum class TextureFilter { Smooth, Nearest };

class Texture {
public:
    explicit Texture(Bitmap image, std::string name = "");
    /// A texture that is drawn into; it has no pixels in memory.
    static std::shared_ptr<Texture> Drawn(int width, int height, std::string name = "");
    /// Never null: damaged bytes give a logged error and a chequered placeholder.
    static std::shared_ptr<Texture> FromBytes(std::span<const std::byte> bytes, std::string name = "");
    /// A film, a web page: whoever makes it hands over whole frames. They aren't kept in memory.
    static std::shared_ptr<Texture> Moving(int width, int height, std::string name = "");
    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    const std::string& Name() const { return name; }
    int Width() const { return width; }
    int Height() const { return height; }

    /// Replaces the picture, also by one of another size. False, and nothing changes, when the bytes are damaged.
    bool Load(std::span<const std::byte> bytes);
    void Set(Bitmap image);
    const Bitmap& Pixels() const { return image; }
    /// For changing pixels in place; they are sent again at the next drawing.
    Bitmap& Change();

    /// Of a moving picture: `frame` is shown from the next drawing on. It comes back as an older buffer to be filled
    /// again, empty at first. Premultiplied texels, the bottom row first. On any thread.
    void ShowNext(std::vector<uint32_t>& frame);
    /// No other picture of any texture has had the same number.
    uint64_t Revision() const { return revision; }
    /// How their colours lie: blue, green, red, alpha; else red, green, blue, alpha.
    static bool HasBlueFirst();

    TextureFilter filter = TextureFilter::Smooth;
    bool mipmaps = false;
    bool repeats = false;

    /// For the renderer: the device's name of the texture, its pixels sent when they have changed.
    unsigned Use();

private:
    struct Frames;

    Texture(int width, int height, std::string name);
    void PictureChanged();
    void Upload();
    void SendPicture() const;
    void SendFrame();

    std::string name;
    Bitmap image;
    int width = 0, height = 0;
    bool drawn = false, changed = true;
    std::atomic<uint64_t> revision;
    unsigned context = 0, device = 0;
    int deviceWidth = 0, deviceHeight = 0;
    std::unique_ptr<Frames> frames; ///< of a moving picture
};

} // namespace engine
