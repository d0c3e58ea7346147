/// For questions and notices that come by themselves.
#pragma once

namespace rvx {

/// Nothing else wants the player's next press. In the place of another question a new one would take it; behind an
/// advertisement or a loading screen it would stay over what comes after that.
bool IsFreeForQuestion();

} // namespace rvx
