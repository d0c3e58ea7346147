/// What conditions, lists and caches share: comparisons, names, texts and paths, and small changes of the scene tree.
#pragma once

#include "engine/base/Dates.h"
#include "engine/object/RecordJson.h"
#include "engine/object/World.h"
#include "game/data/GameMode.h"
#include "game/data/StoredKey.h"

#include <string>
#include <string_view>

namespace engine {
class Button;
}

namespace rvx {

/// How a condition compares. Any other value means EQUALS.
enum class CompareMode { EQUALS, LESS_THAN, MORE_THAN };

namespace CommonUtils {

bool Compare(CompareMode mode, int value, int target);
bool Compare(CompareMode mode, float value, float target);
/// "<", ">" or "="; with a colour ("#FF0000") in its tags.
std::string OperatorSymbol(CompareMode mode, std::string_view color = "");

/// The text that an enumeration gives a value for players or as a key; "" when there is none.
template<class E> std::string_view GetEnumDescription(E value)
{
    const engine::EnumInfo::Entry* entry = engine::EnumOf<E>().Find(int64_t(value));
    return entry ? entry->description : std::string_view();
}
/// Indented, with all stored fields of a described record.
template<class T> std::string ToJson(const T& record) { return engine::ToJson(record, 4); }

/// 1st, 2nd, 3rd; from 4 on always "th". Throws for what is no place.
std::string OrdinalText(int number);
std::string DateText(engine::DateTime date);
using rvx::SanitizeKey;
/// What the names of a song's downloaded bundles end with: "-easy", "", "-hard", "-hell". Charts and stages have
/// ChartSuffix.
std::string_view DifficultyText(Difficulty difficulty);
/// Where the picture behind an address is kept; its folder is there afterwards. "" when the address is none, or when
/// the folder would lead out of the persistent files.
std::string UrlToCachePath(const std::string& url, const std::string& folder);

/// Keeps its place and rotation in the world.
void SetParentUnitScale(engine::Ref<engine::Object> child, engine::Ref<engine::Object> parent);
void DestroyChildren(engine::Ref<engine::Object> object);
/// All active objects with such a component, itself included.
template<class T> void DestroyChildren(engine::Ref<engine::Object> object)
{
    for (engine::Ref<T>& component : object->AllInChildren<T>())
        engine::Destroy(&component->GetObject());
}
/// At once, not at the end of the frame.
template<class T> void RemoveComponent(engine::Ref<engine::Object> object)
{
    if (engine::Ref<T> component = object->Get<T>())
        engine::DestroyNow(component);
}
/// Also switches off the calls that stand in the scene.
void ClearClickListeners(engine::Ref<engine::Button> button);

} // namespace CommonUtils
} // namespace rvx
