/// Addresses under which requests find files of this device as they find those of the web.
#pragma once

#include <string>
#include <string_view>

namespace rvx::FilePathUtil {

/// Of a delivered file: `maps/street`, without a leading slash.
std::string GetStreamingAssetsUrl(std::string_view relativePath);
/// What is such an address already stays as it is.
std::string ToFileUrl(std::string_view path);

} // namespace rvx::FilePathUtil
