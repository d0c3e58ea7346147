/// Requests banners and songs from the hosted service. Each request calls its callback once. If the configuration
/// allows no requests, the callback isn't called.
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
    /// Saves the song's data in the folder of player files, under the song's id.
    void RQGetSongData(const std::string& songID, OnDone callback);
    /// Saves the data of all songs that are newer than `version` in the stored settings.
    void RQGetAllSongData(int version, int id, OnDone callback);
};

} // namespace rvx
