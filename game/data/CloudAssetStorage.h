/// When the local copy of a downloaded file was written, by the file's address.
#pragma once

#include "engine/base/Dates.h"
#include "game/data/NonVolatineStorage.h"

#include <string_view>

namespace rvx {

class CloudAssetStorage : public NonVolatineStorage {
public:
    /// Also when there is no copy.
    bool IsExpired(std::string_view url, int hours) const;
    void SetCachedTime(engine::DateTime utc, std::string_view url);
};

} // namespace rvx
