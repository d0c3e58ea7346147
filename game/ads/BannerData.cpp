/*
 * Names the fields of a banner and of the banner list for `Describer`.
 */
#include "game/ads/BannerData.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(BannerData) { FIELDS(gameId, adsId, url, imageUrl, bgUrl, text, week) }
DESCRIBE(BannerDataList) { FIELDS(list) }

} // namespace rvx
