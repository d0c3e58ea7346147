/// Base class of the interfaces through which screens send requests to a server. The service that implements an
/// interface sets itself as its `current`:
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
    /// Returns false if there is no service or the configuration allows no requests. A request would then call neither
    /// of its callbacks, so a screen that waits for them would wait for ever.
    static bool CanAsk() { return current && GameConfig::IS_CALL_API_REQUEST > 0; }
};

} // namespace rvx
