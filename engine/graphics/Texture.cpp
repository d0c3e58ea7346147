#include "engine/graphics/Texture.h"

#include "engine/base/Log.h"
#include "engine/graphics/Gl.h"

#include <utility>

namespace engine {

namespace {

Bitmap Placeholder()
{
    Bitmap image(64, 64);
    for (int y = 0; y < 64; ++y)
        for (int x = 0; x < 64; ++x)
            image.At(x, y) = (x / 16 + y / 16) % 2 ? Pixel(255, 0, 200) : Pixel(40, 40, 40);
    return image;
}

} // namespace

Texture::Texture(Bitmap image, std::string name) : name(std::move(name)) { Set(std::move(image)); }

std::shared_ptr<Texture> Texture::Drawn(int width, int height, std::string name)
{
    std::shared_ptr<Texture> texture(new Texture);
    texture->name = std::move(name);
    texture->width = std::max(1, width);
    texture->height = std::max(1, height);
    texture->drawn = true;
    return texture;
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
    image = newImage.Empty() ? Bitmap(1, 1) : std::move(newImage);
    width = image.Width();
    height = image.Height();
    if (std::exchange(drawn, false))
        deviceWidth = 0;
    changed = true;
}

Bitmap& Texture::Change()
{
    changed = true;
    return image;
}

unsigned Texture::Use()
{
    if (context != gl::Context()) {
        context = gl::Context();
        device = 0;
        deviceWidth = 0;
        changed = true;
    }
    if (changed)
        Upload();
    return device;
}

void Texture::Upload()
{
    if (!device)
        glGenTextures(1, &device);
    glBindTexture(GL_TEXTURE_2D, device);
    std::vector<Pixel> sent;
    if (!drawn) {
        sent = image.Pixels();
        Premultiply(sent);
        gl::ToColorFormat({reinterpret_cast<uint32_t*>(sent.data()), sent.size()});
    }
    // Not every device can draw into textures with blue first.
    const GLenum format = drawn ? GL_RGBA : gl::ColorFormat();
    if (deviceWidth == width && deviceHeight == height)
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, width, height, format, GL_UNSIGNED_BYTE, sent.data());
    else
        glTexImage2D(GL_TEXTURE_2D, 0, GLint(format), width, height, 0, format, GL_UNSIGNED_BYTE,
                     drawn ? nullptr : sent.data());
    deviceWidth = width;
    deviceHeight = height;
    GLint magnified = filter == TextureFilter::Smooth ? GL_LINEAR : GL_NEAREST;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, magnified);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, mipmaps ? GL_LINEAR_MIPMAP_NEAREST : magnified);
    GLint edge = repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
    if (mipmaps)
        glGenerateMipmap(GL_TEXTURE_2D);
    changed = false;
}

} // namespace engine
