/// Returns where the download of an address is stored. Each host has a folder of its own, apart from the files of the
/// player and of web games.
#pragma once

#include <string>

namespace rvx {

/// Returns the path of a downloaded file. A text that isn't a web address is used as a path below the downloads folder.
/// Returns "" if the path would lead out of the folder.
std::string CachedFilePath(const std::string& url);
std::string CachedPagePath(const std::string& url); ///< the same for web pages, which are stored in another folder
// Delete the file that was downloaded from this address. Do nothing if the address is empty or there is no such file.
void DeleteDownloadedFile(const std::string& url);
void DeleteDownloadedPage(const std::string& url);

} // namespace rvx
