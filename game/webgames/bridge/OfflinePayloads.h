/// The payloads of events that pages send, and of commands that they get.
#pragma once

#include "engine/base/Json.h"
#include "game/webgames/shell/WebShellServices.h"

#include <cstdint>
#include <string>

namespace rvx {

struct WebGameOfflineBootStartPayload {
    void Describe(engine::Describer&);
    int totalAssets = 0;
};

struct WebGameOfflineProgressPayload {
    void Describe(engine::Describer&);
    int completed = 0, total = 0;
    std::string currentAsset;
};

struct WebGameOfflineReadyPayload {
    void Describe(engine::Describer&);
    int cachedAssets = 0;
    int64_t estimatedSizeBytes = 0;
};

struct WebGameOfflineErrorPayload {
    void Describe(engine::Describer&);
    std::string code, message;
};

struct WebGameAppLifecyclePayload {
    void Describe(engine::Describer&);
    bool paused = false;
};

} // namespace rvx
