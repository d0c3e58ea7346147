/// Where the download of an address lies: in a folder of its host's, apart from all that players and games keep.
#pragma once

#include <string>

namespace rvx {

/// What is no web address counts as a path below the folder for downloads. "" for what would lead out of it.
std::string CachedFilePath(const std::string& url);
std::string CachedPagePath(const std::string& url); ///< the same for pages, which have folders of their own
// What a download of this address has left. Nothing happens without an address or a file.
void DeleteDownloadedFile(const std::string& url);
void DeleteDownloadedPage(const std::string& url);

} // namespace rvx
