/// Rewards that the player has earned in an event, but can't take on its screen any more. The event is over, or a new
/// song list lacks the week's songs.
#pragma once

namespace rvx {

/// Gives the player these rewards.
void GiveOwedEventRewards();

} // namespace rvx
