/// Returns true unless the remote configuration disables the feature.
#pragma once

#include "game/core/CommonUtils.h"
#include "game/data/RemoteConfig.h"
#include "game/data/RemoteKeys.h"

namespace rvx {

inline bool IsOffered(RemoteFeatureKey feature)
{
    return RemoteConfig::GetRemoteInt(CommonUtils::GetEnumDescription(feature), 1) >= 1;
}

} // namespace rvx
