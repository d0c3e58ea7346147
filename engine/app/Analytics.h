/// Records what players do, as events with ids. Recording an event never waits and returns no error. The events are
/// written to analytics.jsonl in the work folder, one JSON object per line.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

class Analytics {
public:
    enum class Status { Start, Complete, Fail };
    enum class Flow { Source, Sink }; ///< gained, spent

    /// Begins to write events to the file. Events that were recorded earlier are written, too.
    static void Start();
    /// Writes the waiting events and returns when they are stored. For the end of the program: while it runs, events
    /// are written every few seconds.
    static void Flush();

    static void Design(std::string_view id, std::optional<float> value = {});
    static void Progression(Status status, std::string_view id, std::optional<int> score = {});
    static void Resource(Flow flow, std::string_view currency, float amount, std::string_view itemType,
                         std::string_view itemId);
    /// `Ad("Show", "RewardedVideo", "admob", unit)`
    static void Ad(std::string_view action, std::string_view type, std::string_view network,
                   std::string_view placement);
};

} // namespace engine
