/// Finds the timed events of the song catalogue that are running, and keeps the one that the player has opened.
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

    Event currentEvent; ///< the event that the player opened last, kept after its end

    Event FindByType(EventType type) const;
    Event FindById(std::string_view eventId) const;
    std::vector<Event> FindAllActive() const;
    std::vector<std::string> ActiveWeekIds() const;
    /// Makes an event the current one. Does nothing if no regular event with this id is running.
    void SelectEvent(std::string_view eventId);

    /// Returns the `screenType` of banners that lead to events of this type.
    static std::string BannerScreenType(EventType type);
};

} // namespace rvx
