/// Which tasks of which challenges the player has got over, by playing or by an advertisement. The ids are those of the
/// challenge and of its task.
#pragma once

#include "game/data/NonVolatineStorage.h"

#include <string_view>

namespace rvx {

class ChallengeStorage : public NonVolatineStorage {
public:
    using View = std::string_view;

    void MarkGotOver(View challengeId, View achievementId);
    bool IsGotOver(View challengeId, View achievementId) const;

    /// Until it is played after all.
    void MarkGotOverByAds(View challengeId, View achievementId);
    void ClearGotOverByAds(View challengeId, View achievementId);
    bool IsGotOverByAds(View challengeId, View achievementId) const;

    /// For developers: all count as got over, for good.
    void UnlockAllChallenges();
    bool IsAllChallengesUnlocked() const;
};

} // namespace rvx
