/// Makes URLs for local files, so that requests can load them in the same way as files from the web.
#pragma once

#include <string>
#include <string_view>

namespace rvx::FilePathUtil {

/// Returns the URL of a delivered file. The path is relative, like `maps/street`, without a leading slash.
std::string GetStreamingAssetsUrl(std::string_view relativePath);
/// Returns the URL of a local file. If `path` is a file URL already, returns it unchanged.
std::string ToFileUrl(std::string_view path);

} // namespace rvx::FilePathUtil
