/// What players do, told by event ids. Never fails towards its callers and never keeps them waiting. The local provider
/// writes one JSON object a line to analytics.jsonl in the folder for developers.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

class Analytics {
public:
    enum class Status { Start, Complete, Fail };
    enum class Flow { Source, Sink }; ///< gained, spent

    /// Events told before wait for it.
    static void Start();
    /// Before the program ends; else they are written every few seconds.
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
