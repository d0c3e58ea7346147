/// Hands what has happened to everybody who wants to know, once a frame. What nobody takes waits, also for handlers of
/// a later scene.
///
///     // in the source of a handler, which is a component; derived classes need a line of their own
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
    /// Called before main.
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

    /// Until it is destroyed.
    void Register(engine::Ref<IGameActivityHandler> handler);
    void Unregister(engine::Ref<IGameActivityHandler> handler);
    /// The same activity waits only once.
    void PushActivity(std::shared_ptr<IGameActivity> activity);
    /// Now, for who can't wait for the next frame. True when anything was dealt with; it is still to be saved.
    bool HandOut();

private:
    bool Dispatch(IGameActivity& activity);

    std::vector<std::shared_ptr<IGameActivity>> activities;
    std::vector<engine::Ref<IGameActivityHandler>> handlers; ///< in the order in which they came
};

} // namespace rvx
