/// Tells which songs are open to the player. Modes that sell songs share them: a song that was bought, won, or paid for
/// with advertisements in one of them is open in all of them. Each other mode stores its own open songs.
#pragma once

#include "game/chart/Song.h"

namespace rvx {

/// Returns true if the song is open in this mode. Songs that cost advertisements are open while their price is 0.
bool IsSongOpen(GameMode mode, const Song& song);
/// Returns true if this singer of the singer test may sing the song. Songs that are open in free play are open to all
/// singers.
bool IsSongOpenTo(std::string_view singer, const Song& song);
/// Returns how many advertisements the player has watched to open the song.
int AdsWatchedFor(GameMode mode, const Song& song);
/// Opens the song in free play permanently, whatever its price is now or later.
void OpenInFreePlay(const Song& song);

} // namespace rvx
