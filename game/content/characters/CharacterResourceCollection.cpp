/*
 * Picks the characters of a collection that are still locked and may be unlocked with
 * advertisements. Both queries share one predicate, so the list is empty exactly when the
 * yes-or-no answer is false.
 */
#include "game/content/characters/CharacterResourceCollection.h"

#include "engine/object/Describe.h"
#include "game/data/PlayerDataPrefs.h"

#include <algorithm>

namespace rvx {

DESCRIBE(CharacterResourceCollection)
{
    FIELDS(characterResources)
    OPEN_CLASS()
}

static auto LockedForAds(std::string_view prefix)
{
    // The predicate keeps a view of the prefix, so it must not outlive the caller's text.
    return [prefix](const engine::AssetRef<CharacterResource>& one) {
        // Skips null entries, and ids that contain "default-" anywhere.
        return one && !PlayerDataPrefs::IsUnlockFlagSet(prefix, one->Id()) && one->canUnlockByAds &&
               one->Id().find("default-") == std::string::npos;
    };
}

std::vector<engine::AssetRef<CharacterResource>>
CharacterResourceCollection::GetLockedAdCharacters(std::string_view charPrefix) const
{
    std::vector<engine::AssetRef<CharacterResource>> locked;
    std::ranges::copy_if(characterResources, std::back_inserter(locked), LockedForAds(charPrefix));
    return locked;
}

bool CharacterResourceCollection::HasLockedAdCharacter(std::string_view charPrefix) const
{
    return std::ranges::any_of(characterResources, LockedForAds(charPrefix));
}

} // namespace rvx
