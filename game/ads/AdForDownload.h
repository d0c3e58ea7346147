/// Lets players pay for a download by watching an advertisement. The payment is valid until the download has succeeded,
/// also after a restart of the program.
///
///     WatchForDownload(this, song->id, [this] { Fetch(); });
///     EndPaidDownload(song->id);    // the download has succeeded
#pragma once

#include "engine/object/Managed.h"

#include <functional>
#include <string>
#include <string_view>

namespace rvx {

/// Shows an advertisement. If the player watches it to its end, calls `download`. If the player has already paid, calls
/// `download` at once.
void WatchForDownload(engine::Ref<engine::Managed> owner, const std::string& id, std::function<void()> download);
bool IsDownloadPaid(std::string_view id);
void EndPaidDownload(std::string_view id);

} // namespace rvx
