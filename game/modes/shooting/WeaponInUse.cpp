/*
 * Shows the listed sprite whose name ends with the stored id, or else the first one.
 */
#include "game/modes/shooting/WeaponInUse.h"

#include "engine/base/Settings.h"
#include "engine/object/Describe.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(WeaponInUse) { FIELDS(weapons) }

void WeaponInUse::OnStarted()
{
    // With the slash, id 2 doesn't match a name that ends in /12.
    const std::string id = "/" + StoredSettings().GetText("InUseWeapon");
    auto found = std::ranges::find_if(weapons, [&id](const SpriteRef& weapon) { return weapon->name.ends_with(id); });
    if (!weapons.empty())
        Get<SpriteRenderer>()->SetSprite(found != weapons.end() ? *found : weapons.front());
}

} // namespace rvx
