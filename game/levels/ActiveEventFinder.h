/// Which timed events of the song catalogue run now, and the one that the player has opened.
#pragma once

#include "game/content/songs/EventData.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace rvx {

class ActiveEventFinder {
public:
    using Event = std::shared_ptr<EventDataMaster>;

    Event currentEvent; ///< stays when it ends, until another one is opened

    Event FindByType(EventType type) const;
    Event FindById(std::string_view eventId) const;
    std::vector<Event> FindAllActive() const;
    std::vector<std::string> ActiveWeekIds() const;
    /// Nothing happens when no such event runs.
    void SelectEvent(std::string_view eventId);

    /// What marks banners of such events.
    static std::string BannerScreenType(EventType type);
};

} // namespace rvx
