/// What a screen calls as soon as it is set up: whichever overlay its predecessor left on it goes.
#pragma once

#include "game/ui/loading/SceneLoading.h"
#include "game/ui/loading/SceneLoadingIcon.h"

namespace rvx {

inline void ScreenReady()
{
    SceneLoading::Instance()->EndLoading();
    SceneLoadingIcon::Instance()->EndLoading();
}

/// Whether no overlay lies over the screen.
inline bool IsScreenSeen()
{
    return !SceneLoading::Instance()->content->IsActive() && !SceneLoadingIcon::Instance()->content->IsActive();
}

/// For what is worth being seen from its beginning.
inline engine::Wait ScreenSeen() { return engine::Until(IsScreenSeen); }

} // namespace rvx
