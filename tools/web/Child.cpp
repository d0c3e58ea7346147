/*
 * Starts a program with fork and exec, and waits for it or ends it. `id` stays positive until
 * waitpid reports the end or an error, so End doesn't signal a number that another process may
 * have received since. Start returns true as soon as the fork succeeds; a program that can't be
 * executed shows up later, as a child that has ended.
 */
#include "tools/web/Child.h"

#include <csignal>
#include <fcntl.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

namespace web {

namespace {

/// Copies the file descriptors to numbers of 32 and more, so that none is overwritten when they get their final
/// numbers.
std::vector<int> MoveUp(const std::vector<int>& files)
{
    std::vector<int> moved;
    for (const int file : files)
        moved.push_back(::fcntl(file, F_DUPFD_CLOEXEC, 32));
    return moved;
}

[[noreturn]] void Become(std::vector<char*>& command, const std::vector<int>& files, int endSignal, pid_t parent)
{
    ::prctl(PR_SET_PDEATHSIG, endSignal);
    // If the parent died before prctl took effect, its death would send no signal any more.
    if (::getppid() != parent)
        ::_exit(1);
    const std::vector<int> moved = MoveUp(files);
    // dup2 leaves close-on-exec off, so these numbers survive execvp, while the copies from MoveUp
    // are closed.
    for (size_t i = 0; i < moved.size(); ++i)
        ::dup2(moved[i], int(3 + i));
    const int nowhere = ::open("/dev/null", O_RDWR);
    for (const int stream : {0, 1, 2})
        ::dup2(nowhere, stream);
    ::execvp(command[0], command.data());
    ::_exit(127);
}

} // namespace

bool Child::Start(const std::vector<std::string>& command, const std::vector<int>& files, int signal)
{
    std::vector<char*> words;
    for (const std::string& word : command)
        words.push_back(const_cast<char*>(word.c_str()));
    words.push_back(nullptr);
    const pid_t parent = ::getpid();
    endSignal = signal;
    id = ::fork();
    if (id == 0)
        Become(words, files, signal, parent);
    return id > 0;
}

bool Child::IsRunning()
{
    if (id > 0 && ::waitpid(id, nullptr, WNOHANG) != 0)
        id = 0;
    return id > 0;
}

void Child::End(double seconds)
{
    constexpr double step = 0.02;
    for (; seconds > 0 && IsRunning(); seconds -= step)
        ::usleep(useconds_t(step * 1e6));
    if (!IsRunning())
        return;
    ::kill(id, endSignal);
    ::waitpid(id, nullptr, 0);
    id = 0;
}

} // namespace web
