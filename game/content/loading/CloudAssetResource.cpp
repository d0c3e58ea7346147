/*
 * Lists the fields of CloudAssetItem for the engine's description system.
 */
#include "game/content/loading/CloudAssetResource.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(CloudAssetItem)
{
    FIELDS(propertyName, downloadUrl, assetFilePath)
    OPEN_CLASS()
}

} // namespace rvx
