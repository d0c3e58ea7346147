#include "engine/web/WebProgram.h"

#include "engine/base/BuildFolders.h"
#include "engine/base/Numbers.h"

#include <cstring>
#include <fcntl.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>
#include <vector>

namespace engine {

namespace {

constexpr int SocketThere = 3, PicturesThere = 4;

/// Remembers the process that was started, and cleans up those that have ended. Otherwise they would stay in the
/// system's list of processes until the game ends.
void ReapEndedProcesses(pid_t started)
{
    static std::vector<pid_t> all;
    std::erase_if(all, [](pid_t id) { return ::waitpid(id, nullptr, WNOHANG) != 0; });
    all.push_back(started);
}

/// Starts a program that gets the two files as descriptors 3 and 4. Both are duplicated to higher numbers first,
/// because one could overwrite the other otherwise. Returns 0 or the error number.
int Spawn(const std::vector<std::string>& command, int socket, int pictures)
{
    const int high[] = {::fcntl(socket, F_DUPFD_CLOEXEC, 16), ::fcntl(pictures, F_DUPFD_CLOEXEC, 16)};
    posix_spawn_file_actions_t actions;
    ::posix_spawn_file_actions_init(&actions);
    ::posix_spawn_file_actions_adddup2(&actions, high[0], SocketThere);
    ::posix_spawn_file_actions_adddup2(&actions, high[1], PicturesThere);
    std::vector<char*> words;
    for (const std::string& word : command)
        words.push_back(const_cast<char*>(word.c_str()));
    words.push_back(nullptr);
    pid_t id = 0;
    // In its own session, the program isn't interrupted together with the game, and can still store the data of pages.
    posix_spawnattr_t attributes;
    ::posix_spawnattr_init(&attributes);
    ::posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);
    const int error = ::posix_spawn(&id, words[0], &actions, &attributes, words.data(), environ);
    ::posix_spawnattr_destroy(&attributes);
    ::posix_spawn_file_actions_destroy(&actions);
    for (const int file : high)
        ::close(file);
    if (error == 0)
        ReapEndedProcesses(id);
    return error;
}

} // namespace

Result<std::unique_ptr<WebProgram>> WebProgram::Start(const std::string& folder, float pixelsPerUnit)
{
    if (const std::string missing = MissingPackages(); !missing.empty())
        return Error{"web pages need the packages " + missing};
    int sockets[2];
    if (::socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, sockets) != 0)
        return Error{std::strerror(errno)};
    std::unique_ptr<WebProgram> program(new WebProgram(sockets[0]));
    const std::string path = BuiltAlong("rvx-web");
    const std::vector<std::string> command = {path, folder, browser, Exact(pixelsPerUnit)};
    const int error = program->pictures.IsOpen() ? Spawn(command, sockets[1], program->pictures.File()) : ENOMEM;
    ::close(sockets[1]);
    if (error)
        return Error{path + " can't be started: " + std::strerror(error)};
    return program;
}

std::string WebProgram::MissingPackages()
{
    const bool hasBrowser = ::access(browser.c_str(), X_OK) == 0;
    const bool hasScreen = ::access("/usr/bin/Xvfb", X_OK) == 0;
    return std::string(hasBrowser ? "" : "chromium-shell") + (hasBrowser || hasScreen ? "" : " ") +
           (hasScreen ? "" : "xvfb");
}

} // namespace engine
