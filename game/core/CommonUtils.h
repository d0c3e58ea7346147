/// Helpers for conditions, lists and caches: comparisons, names, texts and paths, and small changes of the scene tree.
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

/// How a condition compares two numbers. Any other value means EQUALS.
enum class CompareMode { EQUALS, LESS_THAN, MORE_THAN };

namespace CommonUtils {

bool Compare(CompareMode mode, int value, int target);
bool Compare(CompareMode mode, float value, float target);
/// Returns "<", ">" or "=". If a colour ("#FF0000") is given, adds its tags.
std::string OperatorSymbol(CompareMode mode, std::string_view color = "");

/// Returns the text that an enumeration gives to a value, for players or as a key. Returns "" if there is none.
template<class E> std::string_view GetEnumDescription(E value)
{
    const engine::EnumInfo::Entry* entry = engine::EnumOf<E>().Find(int64_t(value));
    return entry ? entry->description : std::string_view();
}
/// Returns the stored fields of a described record as indented JSON.
template<class T> std::string ToJson(const T& record) { return engine::ToJson(record, 4); }

/// Returns "1st", "2nd" or "3rd", and the number with "th" for all others, even for 21. Throws if the number is below
/// 1.
std::string OrdinalText(int number);
std::string DateText(engine::DateTime date);
using rvx::SanitizeKey;
/// Returns the end of the names of a song's downloaded bundles: "-easy", "", "-hard" or "-hell". Charts and stages use
/// ChartSuffix instead.
std::string_view DifficultyText(Difficulty difficulty);
/// Returns the path at which the picture of this URL is cached, and creates its folder. Returns "" if the URL is
/// invalid, if the path would lie outside `folder`, or if the folder can't be created.
std::string UrlToCachePath(const std::string& url, const std::string& folder);

/// Changes the parent and sets the local scale to 1. The position and rotation in the world stay the same.
void SetParentUnitScale(engine::Ref<engine::Object> child, engine::Ref<engine::Object> parent);
void DestroyChildren(engine::Ref<engine::Object> object);
/// Destroys the objects of all active components of class T in the object and below it, including the object itself.
template<class T> void DestroyChildren(engine::Ref<engine::Object> object)
{
    for (engine::Ref<T>& component : object->AllInChildren<T>())
        engine::Destroy(&component->GetObject());
}
/// Removes the component at once, not at the end of the frame.
template<class T> void RemoveComponent(engine::Ref<engine::Object> object)
{
    if (engine::Ref<T> component = object->Get<T>())
        engine::DestroyNow(component);
}
/// Removes all listeners, and disables the calls that are written in the scene.
void ClearClickListeners(engine::Ref<engine::Button> button);

} // namespace CommonUtils
} // namespace rvx
