/*
 * Lists the fields of a banner for the describer and has no other logic.
 */
#include "game/content/songs/RawCloudAdsBanner.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(RawCloudAdsBanner)
{
    FIELDS(id, adsId, text, url, bgUrl, imageUrl, gamePackageIds, gameVersion, screenId, screenName, screenType,
           description)
}

} // namespace rvx
