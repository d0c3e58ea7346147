/*
 * Logs one error for each of four parts that the object's singer lacks, and changes nothing. If
 * the object has no singer at all, that is the only error.
 */
#include "game/stage/characters/CharacterCheck.h"

#include "engine/base/Log.h"
#include "game/stage/characters/Character.h"

namespace rvx {

void CheckCharacter(const engine::Object& object)
{
    // The text may stand anywhere in the name; such objects are skipped without even the START
    // line.
    if (object.name.find("default-") != std::string::npos)
        return;
    engine::LogInfo("START Checking character {}", object.name);
    const engine::Ref<Character> character = object.Get<Character>();
    if (!character)
        return engine::LogError("{} :: has no Character", object.name);
    // Each reference becomes a bool here, so that parts of different types fit into one table.
    const std::pair<bool, const char*> parts[] = {
        {bool(character->idleClip), "idleClip"},
        {bool(character->iconDie), "iconDie"},
        {bool(character->icon), "icon"},
        {bool(character->animator), "animator"},
    };
    for (const auto& [isThere, part] : parts)
        if (!isThere)
            engine::LogError("{} :: its Character has no {}", object.name, part);
}

} // namespace rvx
