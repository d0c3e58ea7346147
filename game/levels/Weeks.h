/// The weeks of the catalogue: their order, which ones are open or finished, and the chosen one. A week number is only
/// valid for the current song list, so stored data uses ids. It is kept when the scene changes.
#pragma once

#include "engine/object/Component.h"
#include "game/chart/WeekRelationship.h"
#include "game/data/GameMode.h"
#include "game/levels/WeekInfo.h"

#include <string>
#include <string_view>
#include <vector>

namespace rvx {

class Weeks : public engine::Component {
public:
    using View = std::string_view;

    void Describe(engine::Describer&);
    void OnCreated() override;

    static inline engine::Ref<Weeks> ins;

    std::vector<WeekInfo> weeksInfo;                     ///< all weeks of the catalogue
    std::vector<WeekRelationship> listWeekRelationships; ///< one for each entry of weeksInfo
    int currentWeek = 0;
    /// The week screen opens at `currentWeek` next time, even if that is 0. If false, 0 means that no week was chosen.
    bool isWeekWanted = false;
    static constexpr int NoWeek = -1;
    std::vector<WeekInfo> GetWeekInfos() const;
    std::vector<std::string> GetListWeekName() const;
    std::string GetWeekIdByWeek(int week) const;
    int GetWeekByWeekId(View weekId) const;
    int GetWeekBannerIndex() const;
    int GetMaxWeekLocal() const;
    int GetMaxWeek() const; ///< includes the banner pages after the last week
    void BuildWeekRelationships();

    bool IsWeekUnlocked(GameMode mode, int week) const;
    void UnlockWeek(int week, GameMode mode) { SetWeekUnlockStatus(mode, week, 1); }
    void SetWeekUnlockStatus(GameMode mode, int week, int value);
    bool IsWeekCompleted(GameMode mode, int week) const;
    void SetWeekCompleteStatus(GameMode mode, int week, int value);
    bool IsWeekDownloaded(View weekId) const;
    void UnlockToWeek(int week);
    void UnlockFirstWeek(); ///< of each story, so that new players can begin
    int GetMaxWeekUnlocked(GameMode mode) const;
    int GetCurrentWeekUnlock() const;
    void SetCurrentWeekUnlock(int week);

    // The weeks that follow a week: as the map draws them, and (CanUnlock) as finishing the week unlocks them. After
    // the last week they are empty or NoWeek
    std::vector<int> GetNextWeeks(int week) const;
    std::vector<int> GetNextWeeksCanUnlock(int week) const;
    std::vector<std::string> GetNextWeeksId(int week) const;
    std::vector<std::string> GetNextWeeksIdCanUnlock(int week) const;
    int GetNextWeek(int week) const;
    int GetNextWeekCanUnlock(int week) const;
    std::string GetNextWeekId(int week) const;
    std::string GetNextWeekIdCanUnlock(int week) const;
    const WeekRelationship* FindRelationship(int week) const; ///< null for unknown weeks

private:
    const WeekInfo* FindWeek(int week) const;
    const WeekInfo* FindWeek(View weekId) const;
    std::vector<std::string> Following(int week, std::vector<std::string> WeekRelationship::* ids) const;
    std::vector<int> Numbers(const std::vector<std::string>& weekIds) const;
};

} // namespace rvx
