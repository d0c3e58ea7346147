/// The game's way to the device's files. Paths are absolute; what writes or deletes stays within the folders of
/// downloads and caches, since many paths are made of names that came from outside.
#pragma once

#include "engine/object/Routine.h"

#include <string>

namespace rvx {

/// The last item of ReadBytes.
struct FileBytes {
    std::string bytes;
};

class IFileStorage {
public:
    virtual ~IFileStorage() = default;

    /// Reads in the background. Step it to its end, then take the bytes; the routine fails when there are none.
    ///
    ///     Routine read = storage.ReadBytes(path);
    ///     while (read.Step())
    ///         co_await NextFrame();
    ///     if (FileBytes* file = read.Current().As<FileBytes>()) ...
    virtual engine::Routine ReadBytes(std::string absoluteFilePath) = 0;
    /// Returns the path, or "" when nothing was written.
    virtual std::string WriteText(const std::string& absoluteFilePath, const std::string& content) = 0;
    virtual void DeleteDirectory(const std::string& directoryPath) = 0;
    virtual void DeleteFile(const std::string& absoluteFilePath) = 0;
    virtual bool FileExists(const std::string& absoluteFilePath) = 0;
    /// Replaces the file as a whole, in the background: `bool isWritten = co_await storage.WriteBytes(path, bytes);`
    virtual engine::Routine WriteBytes(std::string absoluteFilePath, std::string content) = 0;
    /// Throws when there is no such file.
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
