/// A picture that can be drawn. Its pixels are kept in memory and sent to the graphics device when it is first drawn.
/// Textures can therefore be made on any thread, and without a window.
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
    /// Makes a texture that is drawn into. Its pixels aren't kept in memory.
    static std::shared_ptr<Texture> Drawn(int width, int height, std::string name = "");
    /// Never returns null. If the bytes are damaged, logs an error and returns a chequered placeholder.
    static std::shared_ptr<Texture> FromBytes(std::span<const std::byte> bytes, std::string name = "");
    /// Makes a texture for a film or a web page, which passes complete frames to ShowNext. They aren't kept in memory.
    static std::shared_ptr<Texture> Moving(int width, int height, std::string name = "");
    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    const std::string& Name() const { return name; }
    int Width() const { return width; }
    int Height() const { return height; }

    /// Replaces the picture. The new one may have another size. If the bytes are damaged, changes nothing and returns
    /// false.
    bool Load(std::span<const std::byte> bytes);
    void Set(Bitmap image);
    const Bitmap& Pixels() const { return image; }
    /// Returns the pixels to be changed in place. They are sent to the device again when the texture is next drawn.
    Bitmap& Change();

    /// Passes the next frame to a texture made by Moving: premultiplied texels, the bottom row first. `frame` then
    /// holds an older buffer that can be filled again, or is empty. May be called on any thread.
    void ShowNext(std::vector<uint32_t>& frame);
    /// Returns the number of the current picture. No two pictures have the same one, even in different textures.
    /// Drawing into a texture doesn't change it.
    uint64_t Revision() const { return revision; }
    /// Returns the order of colours that ShowNext expects: true for blue, green, red, alpha, false for red, green,
    /// blue, alpha.
    static bool HasBlueFirst();

    TextureFilter filter = TextureFilter::Smooth;
    bool mipmaps = false;
    bool repeats = false;

    /// Called by the renderer. Sends the pixels if they have changed, and returns the OpenGL name of the texture.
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
    std::unique_ptr<Frames> frames; ///< null unless made by Moving
};

} // namespace engine
