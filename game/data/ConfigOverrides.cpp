/*
 * Changes configuration values while the program runs. OverrideConfig accepts a remote key, the
 * name of a GameConfig field or a feature key. If there is a remote key, the text goes into a map
 * and RemoteConfig loads that key again. A field without one is written directly, and a feature
 * key is only stored, for FindConfigOverride to return.
 */
#include "game/data/ConfigOverrides.h"

#include "engine/app/Drive.h"
#include "engine/base/Numbers.h"
#include "engine/object/Type.h"
#include "game/data/GameConfig.h"
#include "game/data/RemoteConfig.h"
#include "game/data/RemoteKeys.h"

#include <fmt/core.h>
#include <map>

namespace rvx {

using namespace engine;

static std::map<std::string, std::string, std::less<>>& Overrides()
{
    static std::map<std::string, std::string, std::less<>> overrides;
    return overrides;
}

// The pointer is valid until ForgetConfigOverrides; overriding the key again changes the same
// string.
const std::string* FindConfigOverride(std::string_view key)
{
    auto found = Overrides().find(key);
    return found == Overrides().end() ? nullptr : &found->second;
}
// Only empties the map. Values that were already written to GameConfig stay as they are.
void ForgetConfigOverrides() { Overrides().clear(); }

static void* PlaceOf(const Field& field) { return field.In(static_cast<void*>(nullptr)); }

static bool Sets(const RemoteKey& entry, const Field* field)
{
    auto isAt = [field](auto target) {
        if constexpr (std::is_same_v<decltype(target), RemoteKey::Reader>)
            return false;
        else
            return field && PlaceOf(*field) == target;
    };
    return std::visit(isAt, entry.target);
}

static bool WriteField(const Field& field, const std::string& text)
{
    void* place = PlaceOf(field);
    // Lets switches be written as "true" and "false". Text fields still receive the original text,
    // and writeInt gets the number without its fraction: "2.9" becomes 2.
    std::optional<double> number = ParseDoubleStrict(text == "true" ? "1" : text == "false" ? "0" : text);
    if (field.type->kind == Kind::Text)
        *static_cast<std::string*>(place) = text;
    else if (number && field.type->writeFloat)
        field.type->writeFloat(place, *number);
    else if (number && field.type->writeInt)
        field.type->writeInt(place, int64_t(*number));
    else
        return false;
    return true;
}

static const RemoteKey* FindKey(std::string_view name, const Field* field)
{
    // The first entry that matches by key or by field wins, so a field's name also finds a remote
    // key that is spelled differently.
    for (const RemoteKey& entry : RemoteKeys())
        if (entry.key == name || Sets(entry, field))
            return &entry;
    return nullptr;
}

static bool Fits(const RemoteKey& entry, const std::string& value)
{
    bool isNumber = std::holds_alternative<int*>(entry.target) || std::holds_alternative<float*>(entry.target);
    return !isNumber || ParseFloat(value);
}

/// Returns true if the name is the key of a feature. Scenes read these values directly by key, so RemoteKeys doesn't
/// need to contain them.
static bool IsFeature(std::string_view name)
{
    for (const EnumInfo::Entry& feature : EnumOf<RemoteFeatureKey>().entries)
        if (feature.description == name)
            return true;
    return false;
}

static Error UnknownName(std::string_view name)
{
    std::vector<std::string_view> known;
    for (const RemoteKey& entry : RemoteKeys())
        known.push_back(entry.key);
    for (const EnumInfo::Entry& feature : EnumOf<RemoteFeatureKey>().entries)
        known.push_back(feature.description);
    for (const Field& field : ClassOf<GameConfig>().fields)
        known.push_back(field.name);
    return {fmt::format("there is no configuration value \"{}\"{}", name, Suggestion(name, known))};
}

Outcome OverrideConfig(std::string_view name, const std::string& value)
{
    const Field* field = ClassOf<GameConfig>().FindField(name);
    const RemoteKey* entry = FindKey(name, field);
    if (!entry && !field && !IsFeature(name))
        return UnknownName(name);
    // A field without a remote key is written here, as part of the check. With a remote key, the
    // text is only checked, and LoadKey follows below.
    if (entry ? !Fits(*entry, value) : field && !WriteField(*field, value))
        return Error{fmt::format("{} can't be \"{}\"", name, value)};
    // A field's name is replaced by its remote key, and the text is stored before LoadKey runs, so
    // that the new value is already there.
    if (entry || !field)
        Overrides()[std::string(entry ? entry->key : name)] = value;
    if (entry)
        RemoteConfig::LoadKey(*entry);
    return Done{};
}

static const bool hasDriveCommand = Drive::AddCommand("config", [](const Drive::Words& words) -> Outcome {
    if (words.size() != 2)
        return Error{"write it as: config KEY VALUE"};
    return OverrideConfig(words[0], words[1]);
});

} // namespace rvx
