/// Asks the hosted service for banners and songs. Each call answers once; none while the configuration allows no
/// requests.
#pragma once

#include "game/ads/BannerData.h"
#include "game/core/Singleton.h"

#include <functional>
#include <optional>

namespace rvx {

class GSHelper : public NewestSingleton<GSHelper> {
public:
    void Describe(engine::Describer&);

    using OnAdsData = std::function<void(std::optional<BannerDataList>)>;
    using OnDone = std::function<void(bool)>;

    void RQGetAdsData(const std::string& gameId, const std::string& adsId, OnAdsData callback);
    /// Into a file of the player's folder, named after the song.
    void RQGetSongData(const std::string& songID, OnDone callback);
    /// What is new since a version, into the stored settings.
    void RQGetAllSongData(int version, int id, OnDone callback);
};

} // namespace rvx
