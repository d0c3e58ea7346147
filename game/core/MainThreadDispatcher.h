/// Hands work from other threads to the main thread, which runs it at the start of its next frame.
///
///     MainThreadDispatcher::Instance().Enqueue([result] { Show(result); });
#pragma once

#include "engine/base/Dispatcher.h"
#include "engine/object/Component.h"

#include <atomic>

namespace rvx {

class MainThreadDispatcher : public engine::Component {
public:
    void Describe(engine::Describer&);
    void OnFrame() override { actions.Run(); }
    void OnDestroyed() override;

    /// From any thread: it is made before the first scene.
    static MainThreadDispatcher& Instance();
    /// From any thread. Never waits for the action to run.
    void Enqueue(std::function<void()> action) { actions.Enqueue(std::move(action)); }

private:
    static inline std::atomic<MainThreadDispatcher*> instance;

    engine::Dispatcher actions{"MainThreadDispatcher"};
};

} // namespace rvx
