/// Where the download of an address lies.
#pragma once

#include <string>

namespace rvx {

/// The address's own path below the persistent files; what is no web address counts as such a path.
/// "" when that would lead out of the folder, or to what the game itself keeps there (BinaryObjectStore.h).
std::string CachedFilePath(const std::string& url);
/// Of a page. Those of two servers are often called the same, so each server has a folder.
std::string CachedPagePath(const std::string& url);
// What a download of this address has left. Nothing happens without an address or a file.
void DeleteDownloadedFile(const std::string& url);
void DeleteDownloadedPage(const std::string& url);

} // namespace rvx
