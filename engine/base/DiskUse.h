/// How much a folder takes on the disk, for those who keep others from filling it.
#pragma once

#include <cstdint>
#include <string>

namespace engine {

/// With all that lies below it. Small files and folders take a block of the disk, too.
int64_t DiskUseOf(const std::string& folder);

} // namespace engine
