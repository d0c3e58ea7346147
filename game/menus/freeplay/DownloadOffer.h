#pragma once

#include "game/chart/Song.h"

#include <functional>
#include <string>

namespace rvx {

/// Offers the player to download songs for offline play, in return for an advertisement. If the advertisement was
/// already watched, starts the download without asking. This holds until `EndPaidDownload` is called for the id.
void OfferDownload(engine::Ref<engine::Managed> owner, const std::string& id, std::function<void()> download);
/// Does the same for a song that is downloaded in the background. If it is already being downloaded, only tells the
/// player.
void OfferSongDownload(engine::Ref<engine::Managed> owner, SongRef song, std::function<void()> download);
/// Starts the download of a song without an offer. Returns false if that isn't possible.
bool BeginSongDownload(const SongRef& song);

} // namespace rvx
