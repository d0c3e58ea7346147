#pragma once

#include "engine/object/Routine.h"
#include "engine/web/WebView.h"

namespace rvx {

/// Shows the progress on the loading screen and waits until the page has loaded, or until there was no progress for
/// 30 seconds, so that a page with one missing part can be shown and closed.
engine::Routine UntilPageLoaded(engine::Ref<engine::WebView> page);

} // namespace rvx
