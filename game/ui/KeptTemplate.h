/// Creates overlays and dialogs from templates. Each exists only once: it is created when it is first needed, and kept
/// when the scene changes.
#pragma once

#include "game/core/Singleton.h"

#include <string_view>

namespace rvx {

/// Returns an active copy of the template, which is kept when the scene changes. If the template doesn't exist, logs an
/// error and returns null.
engine::Ref<engine::Object> MakeKept(std::string_view path);

template<class T> engine::Ref<T> KeptTemplate(engine::Ref<T>& instance, std::string_view path)
{
    if (!detail::CanAnswer(instance))
        if (engine::Ref<engine::Object> copy = MakeKept(path))
            instance = copy->Get<T>();
    return instance;
}

} // namespace rvx
