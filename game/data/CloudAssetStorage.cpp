/*
 * Keeps one UTC time stamp for each URL and measures the age of the copy from it.
 */
#include "game/data/CloudAssetStorage.h"

#include "game/data/Age.h"
#include "game/data/StoredKey.h"

namespace rvx {

using namespace engine;

static StoredKey CacheKey(std::string_view url) { return StoredKey("CachedAssetDataKey/", SanitizeKey(url)); }

bool CloudAssetStorage::IsExpired(std::string_view url, int hours) const
{
    // The limit itself still counts as fresh: with 24, a result of 24 isn't expired.
    return HoursSince(DateTime::Read(GetValue(CacheKey(url), ""), DateForm::Stamp), UtcNow()) > hours;
}

void CloudAssetStorage::SetCachedTime(DateTime utc, std::string_view url)
{
    SetValue(CacheKey(url), utc.Write(DateForm::Stamp));
}

} // namespace rvx
