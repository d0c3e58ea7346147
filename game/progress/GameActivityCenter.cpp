#include "game/progress/GameActivityCenter.h"

#include "engine/base/Settings.h"
#include "engine/object/Describe.h"
#include "game/stage/IRunningPlay.h"

#include <algorithm>
#include <unordered_map>

namespace rvx {

using namespace engine;

DESCRIBE(GameActivityCenter) {}

static auto& ActivitiesByHandler()
{
    static std::unordered_map<std::type_index, std::vector<std::type_index>> lists;
    return lists;
}

bool HandledActivities::Set(std::type_index handler, std::vector<std::type_index> activities)
{
    return ActivitiesByHandler().emplace(handler, std::move(activities)).second;
}

bool HandledActivities::Accepts(const IGameActivityHandler& handler, const IGameActivity& activity)
{
    auto found = ActivitiesByHandler().find(typeid(handler));
    return found != ActivitiesByHandler().end() &&
           std::find(found->second.begin(), found->second.end(), typeid(activity)) != found->second.end();
}

void GameActivityCenter::Register(Ref<IGameActivityHandler> handler)
{
    if (std::find(handlers.begin(), handlers.end(), handler) == handlers.end())
        handlers.push_back(handler);
}

void GameActivityCenter::Unregister(Ref<IGameActivityHandler> handler) { std::erase(handlers, handler); }

void GameActivityCenter::PushActivity(std::shared_ptr<IGameActivity> activity)
{
    auto isSame = [&](const auto& waiting) { return waiting->Id() == activity->Id(); };
    if (std::none_of(activities.begin(), activities.end(), isSame))
        activities.push_back(std::move(activity));
}

void GameActivityCenter::OnFrame()
{
    // A play saves the settings itself when it ends, so that its result and the progress that it brings are written
    // together.
    if (HandOut() && !IRunningPlay::current)
        StoredSettings().Save();
}

bool GameActivityCenter::HandOut()
{
    std::erase_if(handlers, [](const auto& handler) { return !handler; });
    if (activities.empty() || handlers.empty())
        return false;
    std::vector<std::shared_ptr<IGameActivity>> done;
    // Activities that handlers push during this loop wait for the next call.
    for (const std::shared_ptr<IGameActivity>& activity : std::vector(activities))
        if (Dispatch(*activity))
            done.push_back(activity);
    std::erase_if(activities, [&](const auto& activity) { return std::ranges::find(done, activity) != done.end(); });
    return !done.empty();
}

/// Returns true if the activity was handled or may be dropped. A handler that throws counts too, so that no handler
/// gets the activity twice.
bool GameActivityCenter::Dispatch(IGameActivity& activity)
{
    bool isTaken = activity.DropIfUnhandled();
    for (const Ref<IGameActivityHandler>& handler : std::vector(handlers)) {
        if (!handler || !HandledActivities::Accepts(*handler, activity))
            continue;
        isTaken = true;
        try {
            handler->Handle(activity);
        } catch (...) {
            ReportListenerError(dynamic_cast<Managed*>(handler.Get()));
        }
    }
    return isTaken;
}

} // namespace rvx
