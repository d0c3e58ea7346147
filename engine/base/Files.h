/// Reads and writes files and folders. Replacing a file never leaves a half-written one: either the old or the new
/// content is there. All functions may be called from any thread.
#pragma once

#include "engine/base/Dates.h"
#include "engine/base/Result.h"

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// The folders that the program uses, without a separator at the end.
struct Folders {
    std::string persistent; ///< downloads and saves; paths from web addresses always lie below it
    std::string settings;   ///< stored settings and the device's id, out of reach of such paths
    std::string cache;      ///< may be deleted between two runs
    std::string data;       ///< content that is installed with the program
    std::string streaming;  ///< installed files that are opened by an address, see LocalPath
    std::string work;       ///< output of developers' tools

    /// Returns folders below one root, except for those with installed files.
    static Folders Below(std::string_view root);
    /// Returns the folders of the user who has started the program.
    static Folders OfUser();
};

const Folders& GetFolders();
/// Only for the start of the program or of a test, before anything uses the folders.
void SetFolders(Folders folders);

/// Returns the folder in which the user keeps documents, or the user's home folder if there is none.
std::string DocumentsFolder();

bool FileExists(const std::string& path);
bool FolderExists(const std::string& path);
Result<int64_t> FileLength(const std::string& path);
/// Returns the time of the last write, in UTC.
Result<DateTime> FileTime(const std::string& path);

Result<std::string> ReadFile(const std::string& path);
/// Reads at most `length` bytes, or fewer if the file ends before.
Result<std::string> ReadFileRange(const std::string& path, int64_t offset, int64_t length);
/// Reads a text in UTF-8, UTF-16 or UTF-32 and returns it as UTF-8 without a byte order mark. If the file has no such
/// mark, it is read as UTF-8.
Result<std::string> ReadTextFile(const std::string& path);
std::string DecodeText(std::string_view bytes);

/// Replaces the whole file and creates missing folders. When it returns success, the data has reached the disk.
Outcome WriteFile(const std::string& path, std::string_view bytes);

/// These functions change the file in place. If `offset` is behind its end, the bytes between become zero.
Outcome AppendFile(const std::string& path, std::string_view bytes);
Outcome WriteFileAt(const std::string& path, int64_t offset, std::string_view bytes);
Outcome ResizeFile(const std::string& path, int64_t length);

/// Deleting a file or folder that doesn't exist is a success.
Outcome DeleteFile(const std::string& path);
Outcome DeleteFolder(const std::string& path);
Outcome MoveFile(const std::string& from, const std::string& to);
Outcome CreateFolder(const std::string& path);

/// Return the names in a folder, sorted and without its path. Upper and lower case of the extension (".png") don't
/// matter; "" stands for all extensions. Files that are still being written are left out.
std::vector<std::string> ListFiles(const std::string& folder, std::string_view extension = "");
std::vector<std::string> ListFolders(const std::string& folder);

/// Appends a path from outside (an address, a record, an archive) to a folder of the program. Fails if the result would
/// lie outside this folder. A leading "/" is ignored.
Result<std::string> JoinInside(std::string_view folder, std::string_view outside);
bool IsInside(std::string_view folder, std::string_view path);
/// Returns true if a name from outside can be used for a file or a folder: it isn't empty or too long, has no
/// separators, and doesn't begin with ".".
bool IsPlainName(std::string_view name);

/// Returns the path of the file that the address means: "file://...", or "jar:file://...!/assets/..." for an installed
/// file. Fails for other addresses.
Result<std::string> LocalPath(std::string_view address);

/// Writes a file piece by piece, as downloads do. Only Commit replaces the old file; without it, the new one is
/// deleted.
class FileReplacement {
public:
    explicit FileReplacement(std::string path);
    ~FileReplacement();
    FileReplacement(const FileReplacement&) = delete;
    FileReplacement& operator=(const FileReplacement&) = delete;

    Outcome Write(std::string_view bytes);
    /// Replaces the old file. If there is a check, it gets the path of the new file first; if it fails, the old file
    /// stays.
    Outcome Commit(const std::function<Outcome(const std::string& path)>& check = {});

private:
    Outcome Fail(const char* step);

    std::string path, temporary, problem;
    int file = -1;
};

/// Deletes the half-written files that killed programs have left in a folder and all folders below it.
void RemoveLeftovers(const std::string& folder);

/// Locks a path against other threads of this program that lock it too. For files that are changed in place.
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
