/// Banners for our own content that replace those of the banner server if the configuration value UNAB is 1. There is
/// one list for the whole game, and each place shows the entry that is meant for it. An entry with the name of a week
/// that the game doesn't have becomes a page after the last week on the week screen.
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
    static inline std::optional<std::vector<BannerData>> listBanner; ///< empty until the list has been loaded
    /// The first entry for each week that the game doesn't have.
    static inline std::vector<BannerData> listWeekBanner;
    /// The list is requested once per run of the program.
    static inline bool isFetchStarted = false;
    static inline bool isHomeFullscreenShown = false; ///< this banner opens at most once per run of the program

    engine::Ref<engine::Object> gShow; ///< hidden until there is something to show
    /// The place: "home-fullscreen", "result-" and the name of a week, or another name.
    std::string id;
    engine::Ref<ImageLoader> image, imageBg;
    engine::Ref<engine::Label> text;
    bool isLoadFromServer = true; ///< if false, waits until another place has loaded the list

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

/// The banner pages on the week screen.
class WeekBannerAds : public BannerAds, public IWeekBanners {
public:
    void Describe(engine::Describer&);

    int Count() const override { return int(listWeekBanner.size()); }
    std::string Show(int index) override;

    void OnCreated() override { current = this; }
};

} // namespace rvx
