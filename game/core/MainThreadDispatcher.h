/// Runs actions of other threads on the main thread, at the start of its next frame.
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

    /// May be called from any thread, because the object is created before the first scene.
    static MainThreadDispatcher& Instance();
    /// Adds an action without waiting for it to run. May be called from any thread.
    void Enqueue(std::function<void()> action) { actions.Enqueue(std::move(action)); }

private:
    static inline std::atomic<MainThreadDispatcher*> instance;

    engine::Dispatcher actions{"MainThreadDispatcher"};
};

} // namespace rvx
