/// The characters of a collection, as a view: what is added here is in the collection. Lives no longer than that.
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

    /// The first with exactly this id, or none.
    Resource Find(std::string_view id) const;
    /// False when there is one with its id. After the first entry stands what was just made.
    bool AddUnique(Resource resource, bool insertAfterFirst);
    /// At the end, in place of the one with its id.
    bool AddOrReplace(Resource resource);
    bool RemoveById(std::string_view id);
    void Clear() { resources->clear(); }
    void AddRange(const Resources& more) { resources->insert(resources->end(), more.begin(), more.end()); }

private:
    Resources::iterator Position(std::string_view id) const;

    Resources* resources;
};

} // namespace rvx
