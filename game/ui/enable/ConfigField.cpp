/*
 * Looks up a field of GameConfig by name through its type description, and reads it only if it has
 * the expected kind.
 */
#include "game/ui/enable/ConfigField.h"

#include "engine/base/Log.h"
#include "engine/object/Type.h"
#include "game/data/GameConfig.h"

namespace rvx {

using namespace engine;

// Sets the type even if the kind is wrong. ReadText relies on this: after a null result, a null
// type means an unknown name and returns true, while a set type means a wrong kind and returns
// false.
static const void* Find(std::string_view name, Kind kind, const ValueType** type)
{
    const Field* field = ClassOf<GameConfig>().FindField(name);
    if (!field)
        return nullptr;
    *type = field->type;
    if (field->type->kind != kind) {
        LogError("The configuration value {} has the wrong type", name);
        return nullptr;
    }
    return field->In(static_cast<const void*>(nullptr));
}

std::optional<int> ConfigField::Int(std::string_view name)
{
    const ValueType* type = nullptr;
    const void* value = Find(name, Kind::Int, &type);
    return value ? std::optional(int(type->readInt(value))) : std::nullopt;
}

bool ConfigField::ReadText(std::string_view name, std::string& text)
{
    const ValueType* type = nullptr;
    if (name == "GAME_URL") // not a field, because it depends on the program's id
        text = GameConfig::GAME_URL();
    else if (const void* value = Find(name, Kind::Text, &type))
        text = *static_cast<const std::string*>(value);
    else
        return !type;
    return true;
}

} // namespace rvx
