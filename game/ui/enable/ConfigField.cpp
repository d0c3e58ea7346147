#include "game/ui/enable/ConfigField.h"

#include "engine/base/Log.h"
#include "engine/object/Type.h"
#include "game/data/GameConfig.h"

namespace rvx {

using namespace engine;

static const void* Find(std::string_view name, Kind kind, const ValueType** type)
{
    const Field* field = ClassOf<GameConfig>().FindField(name);
    if (!field)
        return nullptr;
    if (field->type->kind != kind) {
        LogError("{} of the configuration is of another kind", name);
        return nullptr;
    }
    *type = field->type;
    return field->In(static_cast<const void*>(nullptr));
}

std::optional<int> ConfigField::Int(std::string_view name)
{
    const ValueType* type = nullptr;
    const void* value = Find(name, Kind::Int, &type);
    return value ? std::optional(int(type->readInt(value))) : std::nullopt;
}

std::optional<std::string> ConfigField::Text(std::string_view name)
{
    if (name == "GAME_URL") // depends on the program's id, so it is no field
        return GameConfig::GAME_URL();
    const ValueType* type = nullptr;
    const void* value = Find(name, Kind::Text, &type);
    return value ? std::optional(*static_cast<const std::string*>(value)) : std::nullopt;
}

} // namespace rvx
