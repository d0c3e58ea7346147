/*
 * Requests the default picture and then the wanted one, with a token whose lifetime tells late
 * answers whether they still count.
 */
#include "game/menus/rankings/AvatarPicture.h"

#include "game/progress/PlayerInfoController.h"

namespace rvx {

void AvatarPicture::Show(engine::Ref<engine::Image> image, const std::string& avatarId)
{
    // Dropping the old token makes the weak pointers held by earlier calls expire.
    request = std::make_shared<int>();
    const auto show = [image, latest = std::weak_ptr(request)](engine::SpriteRef picture) {
        if (image && !latest.expired())
            image->SetSprite(std::move(picture));
    };
    PlayerInfoController::Instance().GetAvatarIcon("", show);
    PlayerInfoController::Instance().GetAvatarIcon(avatarId, show);
    if (image)
        image->preserveAspect = true;
}

} // namespace rvx
