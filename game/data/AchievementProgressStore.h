/// Stores which achievements were collected, how often counted events happened, and which songs of a story week were
/// played well enough for an achievement.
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

    // One list for each week. All achievements about the week share it.
    std::vector<std::string> GetNoMissedSongs(int week) const;
    std::vector<std::string> AddNoMissedSong(int week, const std::string& songId); ///< returns the new list
    void RemoveNoMissedSong(int week, const std::string& songId);

    // Achievements whose rewards were not paid yet, in the order in which they were collected
    std::vector<std::string> GetUnrewarded() const;
    void SetUnrewarded(const std::vector<std::string>& achievementIds);
};

} // namespace rvx
