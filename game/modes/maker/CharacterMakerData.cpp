/*
 * Describes the fields of parts, lists of parts and built lights to the engine, and finds a part
 * by its id.
 */
#include "game/modes/maker/CharacterMakerData.h"

#include "engine/object/Describe.h"

#include <algorithm>

namespace rvx {

DESCRIBE_ENUM(CharacterPartType, Head, Eyes, Mouth, Body, Accessory, Music)

DESCRIBE(CharacterPartData)
{
    FIELDS(id, icon, type, partTemplate, isStaticPosition, musicLoopData, animationDatas, animationDatas2)
}

DESCRIBE(ListCharacterPartData) { FIELDS(listCharacterPartData) }

DESCRIBE(CharacterMakerData)
{
    FIELDS(headId, eyesId, mouthId, bodyId, accessoryId, musicId, avatarPath, avatarSelectedPath)
}

std::shared_ptr<CharacterPartData> ListCharacterPartData::Find(std::string_view id) const
{
    // Dereferences each entry up to the match, so the list must hold no null entry.
    auto found = std::ranges::find(listCharacterPartData, id, &CharacterPartData::id);
    return found == listCharacterPartData.end() ? nullptr : *found;
}

} // namespace rvx
