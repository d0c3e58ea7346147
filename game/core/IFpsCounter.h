/// The line with version and frame rate, as far as others ask for it.
#pragma once

#include "engine/object/Managed.h"

#include <cstdint>

namespace rvx {

class IFpsCounter {
public:
    virtual ~IFpsCounter() = default;
    virtual void ShowFPS(bool isShown) = 0;

    static inline engine::Ref<IFpsCounter> current; ///< the newest

    // The machine's memory in whole MiB, for lines of the log. Measured now and then, in debug mode only; 0 before.
    static inline int64_t availMem = 0, UseMem = 0;
};

} // namespace rvx
