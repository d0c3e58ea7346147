/// Reads and writes local files. Paths are absolute. Writing and deleting only works in the folders for downloads and
/// caches, because many paths contain names that came from outside.
#pragma once

#include "engine/object/Routine.h"

#include <string>

namespace rvx {

/// The last item that ReadBytes yields.
struct FileBytes {
    std::string bytes;
};

class IFileStorage {
public:
    virtual ~IFileStorage() = default;

    /// Reads a file in the background. Step the routine to its end, then take the bytes. If the file can't be read, the
    /// routine fails.
    ///
    ///     Routine read = storage.ReadBytes(path);
    ///     while (read.Step())
    ///         co_await NextFrame();
    ///     if (FileBytes* file = read.Current().As<FileBytes>()) ...
    virtual engine::Routine ReadBytes(std::string absoluteFilePath) = 0;
    /// Returns the path, or "" if the file couldn't be written.
    virtual std::string WriteText(const std::string& absoluteFilePath, const std::string& content) = 0;
    virtual void DeleteDirectory(const std::string& directoryPath) = 0;
    virtual void DeleteFile(const std::string& absoluteFilePath) = 0;
    virtual bool FileExists(const std::string& absoluteFilePath) = 0;
    /// Replaces the whole file in the background: `bool isWritten = co_await storage.WriteBytes(path, bytes);`
    virtual engine::Routine WriteBytes(std::string absoluteFilePath, std::string content) = 0;
    /// Throws if the file can't be read.
    virtual std::string ReadText(const std::string& absoluteFilePath) = 0;
};

class FileStorage final : public IFileStorage {
public:
    engine::Routine ReadBytes(std::string absoluteFilePath) override;
    std::string WriteText(const std::string& absoluteFilePath, const std::string& content) override;
    void DeleteDirectory(const std::string& directoryPath) override;
    void DeleteFile(const std::string& absoluteFilePath) override;
    bool FileExists(const std::string& absoluteFilePath) override;
    engine::Routine WriteBytes(std::string absoluteFilePath, std::string content) override;
    std::string ReadText(const std::string& absoluteFilePath) override;
};

} // namespace rvx
