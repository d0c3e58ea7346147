/// What the player has earned in an event, but can't take there any more: it is over, or a server's list has dropped
/// the week's songs.
#pragma once

namespace rvx {

/// Gives it.
void BringOwedEventRewards();

} // namespace rvx
