/// A view of the characters in a collection. Changes here change the collection, which must exist longer than the view.
#pragma once

#include "game/content/characters/CharacterResource.h"

#include <string_view>
#include <vector>

namespace rvx {

class CharacterResourceList {
public:
    using Resource = engine::AssetRef<CharacterResource>;
    using Resources = std::vector<Resource>;

    explicit CharacterResourceList(Resources& resources) : resources(&resources) {}
    Resources::const_iterator begin() const { return resources->begin(); }
    Resources::const_iterator end() const { return resources->end(); }
    size_t size() const { return resources->size(); }
    const Resource& operator[](size_t index) const { return (*resources)[index]; }

    /// Returns the first character with exactly this id, or null.
    Resource Find(std::string_view id) const;
    /// Adds a character at the end. `insertAfterFirst` is for characters that were just made, which come after the
    /// first entry. Returns false if the list already has a character with this id.
    bool AddUnique(Resource resource, bool insertAfterFirst);
    /// Adds a character at the end, and removes an older one with the same id. Always returns true.
    bool AddOrReplace(Resource resource);
    bool RemoveById(std::string_view id);
    void Clear() { resources->clear(); }
    void AddRange(const Resources& more) { resources->insert(resources->end(), more.begin(), more.end()); }

private:
    Resources::iterator Position(std::string_view id) const;

    Resources* resources;
};

} // namespace rvx
