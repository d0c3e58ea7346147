/// What of the achievements is kept: which are collected, how often counted things have happened, and which songs of a
/// story week were played well.
#pragma once

#include "game/data/NonVolatineStorage.h"

#include <string>
#include <string_view>
#include <vector>

namespace rvx {

class AchievementProgressStore : public NonVolatineStorage {
public:
    using View = std::string_view;

    void MarkCollected(View achievementId);
    bool IsCollected(View achievementId) const;

    int GetCounter(View achievementId) const;
    void IncreaseCounter(View achievementId);

    // One list for each week, shared by all who ask about it
    std::vector<std::string> GetNoMissedSongs(int week) const;
    std::vector<std::string> AddNoMissedSong(int week, const std::string& songId); ///< the list as it is then
    void RemoveNoMissedSong(int week, const std::string& songId);

    // Achievements whose rewards the player has yet to get. In the order in which they were collected.
    std::vector<std::string> GetUnrewarded() const;
    void SetUnrewarded(const std::vector<std::string>& achievementIds);
};

} // namespace rvx
