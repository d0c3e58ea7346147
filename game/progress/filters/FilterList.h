/// Lists of conditions, and functions that work on a whole list.
#pragma once

#include "game/progress/filters/BaseAchievementFilter.h"

#include <functional>

namespace rvx {

using FilterRef = engine::AssetRef<BaseAchievementFilter>;

/// The conditions are checked in this order.
using FilterList = std::vector<FilterRef>;

/// Returns the conditions that also implement `Interface`, for example IPlayResultFilter.
template<class Interface, class Filter> std::vector<Interface*> Select(const std::vector<Filter>& filters)
{
    std::vector<Interface*> selected;
    for (const Filter& filter : filters)
        if (auto* able = dynamic_cast<Interface*>(filter.get()))
            selected.push_back(able);
    return selected;
}

/// Joins what `say` returns for each item, with the separator between them.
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

/// Lets each condition replace its keywords in the text.
std::string ReplaceKeywords(const FilterList& filters, std::string text);

/// Returns whether BaseAchievementFilter::HasSongs is true for all of them.
bool HaveSongs(const FilterList& filters);

/// Returns the first condition that has a picture for the achievement, or null.
BaseAchievementFilter* FirstAvatarFilter(const FilterList& filters);

} // namespace rvx
