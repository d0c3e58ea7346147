/// How locked songs are opened by advertisements, and what is kept of an opened one.
#pragma once

#include "game/chart/Song.h"

namespace rvx {

int AdsNeededToUnlock(const Song& song);
/// Below 0 when the price has fallen meanwhile.
int RemainingAdsToUnlock(GameMode mode, const Song& song);
/// One more was watched for it. Returns how many.
int AddWatchedAd(GameMode mode, const Song& song);
/// The same where it opens the song: the last one does, for good. Returns how many are left.
int CountWatchedAd(GameMode mode, const Song& song, int adsToUnlock);

/// However it was paid for.
void UnlockSong(GameMode mode, const Song& song);

} // namespace rvx
