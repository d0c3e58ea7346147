/// Which songs are open to the player. One that was bought, watched for or won in a mode that sells songs is open in
/// all of them; others keep their own books.
#pragma once

#include "game/chart/Song.h"

namespace rvx {

/// Songs that only cost advertisements are open while that price is 0.
bool IsSongOpen(GameMode mode, const Song& song);
/// The same for one of the singers whose voices are played: what is open in free play is open to all of them.
bool IsSongOpenTo(std::string_view singer, const Song& song);
/// Advertisements that the player has watched for it.
int AdsWatchedFor(GameMode mode, const Song& song);
/// Whatever it costs there, now or later.
void OpenInFreePlay(const Song& song);

} // namespace rvx
