/*
 * Makes one button for each sprite name that the asset manager holds. The manager's event only
 * sets a flag, and OnFrame does the work, so several new sprites in one frame cost one pass. A
 * button keeps references to the screen's large picture and caption, and writes to them when
 * pressed.
 */
#include "game/menus/packs/ImageList.h"

#include "engine/object/Describe.h"
#include "engine/object/World.h"

namespace rvx {

using namespace engine;

DESCRIBE(ImageButtonController)
{
    FIELDS(buttonImage, buttonText)
    CALLABLE(ImageButtonOnClick)
}

DESCRIBE(ImageListController) { FIELDS(demoText, currentImage, imageButtonPrefab, imageListContent) }

void ImageButtonController::SetupButton(std::string_view path, const SpriteRef& picture, Ref<Image> large,
                                        Ref<Label> caption)
{
    buttonImage->SetSprite(picture);
    // Without a slash, rfind gives npos, and npos + 1 wraps to 0, so the whole path stays.
    // "pets/cat.png" gives "cat.png".
    buttonText->SetText(path.substr(path.rfind('/') + 1));
    targetImage = large;
    targetText = caption;
}

void ImageButtonController::ImageButtonOnClick()
{
    if (targetImage)
        targetImage->SetSprite(buttonImage->sprite);
    if (targetText)
        targetText->SetText(buttonText->Text());
}

void ImageListController::OnCreated()
{
    gameAssetManager = GameAssetManager::Find();
    if (gameAssetManager)
        gameAssetManager->NewSpriteEvent.Add(this, [this] { needsRefresh = true; });
}

void ImageListController::OnFrame()
{
    if (!gameAssetManager || !std::exchange(needsRefresh, false))
        return;
    for (const auto& [name, sprite] : gameAssetManager->SpriteAssets)
        if (shownSprites.insert(name).second)
            Instantiate(imageButtonPrefab, imageListContent)->SetupButton(name, sprite, currentImage, demoText);
}

} // namespace rvx
