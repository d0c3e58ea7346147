/*
 * Keeps pictures in memory and brings them to OpenGL when they are drawn. Changes only set a flag
 * and take a new revision; Use, which needs a current context, then does the sending through
 * Upload. Still pictures are sent from the bitmap, drawn ones get only storage, and moving ones
 * get storage once and their frames through SendFrame. ShowNext and SendFrame share the frame
 * buffer under a lock, so frames can come from another thread.
 */
#include "engine/graphics/Texture.h"

#include "engine/base/Log.h"
#include "engine/graphics/Gl.h"

#include <algorithm>
#include <mutex>
#include <utility>

namespace engine {

namespace {

Bitmap Placeholder()
{
    Bitmap image(64, 64);
    // Squares of 16 pixels: at x = 20, y = 0 the sum is 1 + 0, which is odd and gives the bright
    // colour.
    for (int y = 0; y < 64; ++y)
        for (int x = 0; x < 64; ++x)
            image.At(x, y) = (x / 16 + y / 16) % 2 ? Pixel(255, 0, 200) : Pixel(40, 40, 40);
    return image;
}

std::atomic<uint64_t> lastRevision = 0; ///< of all textures

/// Copies rows to the texture that is bound.
void SendRows(int first, int count, int width, GLenum format, const void* texels)
{
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, first, width, count, format, GL_UNSIGNED_BYTE, texels);
}

} // namespace

struct Texture::Frames {
    std::mutex lock;
    std::vector<uint32_t> next; ///< or a used buffer that the caller of ShowNext gets back
    bool hasNext = false;
};

Texture::Texture(Bitmap image, std::string name) : name(std::move(name)) { Set(std::move(image)); }

Texture::Texture(int width, int height, std::string name)
    : name(std::move(name)), width(std::max(1, width)), height(std::max(1, height)), revision(++lastRevision)
{}

std::shared_ptr<Texture> Texture::Drawn(int width, int height, std::string name)
{
    // The flag `changed` starts as true, so the first Use creates the storage.
    std::shared_ptr<Texture> texture(new Texture(width, height, std::move(name)));
    texture->drawn = true;
    return texture;
}

std::shared_ptr<Texture> Texture::Moving(int width, int height, std::string name)
{
    std::shared_ptr<Texture> texture(new Texture(width, height, std::move(name)));
    texture->frames = std::make_unique<Frames>();
    return texture;
}

bool Texture::HasBlueFirst() { return gl::ColorFormat() != GL_RGBA; }

void Texture::ShowNext(std::vector<uint32_t>& frame)
{
    if (!frames || frame.size() != size_t(width) * size_t(height))
        return LogError("texture {}: ignored a frame of the wrong size", name);
    std::lock_guard guard(frames->lock);
    // If the previous frame hasn't been sent yet, it is dropped and its buffer goes back to the
    // caller.
    frames->next.swap(frame);
    frames->hasNext = true;
    revision = ++lastRevision; // last, so that the frame is there when the number changes
}

std::shared_ptr<Texture> Texture::FromBytes(std::span<const std::byte> bytes, std::string name)
{
    Result<Bitmap> image = Bitmap::Decode(bytes);
    if (!image)
        LogError("texture {}: {}", name, image.Message());
    return std::make_shared<Texture>(image ? std::move(*image) : Placeholder(), std::move(name));
}

Texture::~Texture() { gl::ReleaseTexture(context, device); }

bool Texture::Load(std::span<const std::byte> bytes)
{
    Result<Bitmap> decoded = Bitmap::Decode(bytes);
    if (!decoded) {
        LogWarning("texture {}: {}", name, decoded.Message());
        return false;
    }
    Set(std::move(*decoded));
    return true;
}

