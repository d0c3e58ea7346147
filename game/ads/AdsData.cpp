/*
 * Keeps one shared asset with the ids, loads it on first use, and lays the configured ids over its
 * fields in each later call.
 */
#include "game/ads/AdsData.h"

#include "engine/object/Describe.h"
#include "engine/scene/Resources.h"
#include "game/data/GameConfig.h"

namespace rvx {

DESCRIBE(AdsData)
{
    FIELDS(MEDIATION_ADS_ID, admob_banner_id, admob_full_video_id, admob_reward_video_id, admob_reward_full_id)
    FIELDS(admob_app_open_ad_id, admob_banner_no_refresh_id)
}

const AdsData& AdsData::Instance()
{
    if (!ins) {
        ins = engine::Resources::Load<AdsData>("AndroidAdsData");
        // A missing asset gives an object with empty ids, so callers get a valid reference in this
        // case too.
        if (!ins)
            ins = std::make_shared<AdsData>();
        return *ins;
    }
    const std::pair<const std::string&, std::string&> replacements[] = {
        {GameConfig::ADMOB_BANNER_ID, ins->admob_banner_id},
        {GameConfig::ADMOB_FULL_ID, ins->admob_full_video_id},
        {GameConfig::ADMOB_REWARD_ID, ins->admob_reward_video_id},
        {GameConfig::ADMOB_REWARD_FULL_ID, ins->admob_reward_full_id},
        {GameConfig::ADMOB_OPEN_ADS_ID, ins->admob_app_open_ad_id},
        {GameConfig::ADMOB_BANNER_NO_REFRESH_ID, ins->admob_banner_no_refresh_id},
    };
    // The pairs hold references, so the assignment reaches the asset. An empty configured id keeps
    // the present one.
    for (auto [configured, id] : replacements)
        if (!configured.empty())
            id = configured;
    return *ins;
}

} // namespace rvx
