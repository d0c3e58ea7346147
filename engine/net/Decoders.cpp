#include "engine/net/Decoders.h"

#include "engine/audio/AudioClip.h"
#include "engine/graphics/PictureMemory.h"
#include "engine/graphics/Texture.h"

namespace engine {

Result<std::shared_ptr<void>> AsTexture(std::string_view bytes)
{
    constexpr int LongestSide = 2048; // banners fill the width of a large window
    Result<Bitmap> image = DecodeSmall(std::as_bytes(std::span(bytes)), LongestSide);
    if (!image)
        return Error{image.Message()};
    return std::shared_ptr<void>(std::make_shared<Texture>(std::move(*image)));
}

Result<std::shared_ptr<void>> AsClip(std::string_view bytes)
{
    Result<AudioClipRef> clip = AudioClip::Decode("", bytes);
    if (!clip)
        return Error{clip.Message()};
    return std::shared_ptr<void>(std::move(*clip));
}

} // namespace engine
