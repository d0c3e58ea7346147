/// Small helpers: the state of the device, copies of described objects, names of enumerations.
#pragma once

#include "engine/object/Type.h"

#include <optional>
#include <string_view>
#include <type_traits>
#include <typeinfo>

namespace rvx::AppUtils {

/// Returns true if this device is connected to a network. Sends nothing, so servers may still be unreachable.
bool IsInternetReachable();
/// Sets the result of IsInternetReachable, for tests and for scripts (`network on`, `network off`). Without a value,
/// the network is checked again.
void PretendNetwork(std::optional<bool> isThere);
/// Returns true if the sound comes from wireless headphones or loudspeakers, which play it late.
bool HasBluetoothSound();
/// Returns true if there is no device that could play sound.
bool LacksSound();

void CopyPublicFields(const engine::ClassInfo& type, const void* source, void* target);
/// Copies the described fields, including inherited ones. If both objects have the same derived class, copies all
/// fields of that class. Objects to which the fields refer are shared afterwards.
template<class T> void CopyPublicFields(const T& source, T& target)
{
    const engine::ClassInfo* real = typeid(source) == typeid(target) ? engine::FindClass(typeid(source)) : nullptr;
    if constexpr (std::is_polymorphic_v<T>)
        if (real)
            return CopyPublicFields(*real, dynamic_cast<const void*>(&source), dynamic_cast<void*>(&target));
    CopyPublicFields(engine::ClassOf<T>(), &source, &target);
}

std::optional<int64_t> ParseEnumValue(const engine::EnumInfo& type, std::string_view text);
/// Returns the value with this name. Ignores case and surrounding white space. Also reads numbers, and names separated
/// by ",", whose bits are combined.
template<class T> T ParseEnum(std::string_view text, T defaultValue)
{
    return T(ParseEnumValue(engine::EnumOf<T>(), text).value_or(int64_t(defaultValue)));
}

} // namespace rvx::AppUtils
