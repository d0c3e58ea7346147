/// Overlays and the popup: one copy of a template for the whole run, made when it is first asked for.
#pragma once

#include "game/core/Singleton.h"

#include <string_view>

namespace rvx {

/// An active copy that survives scene changes. None, with a line in the log, when there is no such template.
engine::Ref<engine::Object> MakeKept(std::string_view path);

template<class T> engine::Ref<T> KeptTemplate(engine::Ref<T>& instance, std::string_view path)
{
    if (!detail::CanAnswer(instance))
        if (engine::Ref<engine::Object> copy = MakeKept(path))
            instance = copy->Get<T>();
    return instance;
}

} // namespace rvx
