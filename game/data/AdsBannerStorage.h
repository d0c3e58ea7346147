/// Stored data about our own banners: how often each was seen and clicked since the counters were last sent to the
/// server, which ones were ever clicked, and the last list of banners.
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

    /// Returns the counters. At most 100 banners are counted.
    Counters GetBannerCounters() const;
    Counters TakeBannerCounters(); ///< returns the counters and deletes them
    /// Adds the counters again because they could not be sent.
    void GiveBackBannerCounters(const Counters& counters);
    bool CanSubmitBannerEvents() const; ///< true if the last submission is more than 24 hours old
    void SaveEventSubmissionDate();

    // The last list from the server, as JSON. "" if there is none
    void SaveBannerCache(View collection);
    std::string LoadBannerCache() const;

private:
    void Add(const Counters& counters);
};

} // namespace rvx
