/// Removes the loading overlays. Each screen must call ScreenReady as soon as it is set up.
#pragma once

#include "game/ui/loading/SceneLoading.h"
#include "game/ui/loading/SceneLoadingIcon.h"

namespace rvx {

inline void ScreenReady()
{
    SceneLoading::Instance()->EndLoading();
    SceneLoadingIcon::Instance()->EndLoading();
}

/// Returns whether no loading overlay covers the screen.
inline bool IsScreenSeen()
{
    return !SceneLoading::Instance()->content->IsActive() && !SceneLoadingIcon::Instance()->content->IsActive();
}

/// Waits until no overlay covers the screen, for animations that players should see from the beginning.
inline engine::Wait ScreenSeen() { return engine::Until(IsScreenSeen); }

} // namespace rvx
