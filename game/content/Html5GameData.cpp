#include "game/content/Html5GameData.h"

#include "engine/base/Files.h"
#include "engine/object/Describe.h"
#include "game/content/CachedFilePath.h"

namespace rvx {

DESCRIBE(Html5GameData)
{
    FIELDS(isStreamming, useWebShell, loadUrlDirectly, gameId, fileUrl, launchQuery)
    FIELDS(bannerUrl, bannerText, bannerId, createdDate)
}

std::string Html5GameData::LocalFilePath() const { return CachedPagePath(fileUrl); }

bool Html5GameData::IsAvailable() const { return isStreamming || engine::FileExists(LocalFilePath()); }

engine::DateTime Html5GameData::CreatedDate() const
{
    return engine::DateTime::Parse(createdDate).value_or(engine::DateTime());
}

} // namespace rvx
