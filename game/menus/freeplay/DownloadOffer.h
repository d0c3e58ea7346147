#pragma once

#include "game/chart/Song.h"

#include <functional>
#include <string>

namespace rvx {

/// Asks whether the player wants songs for times without a network. An advertisement pays for them: until they have
/// come (`EndPaidDownload`), nobody is asked again.
void OfferDownload(engine::Ref<engine::Managed> owner, const std::string& id, std::function<void()> download);
/// The same for a song that is fetched while the player goes on.
void OfferSongDownload(engine::Ref<engine::Managed> owner, SongRef song, std::function<void()> download);
/// Without an offer. Tells whether it is on its way.
bool BeginSongDownload(const SongRef& song);

} // namespace rvx
