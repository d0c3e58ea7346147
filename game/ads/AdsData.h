/// The ids of the game's advertisements in a network. The configuration may replace them at any time.
#pragma once

#include "engine/object/Asset.h"

#include <string>

namespace rvx {

class AdsData : public engine::Asset {
public:
    void Describe(engine::Describer&);

    std::string MEDIATION_ADS_ID;
    std::string admob_banner_id;
    std::string admob_full_video_id; ///< interstitials, for upright and wide screens
    std::string admob_reward_video_id;
    std::string admob_reward_full_id;
    std::string admob_app_open_ad_id;
    std::string admob_banner_no_refresh_id;

    /// Must be called again for each use, because it applies changes of the configuration.
    static const AdsData& Instance();

private:
    static inline engine::AssetRef<AdsData> ins;
};

} // namespace rvx
