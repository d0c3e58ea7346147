/// The other kind of banners of our own (UNAB 1, in place of those of the banner server): one list for the whole game,
/// from which each place picks the entry that is meant for it. A week's name makes an entry a page behind the last
/// week.
#pragma once

#include "engine/object/Routine.h"
#include "engine/ui/Label.h"
#include "game/ads/BannerData.h"
#include "game/content/downloads/ImageLoader.h"
#include "game/levels/IWeekBanners.h"
#include "game/menus/results/ResultPorts.h"

#include <optional>

namespace rvx {

class BannerAds : public engine::Component, public IPromotionBanner {
public:
    void Describe(engine::Describer&);

    // Shared by all places
    static inline std::optional<std::vector<BannerData>> listBanner; ///< none until it has come
    static inline std::vector<BannerData> listWeekBanner;            ///< one for each week that the game doesn't have
    static inline bool isFetchStarted = false;                       ///< once in each run
    static inline bool isHomeFullscreenShown = false;                ///< the same

    engine::Ref<engine::Object> gShow; ///< hidden until there is something to show
    std::string id;                    ///< the place: "home-fullscreen", "result-" and a week, or any other
    engine::Ref<ImageLoader> image, imageBg;
    engine::Ref<engine::Label> text;
    bool isLoadFromServer = true; ///< false: only uses a list that another place has fetched

    void SetBannerId(std::string newId) override { id = std::move(newId); }
    void SetData(const BannerData& entry);
    void OnClick();
    void Close();

    void OnFrame() override;

private:
    void FetchBannerList();
    bool IsFree() const;
    void Select();
    engine::Routine Open(BannerData entry);
    const BannerData* Choose() const;
    static void FindWeekBanners();
    static engine::Routine SendClickCount(std::string eventName);

    std::string url;
    bool isDataSet = false;
};

/// The one on the screen of weeks.
class WeekBannerAds : public BannerAds, public IWeekBanners {
public:
    void Describe(engine::Describer&);

    int Count() const override { return int(listWeekBanner.size()); }
    std::string Show(int index) override;

    void OnCreated() override { current = this; }
};

} // namespace rvx
