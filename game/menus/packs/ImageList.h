/// All pictures that came with asset packs; a press shows one large.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/content/downloads/GameAssetManager.h"

#include <set>

namespace rvx {

class ImageButtonController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Image> buttonImage;
    engine::Ref<engine::Label> buttonText;

    /// The path's last name becomes the caption. The large picture and its caption belong to the screen.
    void SetupButton(std::string_view path, const engine::SpriteRef& picture, engine::Ref<engine::Image> large,
                     engine::Ref<engine::Label> caption);
    void ImageButtonOnClick();

private:
    engine::Ref<engine::Image> targetImage;
    engine::Ref<engine::Label> targetText;
};

class ImageListController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Label> demoText;
    engine::Ref<engine::Image> currentImage;
    engine::Ref<ImageButtonController> imageButtonPrefab;
    engine::Ref<engine::Object> imageListContent;

    void OnCreated() override;
    void OnFrame() override;

private:
    engine::Ref<GameAssetManager> gameAssetManager;
    std::set<std::string> shownSprites;
    bool needsRefresh = true;
};

} // namespace rvx