void Texture::Set(Bitmap newImage)
{
    // An empty picture becomes one pixel, so the width is never 0 when SendPicture divides by it.
    image = newImage.Empty() ? Bitmap(1, 1) : std::move(newImage);
    width = image.Width();
    height = image.Height();
    frames.reset();
    // Drawn textures may have another colour format, so storage of the same size can't be kept
    // either.
    if (std::exchange(drawn, false))
        deviceWidth = 0;
    PictureChanged();
}

void Texture::PictureChanged()
{
    changed = true;
    revision = ++lastRevision;
}

Bitmap& Texture::Change()
{
    PictureChanged();
    return image;
}

unsigned Texture::Use()
{
    // A texture name is only valid in its own context. In a new one, everything is created and
    // sent again.
    if (context != gl::Context()) {
        context = gl::Context();
        device = 0;
        deviceWidth = 0;
        changed = true;
    }
    if (changed)
        Upload();
    // After Upload, because the frame is written into storage that must already exist.
    if (frames)
        SendFrame();
    return device;
}

void Texture::Upload()
{
    if (!device)
        glGenTextures(1, &device);
    glBindTexture(GL_TEXTURE_2D, device);
    // Not every device can draw into textures with blue first.
    const GLenum format = drawn ? GL_RGBA : gl::ColorFormat();
    // At an unchanged size the storage stays, and only its texels are overwritten.
    if (deviceWidth != width || deviceHeight != height) {
        // A moving texture can be drawn before its first frame arrives, so it starts with zeros
        // instead of undefined texels.
        const std::vector<uint32_t> black(frames ? size_t(width) * size_t(height) : 0);
        glTexImage2D(GL_TEXTURE_2D, 0, GLint(format), width, height, 0, format, GL_UNSIGNED_BYTE,
                     frames ? black.data() : nullptr);
    }
    if (!drawn && !frames)
        SendPicture();
    deviceWidth = width;
    deviceHeight = height;
    GLint magnified = filter == TextureFilter::Smooth ? GL_LINEAR : GL_NEAREST;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, magnified);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, mipmaps ? GL_LINEAR_MIPMAP_NEAREST : magnified);
    GLint edge = repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
    // Comes after the rows, because the smaller levels are computed from them.
    if (mipmaps)
        glGenerateMipmap(GL_TEXTURE_2D);
    changed = false;
}

/// Sends a few rows at a time, because allocating memory for a second whole picture would cost more than everything
/// else.
void Texture::SendPicture() const
{
    constexpr int TexelsAtOnce = 32768;
    // A width of 1000 gives 32 rows at once, so a height of 100 is sent as 32, 32, 32 and 4. Very
    // wide pictures go row by row.
    const int rows = std::max(1, TexelsAtOnce / width);
    std::vector<Pixel> sent;
    for (int first = 0; first < height; first += rows) {
        const int count = std::min(rows, height - first);
        const Pixel* from = image.Pixels().data() + size_t(first) * size_t(width);
        // Works on a copy, because the next steps change texels in place and the bitmap must keep
        // its own.
        sent.assign(from, from + size_t(count) * size_t(width));
        Premultiply(sent);
        gl::ToColorFormat({reinterpret_cast<uint32_t*>(sent.data()), sent.size()});
        SendRows(first, count, width, gl::ColorFormat(), sent.data());
    }
}

void Texture::SendFrame()
{
    std::vector<uint32_t> frame;
    {
        // Held only for the swap, so that ShowNext doesn't wait for the transfer.
        std::lock_guard guard(frames->lock);
        if (!std::exchange(frames->hasNext, false))
            return;
        frame.swap(frames->next);
    }
    glBindTexture(GL_TEXTURE_2D, device);
    SendRows(0, height, width, gl::ColorFormat(), frame.data());
    std::lock_guard guard(frames->lock);
    // Leaves the used buffer for ShowNext to hand back, unless a newer frame has arrived
    // meanwhile. As `hasNext` stays false, it isn't sent twice.
    if (frames->next.empty())
        frames->next.swap(frame);
}

} // namespace engine
