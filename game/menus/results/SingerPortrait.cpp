#include "game/menus/results/SingerPortrait.h"

#include "engine/object/Describe.h"
#include "engine/scene/Resources.h"
#include "engine/ui/Image.h"
#include "game/levels/DataTransaction.h"

namespace rvx {

using namespace engine;

DESCRIBE(SingerPortrait) { FIELDS(mood) }

void SingerPortrait::OnCreated()
{
    const SpriteRef& icon = DataTransaction::Instance().singerIcon;
    if (!icon)
        return;
    // Derives the portrait's name from the icon's: "icons/pip-calm" becomes "portraits/pip-win". Characters without
    // portraits, such as downloaded ones, show their icon.
    std::string_view name = icon->name;
    name = name.substr(name.rfind('/') + 1);
    const std::string path = "portraits/" + std::string(name.substr(0, name.rfind('-'))) + mood;
    SpriteRef portrait = Resources::Load<Sprite>(path);
    Get<Image>()->SetSprite(portrait ? portrait : icon);
}

} // namespace rvx
