/*
 * Runs a text or a question through a list of conditions in order.
 */
#include "game/progress/filters/FilterList.h"

#include <algorithm>

namespace rvx {

std::string ReplaceKeywords(const FilterList& filters, std::string text)
{
    // Each condition works on the text that the previous one returned, so the order of the list
    // can matter.
    for (const IKeywordFilter* filter : Select<IKeywordFilter>(filters))
        text = filter->ReplaceKeywords(std::move(text));
    return text;
}

bool HaveSongs(const FilterList& filters)
{
    // An empty list needs no songs and gives true.
    return std::ranges::all_of(filters, [](const FilterRef& filter) { return filter->HasSongs(); });
}

BaseAchievementFilter* FirstAvatarFilter(const FilterList& filters)
{
    auto first = std::ranges::find_if(filters, &BaseAchievementFilter::IsAvatarAchievementFilter,
                                      [](const FilterRef& filter) -> const auto& { return *filter; });
    return first == filters.end() ? nullptr : first->get();
}

} // namespace rvx
