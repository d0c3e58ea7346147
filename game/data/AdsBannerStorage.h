/// What is remembered of our own banners: how often each was seen and pressed since that was last told to their server,
/// which ones were ever pressed, and the last list.
#pragma once

#include "game/data/NonVolatineStorage.h"

#include <string>
#include <vector>

namespace engine {
class Describer;
}

namespace rvx {

struct BannerCounter {
    void Describe(engine::Describer&);

    std::string bannerId;
    int clicked = 0, viewed = 0;
};

struct BannerCounterCollection {
    void Describe(engine::Describer&);

    std::vector<BannerCounter> bannerCounters;
};

class AdsBannerStorage : public NonVolatineStorage {
public:
    using View = std::string_view;
    using Ids = std::vector<std::string>;
    using Counters = std::vector<BannerCounter>;

    void MarkBannerClicked(View bannerId);
    bool IsBannerClicked(View bannerId) const;
    void RecordBannerViews(const Ids& bannerIds);

    /// The first hundred banners count.
    Counters GetBannerCounters() const;
    Counters TakeBannerCounters(); ///< counting begins anew
    /// When nobody has taken them.
    void GiveBackBannerCounters(const Counters& counters);
    bool CanSubmitBannerEvents() const; ///< once a day
    void SaveEventSubmissionDate();

    // The last list, as JSON; "" for none
    void SaveBannerCache(View collection);
    std::string LoadBannerCache() const;

private:
    void Add(const Counters& counters);
};

} // namespace rvx
