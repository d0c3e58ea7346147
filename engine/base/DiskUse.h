/// Measures the disk space that a folder uses, so that its size can be limited.
#pragma once

#include <cstdint>
#include <string>

namespace engine {

/// Returns the bytes that the folder uses with everything below it. Each file and each folder counts as at least one
/// block of the disk.
int64_t DiskUseOf(const std::string& folder);

} // namespace engine
