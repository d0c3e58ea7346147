/// By what screens ask a server for something. The service behind it enters itself:
///
///     class INewsService : public ServerInterface<INewsService> { ... };
///
///     if (!INewsService::CanAsk())
///         return ShowWarning(...);
///     INewsService::current->Subscribe(...);
#pragma once

#include "engine/object/Managed.h"
#include "game/data/GameConfig.h"

namespace rvx {

template<class T> class ServerInterface {
public:
    virtual ~ServerInterface() = default;

    static inline engine::Ref<T> current;
    /// Else no answer comes, not even a failure: who waits for one would wait for ever.
    static bool CanAsk() { return current && GameConfig::IS_CALL_API_REQUEST > 0; }
};

} // namespace rvx
