/// Conditions that stand together, and what they answer as one.
#pragma once

#include "game/progress/filters/BaseAchievementFilter.h"

#include <functional>

namespace rvx {

using FilterRef = engine::AssetRef<BaseAchievementFilter>;

/// In the order in which they are asked.
using FilterList = std::vector<FilterRef>;

/// Those of the list that can do more, such as IPlayResultFilter.
template<class Interface, class Filter> std::vector<Interface*> Select(const std::vector<Filter>& filters)
{
    std::vector<Interface*> selected;
    for (const Filter& filter : filters)
        if (auto* able = dynamic_cast<Interface*>(filter.get()))
            selected.push_back(able);
    return selected;
}

/// What each of them says, with the separator between neighbours.
template<class List, class Say> std::string Joined(const List& list, std::string_view separator, Say say)
{
    std::string text;
    for (size_t i = 0; i < list.size(); ++i) {
        if (i)
            text += separator;
        text += std::invoke(say, *list[i]);
    }
    return text;
}

/// One after the other.
std::string ReplaceKeywords(const FilterList& filters, std::string text);

/// All of them: see BaseAchievementFilter::HasSongs.
bool HaveSongs(const FilterList& filters);

/// The first that has a picture to offer, or none.
BaseAchievementFilter* FirstAvatarFilter(const FilterList& filters);

} // namespace rvx
