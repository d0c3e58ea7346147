/// How far a download or a load is, as routines report it: `co_yield ProgressValue(0.5f);`
#pragma once

namespace rvx {

struct ProgressValue {
    explicit ProgressValue(float progress) : Progress(progress) {}
    const float Progress; ///< 0 to 1
};

} // namespace rvx
