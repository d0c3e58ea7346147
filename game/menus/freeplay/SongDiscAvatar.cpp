/*
 * Returns the picture at the index of the first id that the text contains, so earlier ids win over
 * later ones.
 */
#include "game/menus/freeplay/SongDiscAvatar.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(SongDiscAvatar) { FIELDS(listId, listAvatar) }

engine::SpriteRef SongDiscAvatar::getAvatar(std::string_view text) const
{
    for (size_t i = 0; i < listId.size() && i < listAvatar.size(); ++i)
        if (text.find(listId[i]) != text.npos)
            return listAvatar[i];
    return listAvatar.empty() ? nullptr : listAvatar.front();
}

} // namespace rvx
