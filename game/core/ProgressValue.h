/// The progress of a download or of loading, as routines report it: `co_yield ProgressValue(0.5f);`
#pragma once

namespace rvx {

struct ProgressValue {
    explicit ProgressValue(float progress) : Progress(progress) {}
    const float Progress; ///< 0 to 1
};

} // namespace rvx
