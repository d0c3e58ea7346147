/// Unlocks songs, and counts the advertisements that players watch to unlock them.
#pragma once

#include "game/chart/Song.h"

namespace rvx {

int AdsNeededToUnlock(const Song& song);
/// Returns how many advertisements are still needed. The number is negative if the price was lowered after the player
/// had watched more.
int RemainingAdsToUnlock(GameMode mode, const Song& song);
/// Counts an advertisement that was watched for the song. Returns how many were watched.
int AddWatchedAd(GameMode mode, const Song& song);
/// Does the same, and unlocks the song for good if `adsToUnlock` were watched. Returns how many are still needed.
int CountWatchedAd(GameMode mode, const Song& song, int adsToUnlock);

/// Unlocks the song for good, however it was paid for.
void UnlockSong(GameMode mode, const Song& song);

} // namespace rvx
