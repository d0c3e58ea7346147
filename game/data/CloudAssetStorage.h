/// Stores when the local copy of a downloaded file was written, by the URL of the file.
#pragma once

#include "engine/base/Dates.h"
#include "game/data/NonVolatineStorage.h"

#include <string_view>

namespace rvx {

class CloudAssetStorage : public NonVolatineStorage {
public:
    /// Returns true if the copy is older than `hours`, or if there is none.
    bool IsExpired(std::string_view url, int hours) const;
    void SetCachedTime(engine::DateTime utc, std::string_view url);
};

} // namespace rvx
