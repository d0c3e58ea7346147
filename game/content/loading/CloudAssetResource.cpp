#include "game/content/loading/CloudAssetResource.h"

#include "engine/object/Describe.h"
#include "game/content/CachedFilePath.h"
#include "game/data/ApplicationStorageFactory.h"

namespace rvx {

DESCRIBE(CloudAssetItem)
{
    FIELDS(propertyName, downloadUrl, assetFilePath)
    OPEN_CLASS()
}

void DeleteDownloadedFile(const std::string& url)
{
    if (std::string file = url.empty() ? "" : CachedFilePath(url); !file.empty())
        ApplicationStorageFactory::Instance().DeviceStorage.DeleteFile(file);
}

} // namespace rvx
