/*
 * Turns a recording into compact JSON text for sharing, and back. Writing rounds the times,
 * removes spaces and line breaks and then shortens the field names. Reading restores the names
 * before it parses, and refuses a recording that is empty or whose times are out of order.
 */
#include "game/modes/loops/LoopActions.h"

#include "engine/object/Describe.h"
#include "engine/object/RecordJson.h"

#include <cmath>

namespace rvx {

using namespace engine;

DESCRIBE_ENUM(LoopGameActionType, OnClick, ToggleMute, ToggleSolo, Finish, OnHorror, RestartAll)
std::string_view NameOf(LoopGameActionType type)
{
    const EnumInfo::Entry* entry = TypeOf<LoopGameActionType>().enumInfo().Find(int64_t(type));
    return entry ? entry->name : std::string_view();
}
DESCRIBE(LoopGameActionTrackingData)
{
    FIELDS(actionType, time, slotIndex, characterIndex)
    RUNTIME(isPlay)
}
DESCRIBE(LoopGameActionTrackingDataWrapper) { FIELDS(songId, actionTrackingDatas) }

/// Short names that replace the long ones in the shared text. They are replaced in this order, so a name that contains
/// another one must come first.
static constexpr std::pair<std::string_view, std::string_view> ShortNames[] = {
    {"actionTrackingDatas", "a000"}, {"actionType", "a001"}, {"slotIndex", "a002"},
    {"characterIndex", "a003"},      {"time", "a004"},       {"songId", "a005"},
};

static void ReplaceAll(std::string& text, std::string_view from, std::string_view to)
{
    // The search goes on behind the inserted text, so a replacement that contains the searched
    // name can't cause an endless loop.
    for (size_t at = text.find(from); at != text.npos; at = text.find(from, at + to.size()))
        text.replace(at, from.size(), to);
}

// For example, 0.125 becomes 12.5, then 12, and gives 0.12, while 0.375 gives 0.38.
float RoundActionTime(float seconds) { return float(std::nearbyint(double(seconds) * 100) / 100); }

std::string WriteSharedLoops(const std::string& songId, const LoopActions& actions)
{
    // The list is const, but its pointers are shared, so the caller's own actions change here.
    for (const auto& action : actions)
        action->time = RoundActionTime(action->time);
    std::string text = ToJson(LoopGameActionTrackingDataWrapper{songId, actions});
    std::erase_if(text, [](char letter) { return letter == ' ' || letter == '\n' || letter == '\r'; });
    for (auto [name, shortName] : ShortNames)
        ReplaceAll(text, name, shortName);
    return text;
}

Result<LoopGameActionTrackingDataWrapper> ReadSharedLoops(std::string text)
{
    constexpr size_t Longest = 4 << 20; // enough for many hours of actions
    // Checked before the names are restored, because that makes the text longer.
    if (text.size() > Longest)
        return Error{"the text is too long"};
    for (auto [name, shortName] : ShortNames)
        ReplaceAll(text, shortName, name);
    auto recording = FromJson<LoopGameActionTrackingDataWrapper>(text);
    if (!recording)
        return Error{recording.Message()};
    if (!*recording || (*recording)->actionTrackingDatas.empty())
        return Error{"the recording is empty"};
    float last = 0;
    for (const auto& action : (*recording)->actionTrackingDatas) {
        // Equal times are allowed, and negative ones fail against the initial 0. The negated
        // comparison also refuses NaN, which would pass a plain "time < last".
        if (!action || !(action->time >= last) || !std::isfinite(action->time))
            return Error{"the times of its actions aren't in order"};
        last = action->time;
    }
    return std::move(**recording);
}

} // namespace rvx
