/// Interface of the line that shows the version and the frame rate.
#pragma once

#include "engine/object/Managed.h"

#include <cstdint>

namespace rvx {

class IFpsCounter {
public:
    virtual ~IFpsCounter() = default;
    virtual void ShowFPS(bool isShown) = 0;

    static inline engine::Ref<IFpsCounter> current; ///< the newest counter

    // The memory of the machine in MiB, for log lines. Only measured in debug mode, from time to time; 0 before.
    static inline int64_t availMem = 0, UseMem = 0;
};

} // namespace rvx
