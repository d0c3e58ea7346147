// The order of the weeks.

#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/StoryWeeks.h"
#include "game/levels/Weeks.h"

#include <algorithm>

namespace rvx {

// Links a week to its neighbours by number. The list must be sorted by week, because equal_range
// does a binary search. With story weeks 1, 2 and 4, week 2 gets 1 before it and 4 after it. Week
// 3, which is not in the list, gives an empty range between 2 and 4 and so still finds both.
static WeekRelationship InLine(const std::vector<WeekInfo>& story, const WeekInfo& info)
{
    WeekRelationship week;
    week.weekId = info.weekId;
    const auto place = std::ranges::equal_range(story, info.week, {}, &WeekInfo::week);
    if (place.end() != story.end())
        week.nextWeeksId = week.nextWeeksIdCanUnlock = {place.end()->weekId};
    if (place.begin() != story.begin())
        week.previousWeeksId = {std::prev(place.begin())->weekId};
    return week;
}

/// Takes the order from the catalogue. Weeks that it doesn't mention follow each other.
void Weeks::BuildWeekRelationships()
{
    // Must be filled first, because FindWeek searches it and the loop adds one relationship for
    // each entry at the same index.
    weeksInfo = GetWeekInfos();
    listWeekRelationships.clear();
    const std::vector<WeekInfo> story = StoryWeeks();
    for (size_t i = 0; i < weeksInfo.size(); ++i) {
        // If the catalogue describes a week twice, the first description wins.
        const WeekRelationship* authored = nullptr;
        if (SongCatalog::ins->songData)
            for (const WeekRelationship& week : SongCatalog::ins->songData->weeksRelationships)
                if (!authored && week.weekId == weeksInfo[i].weekId)
                    authored = &week;
        WeekRelationship week = authored ? *authored : InLine(story, weeksInfo[i]);
        // Sorts by the current week numbers, so the first entry is the lowest. Ids that no week
        // has count as 0 and come first; Following drops them later. nextWeeksIdCanUnlock keeps
        // its given order.
        std::ranges::stable_sort(week.nextWeeksId, {}, [this](const std::string& id) {
            const WeekInfo* info = FindWeek(id);
            return info ? info->week : 0;
        });
        listWeekRelationships.push_back(std::move(week));
    }
    OpenWhatIsEarned();
}

// The pointer is valid until BuildWeekRelationships runs again.
const WeekRelationship* Weeks::FindRelationship(int week) const
{
    const WeekInfo* info = FindWeek(week);
    return info ? &listWeekRelationships[info - weeksInfo.data()] : nullptr;
}

/// Returns only weeks that exist. In a story, replaces weeks without songs for the current mode by those that follow
/// them.
std::vector<std::string> Weeks::Following(int week, std::vector<std::string> WeekRelationship::* ids) const
{
    // A week without a relationship is followed by the next number, if that week exists.
    std::vector<std::string> reached, following;
    if (const WeekRelationship* relationship = FindRelationship(week))
        reached = relationship->*ids;
    else if (const WeekInfo* next = FindWeek(week + 1))
        reached = {next->weekId};
    // Uses an index because the list grows during the loop, which would invalidate iterators. If
    // week 4 has no songs and leads to 5, {4} becomes {4, 5} and the result is {5}. Ids already in
    // the list aren't added again, so weeks that lead to each other can't loop forever.
    for (size_t i = 0; i < reached.size(); ++i) {
        const WeekInfo* next = FindWeek(reached[i]);
        if (next && ModeChoice::ins->IsStoryMode() && SongCatalog::ins->GetWeekSong(next->week).empty())
            std::ranges::copy_if(FindRelationship(next->week)->*ids, std::back_inserter(reached),
                                 [&](const std::string& id) { return !std::ranges::count(reached, id); });
        else if (next)
            following.push_back(next->weekId);
    }
    return following;
}

// Accepts only ids of existing weeks, because the found pointer is used unchecked. The lists from
// Following meet this.
std::vector<int> Weeks::Numbers(const std::vector<std::string>& weekIds) const
{
    std::vector<int> numbers;
    for (const std::string& id : weekIds)
        numbers.push_back(FindWeek(id)->week);
    return numbers;
}

template<class T> static T FirstOr(const std::vector<T>& list, T fallback)
{
    return list.empty() ? fallback : list.front();
}

std::vector<std::string> Weeks::GetNextWeeksId(int week) const
{
    return Following(week, &WeekRelationship::nextWeeksId);
}

std::vector<std::string> Weeks::GetNextWeeksIdCanUnlock(int week) const
{
    return Following(week, &WeekRelationship::nextWeeksIdCanUnlock);
}

// Numbers keeps the order of the ids, so GetNextWeek and GetNextWeekId name the same week.
std::vector<int> Weeks::GetNextWeeks(int week) const { return Numbers(GetNextWeeksId(week)); }
std::vector<int> Weeks::GetNextWeeksCanUnlock(int week) const { return Numbers(GetNextWeeksIdCanUnlock(week)); }
int Weeks::GetNextWeek(int week) const { return FirstOr(GetNextWeeks(week), NoWeek); }
int Weeks::GetNextWeekCanUnlock(int week) const { return FirstOr(GetNextWeeksCanUnlock(week), NoWeek); }
std::string Weeks::GetNextWeekId(int week) const { return FirstOr(GetNextWeeksId(week), std::string()); }
std::string Weeks::GetNextWeekIdCanUnlock(int week) const
{
    return FirstOr(GetNextWeeksIdCanUnlock(week), std::string());
}

} // namespace rvx
