/// An advertisement that pays for something from a server. It counts until that has come, also in a later run.
///
///     WatchForDownload(this, song->id, [this] { Fetch(); });
///     EndPaidDownload(song->id);    // it is here
#pragma once

#include "engine/object/Managed.h"

#include <functional>
#include <string>
#include <string_view>

namespace rvx {

/// What was paid for already begins at once.
void WatchForDownload(engine::Ref<engine::Managed> owner, const std::string& id, std::function<void()> download);
bool IsDownloadPaid(std::string_view id);
void EndPaidDownload(std::string_view id);

} // namespace rvx
