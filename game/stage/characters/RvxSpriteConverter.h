/// Cuts a sheet of pictures into sprites by the list that comes with it, and shows them one after the other.
#pragma once

#include "engine/base/Xml.h"
#include "engine/object/Routine.h"
#include "engine/scene/Package.h"
#include "engine/view/SpriteRenderer.h"

namespace rvx {

class RvxSpriteConverter : public engine::Component {
public:
    void Describe(engine::Describer&);
    using TextureRef = std::shared_ptr<engine::Texture>;

    engine::Ref<engine::SpriteRenderer> spriteRenderer;
    TextureRef texture;
    std::shared_ptr<engine::TextAsset> textAsset; ///< XML with an element SubTexture for each picture
    float animTime = 0.1f;                        ///< seconds for each

    /// Returns one sprite for each place in the texture. Its pivot is the middle of its lower edge.
    static engine::Result<std::vector<engine::SpriteRef>> Convert(TextureRef texture, const std::string& xml);

    static bool HasAttribute(const engine::XmlAttributes& node, std::string_view name);
    static std::string GetAttribute(const engine::XmlAttributes& node, std::string_view name, std::string otherwise);
    /// Returns `otherwise` if there is no such attribute, or an error if it isn't a number.
    static engine::Result<float> GetFloatAttribute(const engine::XmlAttributes& node, std::string_view name,
                                                   float otherwise);

    void OnStarted() override { Start(this, PlayConvertedSprites()); }

private:
    engine::Routine PlayConvertedSprites();
};

} // namespace rvx
