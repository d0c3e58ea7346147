/// Files and folders. A write that replaces a file either happens as a whole or not at all, and says which.
/// Every function may be called from any thread.
#pragma once

#include "engine/base/Dates.h"
#include "engine/base/Result.h"

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Where things lie. Without a separator at the end.
struct Folders {
    std::string persistent; ///< downloads and saves; paths made of addresses end below it
    std::string settings;   ///< stored settings and the device's id, out of reach of such paths
    std::string cache;      ///< may vanish between two runs
    std::string data;       ///< what was delivered with the program
    std::string streaming;  ///< delivered files that are opened by address
    std::string work;       ///< what developers' tools write

    /// All but the delivered folders below one root, as tests and drive scripts need them.
    static Folders Below(std::string_view root);
    /// Those of whoever has started the program.
    static Folders OfUser();
};

const Folders& GetFolders();
/// Before anything uses them: at the start of the program or of a test.
void SetFolders(Folders folders);

bool FileExists(const std::string& path);
bool FolderExists(const std::string& path);
Result<int64_t> FileLength(const std::string& path);
/// Of the last write, in UTC.
Result<DateTime> FileTime(const std::string& path);

Result<std::string> ReadFile(const std::string& path);
/// At most `length` bytes; fewer, or none, when the file ends before.
Result<std::string> ReadFileRange(const std::string& path, int64_t offset, int64_t length);
/// As UTF-8 without a mark; marks of UTF-8, UTF-16 and UTF-32 are understood, none means UTF-8.
Result<std::string> ReadTextFile(const std::string& path);
std::string DecodeText(std::string_view bytes);

/// Replaces the file as a whole and makes missing folders. On success it is on the disk, not only on its way.
Outcome WriteFile(const std::string& path, std::string_view bytes);

/// These change the file in place. Bytes between its old end and `offset` become zero.
Outcome AppendFile(const std::string& path, std::string_view bytes);
Outcome WriteFileAt(const std::string& path, int64_t offset, std::string_view bytes);
Outcome ResizeFile(const std::string& path, int64_t length);

/// Something absent counts as deleted.
Outcome DeleteFile(const std::string& path);
Outcome DeleteFolder(const std::string& path);
Outcome MoveFile(const std::string& from, const std::string& to);
Outcome CreateFolder(const std::string& path);

/// Names without the folder, sorted. The extension (".png") in any case; "" takes all files.
std::vector<std::string> ListFiles(const std::string& folder, std::string_view extension = "");
std::vector<std::string> ListFolders(const std::string& folder);

/// Joins a path that came from outside (an address, a record, an archive) to a folder of ours. Fails when the result
/// would not lie below it; a leading "/" changes nothing.
Result<std::string> JoinInside(std::string_view folder, std::string_view outside);
bool IsInside(std::string_view folder, std::string_view path);
/// One plain name that may become a file or a folder: no separators, not "..", not hidden.
bool IsPlainName(std::string_view name);

/// The file behind "file://..." or "jar:file://...!/assets/..." (a delivered file). Fails for other addresses.
Result<std::string> LocalPath(std::string_view address);

/// Collects a file piece by piece, as downloads do. Only Commit puts it in its place; before that nothing is seen.
class FileReplacement {
public:
    explicit FileReplacement(std::string path);
    ~FileReplacement();
    FileReplacement(const FileReplacement&) = delete;
    FileReplacement& operator=(const FileReplacement&) = delete;

    Outcome Write(std::string_view bytes);
    /// The check looks at the new file first. When it fails the old one stays.
    Outcome Commit(const std::function<Outcome(const std::string& path)>& check = {});

private:
    Outcome Fail(const char* step);

    std::string path, temporary, problem;
    int file = -1;
};

/// Removes what killed programs left of half-written files in a folder and those below.
void RemoveLeftovers(const std::string& folder);

/// While it lives, nobody else in this program holds the same path. For files that are changed in place.
class PathLock {
public:
    explicit PathLock(std::string path);
    ~PathLock();
    PathLock(const PathLock&) = delete;
    PathLock& operator=(const PathLock&) = delete;

private:
    std::string path;
};

} // namespace engine
