/*
 * Checks paths, then passes the work to the engine's file functions. ReadBytes and WriteBytes work
 * in the background and wait frame by frame; the other methods block until they are done. Writes
 * and deletions first pass CheckWritable. Failures become exceptions, except in WriteText, which
 * logs them and returns an empty path.
 */
#include "game/data/files/FileStorage.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Workers.h"
#include "game/data/DebugLog.h"

#include <filesystem>

namespace rvx {

using namespace engine;

static Outcome CheckWritable(const std::string& path)
{
    const Folders& folders = GetFolders();
    if (IsInside(folders.persistent, path) || IsInside(folders.cache, path))
        return Done{};
    return Error{"\"" + path + "\" lies outside the folders for downloads and caches"};
}

// Only writes to the log. It has to run before the file is written, because after a successful
// write the folder exists and nothing would be reported.
static void TellNewFolder(const std::string& file)
{
    std::string folder = std::filesystem::path(file).parent_path();
    if (!FolderExists(folder))
        DebugLog::Log("Create directory: " + folder);
}

static void ThrowIfFailed(const Outcome& outcome)
{
    if (!outcome)
        throw std::runtime_error(outcome.Message());
}

Routine FileStorage::ReadBytes(std::string absoluteFilePath)
{
    // The job gets its own copy of the path, so it doesn't depend on the lifetime of the routine.
    Job<std::string> job = RunInBackground([absoluteFilePath] { return ReadFile(absoluteFilePath); });
    while (!job.Done())
        co_await NextFrame();
    if (!job.Get())
        throw std::runtime_error(job.Get().Message());
    auto file = std::make_shared<FileBytes>();
    // Moves the bytes out of the job's result, so that a large file isn't copied in memory.
    file->bytes = std::move(*job.Get());
    co_yield file;
}

std::string FileStorage::WriteText(const std::string& absoluteFilePath, const std::string& content)
{
    DebugLog::Log(absoluteFilePath);
    Outcome outcome = CheckWritable(absoluteFilePath);
    if (outcome) {
        TellNewFolder(absoluteFilePath);
        outcome = WriteFile(absoluteFilePath, content);
    }
    if (outcome)
        return absoluteFilePath;
    // The only failure that doesn't throw: callers have to compare the result with "".
    WriteLog(LogLevel::Exception, outcome.Message());
    return "";
}

void FileStorage::DeleteDirectory(const std::string& directoryPath)
{
    // A missing folder counts as deleted. This comes before the check of the location, so a
    // missing folder outside the writable ones doesn't throw either.
    if (!FolderExists(directoryPath))
        return;
    ThrowIfFailed(CheckWritable(directoryPath));
    ThrowIfFailed(DeleteFolder(directoryPath));
}

void FileStorage::DeleteFile(const std::string& absoluteFilePath)
{
    if (!FileExists(absoluteFilePath))
        return;
    ThrowIfFailed(CheckWritable(absoluteFilePath));
    // Without "engine::", the name would mean this method itself, which would then call itself.
    ThrowIfFailed(engine::DeleteFile(absoluteFilePath));
}

bool FileStorage::FileExists(const std::string& absoluteFilePath) { return engine::FileExists(absoluteFilePath); }

Routine FileStorage::WriteBytes(std::string absoluteFilePath, std::string content)
{
    DebugLog::Log(absoluteFilePath);
    ThrowIfFailed(CheckWritable(absoluteFilePath));
    TellNewFolder(absoluteFilePath);
    // The content is moved into the job and is gone from the routine afterwards. The path is
    // copied.
    Job<Done> job =
        RunInBackground([path = absoluteFilePath, bytes = std::move(content)] { return WriteFile(path, bytes); });
    // Waits for frames, not for fixed steps, because fixed steps stop while the game is paused, but downloads continue.
    while (!job.Done())
        co_await NextFrame();
    ThrowIfFailed(job.Get());
}

std::string FileStorage::ReadText(const std::string& absoluteFilePath)
{
    Result<std::string> text = ReadTextFile(absoluteFilePath);
    if (!text)
        throw std::runtime_error(text.Message());
    return std::move(*text);
}

} // namespace rvx
