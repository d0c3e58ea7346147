/// The weeks of the catalogue: which there are, which are open, which are done, and which one the player has chosen. A
/// number counts within the list; what is stored goes by ids. It lives through all scenes.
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

    std::vector<WeekInfo> weeksInfo;                     ///< of the catalogue
    std::vector<WeekRelationship> listWeekRelationships; ///< one for each of them
    int currentWeek = 0;
    bool isWeekWanted = false; ///< the story opens at it once; else it takes 0 for the newest open one
    static constexpr int NoWeek = -1;
    std::vector<WeekInfo> GetWeekInfos() const;
    std::vector<std::string> GetListWeekName() const;
    std::string GetWeekIdByWeek(int week) const;
    int GetWeekByWeekId(View weekId) const;
    int GetWeekBannerIndex() const;
    int GetMaxWeekLocal() const;
    int GetMaxWeek() const; ///< with the pages of banners behind the last week
    void BuildWeekRelationships();

    bool IsWeekUnlocked(GameMode mode, int week) const;
    void UnlockWeek(int week, GameMode mode) { SetWeekUnlockStatus(mode, week, 1); }
    void SetWeekUnlockStatus(GameMode mode, int week, int value);
    bool IsWeekCompleted(GameMode mode, int week) const;
    void SetWeekCompleteStatus(GameMode mode, int week, int value);
    bool IsWeekDownloaded(View weekId) const;
    void UnlockToWeek(int week);
    void UnlockFirstWeek(); ///< of the story: who begins anew needs it
    int GetMaxWeekUnlocked(GameMode mode) const;
    int GetCurrentWeekUnlock() const;
    void SetCurrentWeekUnlock(int week);

    // Weeks behind a week, as the map draws them and as clearing it unlocks them. Empty or NoWeek behind the last.
    std::vector<int> GetNextWeeks(int week) const;
    std::vector<int> GetNextWeeksCanUnlock(int week) const;
    std::vector<std::string> GetNextWeeksId(int week) const;
    std::vector<std::string> GetNextWeeksIdCanUnlock(int week) const;
    int GetNextWeek(int week) const;
    int GetNextWeekCanUnlock(int week) const;
    std::string GetNextWeekId(int week) const;
    std::string GetNextWeekIdCanUnlock(int week) const;
    const WeekRelationship* FindRelationship(int week) const; ///< none for unknown weeks

private:
    const WeekInfo* FindWeek(int week) const;
    const WeekInfo* FindWeek(View weekId) const;
    std::vector<std::string> Following(int week, std::vector<std::string> WeekRelationship::* ids) const;
    std::vector<int> Numbers(const std::vector<std::string>& weekIds) const;
};

} // namespace rvx
