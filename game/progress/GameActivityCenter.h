/// In each frame, passes the new activities, such as a finished song, to all handlers that accept their type. An
/// activity that no handler accepts waits, also for handlers of a later scene, unless its DropIfUnhandled returns true.
///
///     // in the source of a handler, which is a component; classes derived from it need their own line
///     static const bool handles = HandledActivities::Set<Achievements, FinishedSongActivity, LostGameActivity>();
///
///     void Achievements::OnStarted() { GameActivityCenter::Instance().Register(this); }
#pragma once

#include "game/core/Singleton.h"
#include "game/levels/GameActivity.h"

#include <typeindex>
#include <vector>

namespace rvx {

class IGameActivityHandler {
public:
    virtual ~IGameActivityHandler() = default;
    virtual void Handle(IGameActivity& activity) = 0;
};

class HandledActivities {
public:
    /// Sets which types of activities a class of handlers accepts. Called before main.
    template<class Handler, class... Activities> static bool Set()
    {
        return Set(typeid(Handler), {typeid(Activities)...});
    }
    static bool Accepts(const IGameActivityHandler& handler, const IGameActivity& activity);

private:
    static bool Set(std::type_index handler, std::vector<std::type_index> activities);
};

class GameActivityCenter : public NewestSingleton<GameActivityCenter> {
public:
    void Describe(engine::Describer&);
    void OnFrame() override;

    /// Registers the handler until it is unregistered or destroyed.
    void Register(engine::Ref<IGameActivityHandler> handler);
    void Unregister(engine::Ref<IGameActivityHandler> handler);
    /// Adds the activity to the waiting ones. Ignored if it is already there.
    void PushActivity(std::shared_ptr<IGameActivity> activity);
    /// Passes on the waiting activities at once, for callers that can't wait for the next frame. Returns true if any
    /// was handled or dropped. The caller then has to save the stored settings.
    bool HandOut();

private:
    bool Dispatch(IGameActivity& activity);

    std::vector<std::shared_ptr<IGameActivity>> activities;
    std::vector<engine::Ref<IGameActivityHandler>> handlers; ///< in the order of their registration
};

} // namespace rvx
