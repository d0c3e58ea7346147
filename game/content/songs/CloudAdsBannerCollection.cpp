/*
 * Stamps a new banner list with the local time and later measures the hours since then, to tell
 * whether the list has reached its configured age.
 */
#include "game/content/songs/CloudAdsBannerCollection.h"

#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "game/data/Age.h"
#include "game/data/GameConfig.h"

namespace rvx {

using namespace engine;

DESCRIBE(CloudAdsBannerCollection) { FIELDS(banners, bannerOrders, savedDate) }

CloudAdsBannerCollection::CloudAdsBannerCollection() : savedDate(LocalNow().Write(DateForm::General)) {}

bool CloudAdsBannerCollection::Expired() const
{
    // A list without a date never expires.
    if (savedDate.empty())
        return false;
    const std::optional<DateTime> saved = DateTime::Parse(savedDate);
    if (!saved)
        LogError("Invalid parse date");
    return HoursSince(saved, LocalNow()) >= GameConfig::CLOUD_ADS_BANNER_EXPIRED_HOURS;
}

} // namespace rvx
