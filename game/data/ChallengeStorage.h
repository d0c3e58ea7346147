/// Stores which tasks of which challenges the player has passed, by playing or by watching an advertisement.
/// `achievementId` is the id of the task.
#pragma once

#include "game/data/NonVolatineStorage.h"

#include <string_view>

namespace rvx {

class ChallengeStorage : public NonVolatineStorage {
public:
    using View = std::string_view;

    void MarkGotOver(View challengeId, View achievementId);
    bool IsGotOver(View challengeId, View achievementId) const;

    /// Tasks that were passed by an advertisement. The mark is removed when the player passes the task by playing.
    void MarkGotOverByAds(View challengeId, View achievementId);
    void ClearGotOverByAds(View challengeId, View achievementId);
    bool IsGotOverByAds(View challengeId, View achievementId) const;

    /// For testers: all challenges count as passed from then on.
    void UnlockAllChallenges();
    bool IsAllChallengesUnlocked() const;
};

} // namespace rvx
