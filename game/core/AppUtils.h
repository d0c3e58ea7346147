/// Small questions to the device and to described classes.
#pragma once

#include "engine/object/Type.h"

#include <optional>
#include <string_view>
#include <type_traits>
#include <typeinfo>

namespace rvx::AppUtils {

/// Whether there is a network at all. Sends nothing, so a server may still be out of reach.
bool IsInternetReachable();
/// Tests, and scripts by `network on` or `network off`, say it themselves. Nothing: it is looked up again.
void PretendNetwork(std::optional<bool> isThere);
/// Whether the sound comes out of headphones or a loudspeaker without a wire: they sound late.
bool HasBluetoothSound();
/// Whether there is nothing that the sound could come out of.
bool LacksSound();

void CopyPublicFields(const engine::ClassInfo& type, const void* source, void* target);
/// Copies the described fields, inherited ones included; of two of one derived class all of that class. What they refer
/// to is shared afterwards.
template<class T> void CopyPublicFields(const T& source, T& target)
{
    const engine::ClassInfo* real = typeid(source) == typeid(target) ? engine::FindClass(typeid(source)) : nullptr;
    if constexpr (std::is_polymorphic_v<T>)
        if (real)
            return CopyPublicFields(*real, dynamic_cast<const void*>(&source), dynamic_cast<void*>(&target));
    CopyPublicFields(engine::ClassOf<T>(), &source, &target);
}

std::optional<int64_t> ParseEnumValue(const engine::EnumInfo& type, std::string_view text);
/// Case and blanks around don't matter; numbers count, and lists by commas are joined bit by bit.
template<class T> T ParseEnum(std::string_view text, T defaultValue)
{
    return T(ParseEnumValue(engine::EnumOf<T>(), text).value_or(int64_t(defaultValue)));
}

} // namespace rvx::AppUtils
