/*
 * Cuts sprites out of a texture by an XML list and plays them once on a sprite renderer. When the
 * component starts, its routine checks the three references, passes texture and text to Convert,
 * and then shows each sprite for animTime seconds; the last one stays. Convert keeps no state, so
 * it can be used without a component. A single bad frame makes it return an error, and then
 * nothing is shown.
 */
#include "game/stage/characters/RvxSpriteConverter.h"

#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/graphics/Texture.h"
#include "engine/object/Describe.h"

#include <set>

namespace rvx {

using namespace engine;

DESCRIBE(RvxSpriteConverter) { FIELDS(spriteRenderer, texture, textAsset, animTime) }

bool RvxSpriteConverter::HasAttribute(const XmlAttributes& node, std::string_view name)
{
    return node.find(name) != node.end();
}

std::string RvxSpriteConverter::GetAttribute(const XmlAttributes& node, std::string_view name, std::string otherwise)
{
    const auto found = node.find(name);
    return found == node.end() ? otherwise : found->second;
}

Result<float> RvxSpriteConverter::GetFloatAttribute(const XmlAttributes& node, std::string_view name, float otherwise)
{
    if (!HasAttribute(node, name))
        return otherwise;
    const std::string text = GetAttribute(node, name, "");
    if (const std::optional<float> number = ParseFloat(text))
        return *number;
    return Error{std::string(name) + " is no number: " + text};
}

Result<std::vector<SpriteRef>> RvxSpriteConverter::Convert(TextureRef texture, const std::string& xml)
{
    const Result<std::vector<XmlAttributes>> frames = XmlElements(xml, "SubTexture");
    if (!frames)
        return Error{frames.Message()};
    std::vector<SpriteRef> sprites;
    // Holds the x and y of the frames so far, without their size. Of several frames that start at
    // the same place, only the first yields a sprite.
    std::set<std::pair<int, int>> seen;
    for (const XmlAttributes& frame : *frames) {
        LogInfo("{}", GetAttribute(frame, "name", ""));
        float value[4] = {};
        for (size_t i = 0; const char* name : {"x", "y", "width", "height"}) {
            const Result<float> read = GetFloatAttribute(frame, name, 0);
            if (!read)
                return Error{read.Message()};
            value[i++] = *read;
        }
        // Without a texture the area is 0 by 0, so a frame with any size is rejected below.
        const Rect whole{0, 0, texture ? float(texture->Width()) : 0, texture ? float(texture->Height()) : 0};
        // The list measures y from the top, the texture from the bottom. In a texture 256 high, a
        // frame with y 10 and height 50 starts at 256 - 10 - 50 = 196.
        const Rect cut{value[0], whole.height - value[1] - value[3], value[2], value[3]};
        if (cut.x < 0 || cut.y < 0 || cut.Right() > whole.width || cut.Top() > whole.height)
            return Error{GetAttribute(frame, "name", "") + " lies outside the texture"};
        // Repeated frames have passed the bounds check by now, so they can still make the
        // conversion fail. The places are compared as whole numbers: 10.2 and 10.8 are the same.
        if (seen.emplace(int(value[0]), int(value[1])).second)
            sprites.push_back(MakeSprite(texture, cut, {0.5f, 0}));
    }
    return sprites;
}

Routine RvxSpriteConverter::PlayConvertedSprites()
{
    if (!textAsset || !texture || !spriteRenderer)
        co_return LogError("{} needs a texture, a list and a place to show them", Name());
    const Result<std::vector<SpriteRef>> sprites = Convert(texture, textAsset->text);
    if (!sprites)
        co_return LogError("{}: {}", textAsset->name, sprites.Message());
    for (const SpriteRef& sprite : *sprites) {
        spriteRenderer->sprite = sprite;
        co_await Seconds(animTime);
    }
}

} // namespace rvx
