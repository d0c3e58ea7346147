/// Lists the pictures that were loaded from asset packs. A press on one shows it large.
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

    /// Sets the picture, and the last name of the path as its caption. `large` and `caption` belong to the screen and
    /// show the picture after a press.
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
