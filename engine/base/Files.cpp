/*
 * Reads, writes, lists and moves files, and reports a failed step as a message with the path and
 * the system's reason. WriteFile goes through FileReplacement: the bytes go to a temporary file
 * beside the target, which Commit stores and renames over it. AppendFile, WriteFileAt and
 * ResizeFile change the file in place instead. The program's folders and the paths held by
 * PathLock are shared by the whole process.
 */
#include "engine/base/Files.h"

#include "engine/base/BuildFolders.h"
#include "engine/base/Unicode.h"
#include "engine/base/Uri.h"

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <condition_variable>
#include <csignal>
#include <cstdlib>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <fmt/format.h>
#include <functional>
#include <mutex>
#include <pwd.h>
#include <set>
#include <sys/stat.h>
#include <unistd.h>

namespace engine {

namespace fs = std::filesystem;

namespace {

/// The extension of a file that is still being written. Its whole name is "NAME.PROCESS-COUNTER.part".
constexpr std::string_view PartExtension = ".part";

// The default for the code is read at the moment of the call, so call this right after the failed
// step, before anything else can change errno.
Error Failure(std::string_view action, std::string_view path, int code = errno)
{
    return {fmt::format("cannot {} \"{}\": {}", action, path, std::strerror(code))};
}

Outcome Check(const std::error_code& error, std::string_view action, std::string_view path)
{
    if (error)
        return Failure(action, path, error.value());
    return Done{};
}

// Owns the handle, which is negative if the file couldn't be opened; callers must check it. A copy
// would close the same handle twice.
struct OpenFile {
    int handle;
    OpenFile(const std::string& path, int flags) : handle(::open(path.c_str(), flags | O_CLOEXEC, 0644)) {}
    ~OpenFile()
    {
        if (handle >= 0)
            ::close(handle);
    }
    OpenFile(const OpenFile&) = delete;
    OpenFile& operator=(const OpenFile&) = delete;
};

// A write may take only a part of the bytes, so this repeats with the rest. An interrupted call
// counts as zero bytes and is tried again. After false, errno still holds the reason, but some
// bytes may already be written.
bool WriteAll(int file, std::string_view bytes)
{
    while (!bytes.empty()) {
        ssize_t written = ::write(file, bytes.data(), bytes.size());
        if (written < 0 && errno != EINTR)
            return false;
        bytes.remove_prefix(size_t(std::max<ssize_t>(written, 0)));
    }
    return true;
}

// A plain name has no parent in its path, so it lies in the current folder.
std::string ParentOf(const std::string& path)
{
    auto parent = fs::path(path).parent_path().string();
    return parent.empty() ? "." : parent;
}

Folders& CurrentFolders()
{
    // Never destroyed, since other threads may still work while the program ends.
    static Folders& folders = *new Folders(Folders::OfUser());
    return folders;
}

/// Converts UTF-16 or UTF-32 (units of two or four bytes) to UTF-8.
std::string DecodeUnits(std::string_view bytes, size_t width, bool bigEndian)
{
    auto unit = [&](size_t at) {
        char32_t value = 0;
        // Builds the value from its highest byte down, so little-endian bytes are taken from the
        // end: 41 00 gives 0x0041.
        for (size_t i = 0; i < width; i++)
            value = value << 8 | static_cast<unsigned char>(bytes[at + (bigEndian ? i : width - 1 - i)]);
        return value;
    };
    std::string out;
    for (size_t at = 0; at + width <= bytes.size(); at += width) {
        char32_t value = unit(at);
        // UTF-16 stores characters above 0xFFFF as two units: D83D DE00 gives 0x10000 + 0xF400 +
        // 0x200 = 0x1F600. The low unit is then skipped. Half a pair on its own is passed on as it
        // is.
        if (width == 2 && value >= 0xD800 && value < 0xDC00 && at + 4 <= bytes.size()) {
            char32_t low = unit(at + 2);
            if (low >= 0xDC00 && low < 0xE000) {
                value = 0x10000 + ((value - 0xD800) << 10) + (low - 0xDC00);
                at += 2;
            }
        }
        AppendCharacter(out, value);
    }
    return out;
}

std::vector<std::string> ListNames(const std::string& folder,
                                   const std::function<bool(const fs::directory_entry&)>& take)
{
    std::vector<std::string> names;
    std::error_code error;
    for (fs::directory_iterator i(folder, error), end; !error && i != end; i.increment(error))
        if (take(*i))
            names.push_back(i->path().filename().string());
    // The system lists names in no particular order; sorting makes the result repeatable. A folder
    // that can't be opened gives an empty list.
    std::sort(names.begin(), names.end());
    return names;
}

struct HeldPaths {
    std::mutex lock;
    std::condition_variable released;
    std::set<std::string> paths;
};

// Never destroyed, so that a PathLock in a thread that outlives main still finds it.
HeldPaths& Held()
{
    static HeldPaths& held = *new HeldPaths;
    return held;
}

} // namespace

// Only the content and its streaming folder don't depend on the root, since they come with the
// program.
Folders Folders::Below(std::string_view root)
{
    std::string base(root), content = ContentFolder();
    return {base + "/files", base + "/settings", base + "/cache", content, content + "/streaming", base + "/work"};
}

/// Returns a folder that the environment names, or "". Ignores relative paths, because progress would then lie in the
/// folder where the program was started.
static std::string FolderFrom(const char* variable)
{
    const char* path = std::getenv(variable);
    return path && *path == '/' ? path : "";
}

static std::string HomeFolder()
{
    const std::string home = FolderFrom("HOME");
    // The user database is asked only if HOME is missing or relative. If that fails too, the
    // result is empty.
    const passwd* user = home.empty() ? ::getpwuid(::getuid()) : nullptr;
    return user ? user->pw_dir : home;
}

Folders Folders::OfUser()
{
    const std::string data = FolderFrom("XDG_DATA_HOME");
    return Below((data.empty() ? HomeFolder() + "/.local/share" : data) + "/rvx");
}

/// The desktop stores the place in a file, in a line like XDG_DOCUMENTS_DIR="$HOME/Documents".
std::string DocumentsFolder()
{
    const std::string home = HomeFolder(), config = FolderFrom("XDG_CONFIG_HOME");
    const Result<std::string> places = ReadTextFile((config.empty() ? home + "/.config" : config) + "/user-dirs.dirs");
    for (const std::string& line : Split(places ? *places : "", "\n")) {
        const std::vector<std::string> parts = Split(line, "\"");
        // The quotes split the line into the name with its equals sign and the path. Other lines
        // give an empty folder, which doesn't exist, so the search goes on; without a match, the
        // home folder is returned.
        const bool isIt = parts[0] == "XDG_DOCUMENTS_DIR=" && parts.size() > 1;
        if (const std::string folder = isIt ? Replace(parts[1], "$HOME", home) : ""; FolderExists(folder))
            return folder;
    }
    return home;
}

const Folders& GetFolders() { return CurrentFolders(); }
void SetFolders(Folders folders) { CurrentFolders() = std::move(folders); }

bool FileExists(const std::string& path)
{
    std::error_code error;
    return fs::is_regular_file(path, error);
}

bool FolderExists(const std::string& path)
{
    std::error_code error;
    return fs::is_directory(path, error);
}

Result<int64_t> FileLength(const std::string& path)
{
    struct stat info;
    if (::stat(path.c_str(), &info) != 0)
        return Failure("find", path);
    return int64_t(info.st_size);
}

Result<DateTime> FileTime(const std::string& path)
{
    struct stat info;
    if (::stat(path.c_str(), &info) != 0)
        return Failure("find", path);
    // Whole seconds go through milliseconds; the nanoseconds are added as ticks of 100 ns, since
    // milliseconds would lose their precision.
    DateTime seconds = DateTime::FromUnixMilliseconds(info.st_mtim.tv_sec * 1000);
    return seconds + TimeSpan{info.st_mtim.tv_nsec / 100};
}

Result<std::string> ReadFile(const std::string& path)
{
    auto length = FileLength(path);
    if (!length)
        return Error{length.Message()};
    return ReadFileRange(path, 0, *length);
}

Result<std::string> ReadFileRange(const std::string& path, int64_t offset, int64_t length)
{
    OpenFile file(path, O_RDONLY);
    struct stat info;
    if (file.handle < 0 || ::fstat(file.handle, &info) != 0)
        return Failure("read", path);
    offset = std::max<int64_t>(offset, 0);
    // Cuts the range to the file: of 100 bytes, offset 90 and length 50 give the last 10. An
    // offset behind the end gives an empty text, not an error.
    length = std::clamp<int64_t>(length, 0, std::max<int64_t>(info.st_size - offset, 0));
    std::string bytes(size_t(length), '\0');
    size_t done = 0;
    while (done < bytes.size()) {
        ssize_t count = ::pread(file.handle, bytes.data() + done, bytes.size() - done, offset + int64_t(done));
        if (count < 0 && errno != EINTR)
            return Failure("read", path);
        // The file was shortened after its length was read. The unread rest of the buffer is cut
        // off below.
        if (count == 0)
            break;
        done += size_t(std::max<ssize_t>(count, 0));
    }
    // A folder can be opened for reading, and only reading from it fails. With no bytes to read,
    // that call never happens, so the error is reported here.
    if (length == 0 && !S_ISREG(info.st_mode))
        return Failure("read", path, EISDIR);
    bytes.resize(done);
    return bytes;
}

// Recognizes the encoding by the byte order mark and removes the mark. Without one, the bytes are
// returned unchanged.
std::string DecodeText(std::string_view bytes)
{
    using namespace std::string_view_literals;
    if (bytes.starts_with("\xEF\xBB\xBF"))
        return std::string(bytes.substr(3));
    // Must be tested before UTF-16, whose little-endian mark FF FE is also the beginning of this
    // one. The suffix sv keeps the zero bytes, at which a plain literal would end.
    if (bytes.starts_with("\xFF\xFE\0\0"sv))
        return DecodeUnits(bytes.substr(4), 4, false);
    if (bytes.starts_with("\0\0\xFE\xFF"sv))
        return DecodeUnits(bytes.substr(4), 4, true);
    if (bytes.starts_with("\xFF\xFE"))
        return DecodeUnits(bytes.substr(2), 2, false);
    if (bytes.starts_with("\xFE\xFF"))
        return DecodeUnits(bytes.substr(2), 2, true);
    return std::string(bytes);
}

Result<std::string> ReadTextFile(const std::string& path)
{
    auto bytes = ReadFile(path);
    return bytes ? DecodeText(*bytes) : std::move(bytes);
}

Outcome WriteFile(const std::string& path, std::string_view bytes)
{
    FileReplacement replacement(path);
    auto written = replacement.Write(bytes);
    return written ? replacement.Commit() : written;
}

Outcome AppendFile(const std::string& path, std::string_view bytes)
{
    OpenFile file(path, O_WRONLY | O_CREAT | O_APPEND);
    struct stat before;
    if (file.handle < 0 || ::fstat(file.handle, &before) != 0)
        return Failure("append to", path);
    if (WriteAll(file.handle, bytes))
        return Done{};
    // Made before ftruncate, which could replace the errno of the failed write.
    Error failure = Failure("append to", path);
    if (::ftruncate(file.handle, before.st_size) != 0) // removes the part that was written before the disk was full
        failure.message += ", and a part of the new data remains in the file";
    return failure;
}

Outcome WriteFileAt(const std::string& path, int64_t offset, std::string_view bytes)
{
    // Without O_TRUNC, the bytes outside the written range remain. An offset behind the end leaves
    // a gap that reads as zeros.
    OpenFile file(path, O_WRONLY | O_CREAT);
    if (file.handle < 0 || ::lseek(file.handle, offset, SEEK_SET) < 0 || !WriteAll(file.handle, bytes))
        return Failure("write to", path);
    return Done{};
}

Outcome ResizeFile(const std::string& path, int64_t length)
{
    if (::truncate(path.c_str(), length) != 0)
        return Failure("resize", path);
    return Done{};
}

Outcome DeleteFile(const std::string& path)
{
    // A file that doesn't exist counts as deleted, also if a part of its path is no folder
    // (ENOTDIR).
    if (::unlink(path.c_str()) != 0 && errno != ENOENT && errno != ENOTDIR)
        return Failure("delete", path);
    return Done{};
}

Outcome DeleteFolder(const std::string& path)
{
    std::error_code error;
    fs::remove_all(path, error);
    return Check(error, "delete", path);
}

Outcome MoveFile(const std::string& from, const std::string& to)
{
    std::error_code error;
    // Replaces an existing file at the target. Can't move between file systems.
    fs::rename(from, to, error);
    return Check(error, "move", from);
}

Outcome CreateFolder(const std::string& path)
{
    std::error_code error;
    fs::create_directories(path, error);
    return Check(error, "create", path);
}

std::vector<std::string> ListFiles(const std::string& folder, std::string_view extension)
{
    return ListNames(folder, [&](const fs::directory_entry& entry) {
        std::error_code error;
        std::string name = entry.path().filename().string();
        // The length is compared first, since the subtraction would wrap around for a name shorter
        // than the extension. Files that are still being written are left out.
        return entry.is_regular_file(error) && name.size() >= extension.size() && !name.ends_with(PartExtension) &&
               EqualsIgnoreCase(std::string_view(name).substr(name.size() - extension.size()), extension);
    });
}

std::vector<std::string> ListFolders(const std::string& folder)
{
    return ListNames(folder, [](const fs::directory_entry& entry) {
        std::error_code error;
        return entry.is_directory(error);
    });
}

// Resolves the path by its text alone, without looking at links on the disk: "a/../b" becomes "b",
// while "../b" is an error. Empty names are dropped, so a leading slash doesn't lead to the root:
// "/a" is "a" inside the folder.
Result<std::string> JoinInside(std::string_view folder, std::string_view outside)
{
    std::vector<std::string> names;
    for (std::string& name : Split(outside, "/")) {
        if (name == "..") {
            if (names.empty())
                return Error{fmt::format("\"{}\" leaves its folder", outside)};
            names.pop_back();
        } else if (!name.empty() && name != ".") {
            names.push_back(std::move(name));
        }
    }
    // A zero byte is refused because system calls would end the path there.
    if (names.empty() || folder.empty() || outside.find('\0') != std::string_view::npos)
        return Error{fmt::format("\"{}\" names nothing inside its folder", outside)};
    std::string path(folder);
    for (const std::string& name : names)
        path.append(path.ends_with('/') ? "" : "/").append(name);
    return path;
}

bool IsInside(std::string_view folder, std::string_view path)
{
    std::string root = fs::path(folder).lexically_normal().string();
    std::string whole = fs::path(path).lexically_normal().string();
    // With the slash, "/data/ab" isn't taken to be inside "/data/a". The folder itself isn't
    // inside either, as the path must be longer than the root.
    if (!root.ends_with('/'))
        root += '/';
    return !folder.empty() && whole.size() > root.size() && whole.starts_with(root);
}

bool IsPlainName(std::string_view name)
{
    using namespace std::string_view_literals;
    // The test of the first character also excludes "." and "..".
    return !name.empty() && name.size() < 200 && name[0] != '.' &&
           name.find_first_of("/\\\0"sv) == std::string_view::npos;
}

Result<std::string> LocalPath(std::string_view address)
{
    constexpr std::string_view file = "file://", package = "jar:file://", assets = "!/assets/";
    if (address.starts_with(package)) {
        size_t found = address.find(assets);
        if (found == std::string_view::npos)
            return Error{fmt::format("\"{}\" is not the address of an installed file", address)};
        return JoinInside(GetFolders().streaming, address.substr(found + assets.size()));
    }
    if (!address.starts_with(file))
        return Error{fmt::format("\"{}\" is not the address of a file", address)};
    // Some callers escape the path in the address, but most of them don't.
    std::string path(address.substr(file.size()));
    // The path is tried as written first, so that a file whose real name contains "%20" is found.
    // The unescaped path is returned without a check that it exists.
    return FileExists(path) ? path : UnescapeUri(path);
}

FileReplacement::FileReplacement(std::string where) : path(std::move(where))
{
    static std::atomic<unsigned> counter{0};
    // Lies in the folder of the target, because a rename only works within one file system.
    // Process and counter keep names apart, and RemoveLeftovers reads the process from them.
    temporary = fmt::format("{}.{}-{}{}", path, ::getpid(), counter++, PartExtension);
    auto open = [this] { return ::open(temporary.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0644); };
    file = open();
    // The folder is created only when the first attempt shows that it is missing.
    if (file < 0 && errno == ENOENT && CreateFolder(ParentOf(path)))
        file = open();
    if (file < 0)
        problem = Failure("write", path).message;
}

FileReplacement::~FileReplacement()
{
    // The file is still open only if Commit didn't replace the target. The unfinished data is then
    // deleted, and the target stays as it was.
    if (file >= 0) {
        ::close(file);
        ::unlink(temporary.c_str());
    }
}

Outcome FileReplacement::Fail(const char* step)
{
    // Remembered so that later calls to Write and Commit fail too, and incomplete data can't
    // replace the target.
    problem = Failure(step, path).message;
    return Error{problem};
}

Outcome FileReplacement::Write(std::string_view bytes)
{
    if (!problem.empty())
        return Error{problem};
    if (!WriteAll(file, bytes))
        return Fail("write");
    return Done{};
}

Outcome FileReplacement::Commit(const std::function<Outcome(const std::string& path)>& check)
{
    if (!problem.empty())
        return Error{problem};
    // The check sees the complete data under its temporary name, while the target is still
    // untouched. If it refuses, nothing is replaced.
    if (Outcome right = check ? check(temporary) : Done{}; !right)
        return right;
    // The data must reach the disk before the rename. Otherwise a power cut could leave the new
    // name with incomplete content.
    if (::fsync(file) != 0)
        return Fail("store");
    if (::rename(temporary.c_str(), path.c_str()) != 0)
        return Fail("replace");
    ::close(file);
    // Keeps the destructor from closing the handle again.
    file = -1;
    problem = "already committed";
    // The new name only survives a power cut if the folder is written to the disk too.
    OpenFile folder(ParentOf(path), O_RDONLY | O_DIRECTORY);
    // EINVAL means that the file system can't sync folders, which is accepted. Other errors are
    // reported although the new file is already in place.
    if (folder.handle < 0 || (::fsync(folder.handle) != 0 && errno != EINVAL))
        return Failure("store the folder of", path);
    return Done{};
}

void RemoveLeftovers(const std::string& folder)
{
    std::error_code error;
    std::vector<std::string> dead;
    for (fs::recursive_directory_iterator i(folder, fs::directory_options::skip_permission_denied, error), end;
         !error && i != end; i.increment(error)) {
        std::string stem = i->path().stem().string();
        if (i->path().extension() != PartExtension)
            continue;
        // For "a.txt.123-4.part", the stem ends in "123-4", and atoi stops at the dash: process
        // 123.
        int process = std::atoi(stem.c_str() + stem.rfind('.') + 1);
        // Signal 0 sends nothing and only tests whether the process exists. Just ESRCH proves that
        // it is gone; a process of another user gives a different error, and its files stay. Files
        // of this process may still be in use.
        if (process > 0 && process != ::getpid() && ::kill(process, 0) != 0 && errno == ESRCH)
            dead.push_back(i->path().string());
    }
    // Deleted after the walk, so that the folders don't change under the iterator.
    for (const std::string& path : dead)
        ::unlink(path.c_str());
}

PathLock::PathLock(std::string which) : path(fs::path(which).lexically_normal().string())
{
    std::unique_lock guard(Held().lock);
    // insert succeeds only if nobody holds the path; otherwise this waits for a release and tries
    // again. A thread must not lock a path that it already holds, as it would wait for itself.
    Held().released.wait(guard, [this] { return Held().paths.insert(path).second; });
}

PathLock::~PathLock()
{
    std::lock_guard guard(Held().lock);
    Held().paths.erase(path);
    // Wakes all, because the waiting threads may want different paths, and waking a single one
    // could miss the thread that can go on.
    Held().released.notify_all();
}

} // namespace engine
