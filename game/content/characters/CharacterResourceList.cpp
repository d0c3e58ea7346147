/*
 * Edits the vector of a collection in place. Adding, finding and removing all go through Position,
 * which compares ids exactly and skips null entries.
 */
#include "game/content/characters/CharacterResourceList.h"

#include "game/data/DebugLog.h"

#include <algorithm>

namespace rvx {

CharacterResourceList::Resources::iterator CharacterResourceList::Position(std::string_view id) const
{
    return std::ranges::find_if(*resources, [&](const Resource& one) { return one && one->Id() == id; });
}

CharacterResourceList::Resource CharacterResourceList::Find(std::string_view id) const
{
    auto found = Position(id);
    return found == resources->end() ? nullptr : *found;
}

bool CharacterResourceList::AddUnique(Resource resource, bool insertAfterFirst)
{
    // The new resource must not be null, though the list may contain null entries.
    if (Position(resource->Id()) != resources->end())
        return false;
    DebugLog::Log("ADD {}", resource->Id());
    // For a list of four, the place is 1 or 4. The minimum gives 0 for an empty list, where 1
    // would be past the end.
    const size_t place = insertAfterFirst ? std::min<size_t>(1, resources->size()) : resources->size();
    resources->insert(resources->begin() + place, std::move(resource));
    return true;
}

bool CharacterResourceList::AddOrReplace(Resource resource)
{
    // The replacement doesn't keep the old position but moves to the end.
    RemoveById(resource->Id());
    resources->push_back(std::move(resource));
    return true;
}

bool CharacterResourceList::RemoveById(std::string_view id)
{
    auto found = Position(id);
    if (found == resources->end())
        return false;
    resources->erase(found);
    return true;
}

} // namespace rvx
