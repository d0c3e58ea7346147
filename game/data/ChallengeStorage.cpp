/*
 * Keeps each mark as a number under a text key: 1 means set, and anything else, including a
 * missing entry, means not set. Marks from playing and from advertisements have separate keys, so
 * changing one leaves the other as it was.
 */
#include "game/data/ChallengeStorage.h"

#include "game/data/StoredKey.h"

namespace rvx {

using View = std::string_view;

static StoredKey GotOverKey(View challenge, View achievement)
{
    return StoredKey("ChallengeStorage_GetOver_", challenge, "_", achievement);
}
static StoredKey ByAdsKey(View challenge, View achievement)
{
    return StoredKey("ChallengeStorage_GetOverByAds_", challenge, "_", achievement);
}
static constexpr const char* AllKey = "UnlockAllChallengeKey";

void ChallengeStorage::MarkGotOver(View challengeId, View achievementId)
{
    SetValue(GotOverKey(challengeId, achievementId), 1);
}
bool ChallengeStorage::IsGotOver(View challengeId, View achievementId) const
{
    return GetValue(GotOverKey(challengeId, achievementId), 0) == 1;
}

void ChallengeStorage::MarkGotOverByAds(View challengeId, View achievementId)
{
    SetValue(ByAdsKey(challengeId, achievementId), 1);
}
void ChallengeStorage::ClearGotOverByAds(View challengeId, View achievementId)
{
    // Clearing overwrites the mark with 0, which reads the same as a mark that was never set.
    SetValue(ByAdsKey(challengeId, achievementId), 0);
}
bool ChallengeStorage::IsGotOverByAds(View challengeId, View achievementId) const
{
    return GetValue(ByAdsKey(challengeId, achievementId), 0) == 1;
}

void ChallengeStorage::UnlockAllChallenges() { SetValue(AllKey, 1); }
// IsGotOver doesn't look at this flag, so callers have to ask for both.
bool ChallengeStorage::IsAllChallengesUnlocked() const { return GetValue(AllKey, 0) == 1; }

} // namespace rvx
