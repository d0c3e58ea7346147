/*
 * Runs an external program that shows the dialog, and reads the chosen path from its standard
 * output through a pipe. Open and Save only build the options; the private constructor then either
 * consumes a prepared answer or starts the program. HasEnded polls it with Window::Follow, which
 * doesn't block, and turns exit status and output into the choice. While `window` is set the
 * dialog counts as open, so whatever settles the choice leaves it null.
 */
#include "engine/input/FileDialog.h"

#include "engine/base/Files.h"
#include "engine/base/Unicode.h"
#include "engine/input/Links.h"

#include <cerrno>
#include <csignal>
#include <cstring>
#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>
#include <vector>

namespace engine {

// Stands for an end by a signal. A program that itself exits with 255 is treated the same.
static constexpr int HasCrashed = 255;

/// The program that shows the dialog, and its output so far.
class FileDialog::Window {
public:
    ~Window()
    {
        // The wait after the kill removes the dead child from the process table.
        if (process > 0) {
            ::kill(process, SIGKILL);
            ::waitpid(process, nullptr, 0);
        }
        if (output >= 0)
            ::close(output);
    }

    Outcome Open(const std::vector<std::string>& command)
    {
        int ends[2];
        // Close-on-exec keeps both ends out of the child, except for the copy that becomes its
        // standard output.
        if (::pipe2(ends, O_CLOEXEC) != 0)
            return Error{std::strerror(errno)};
        // Must not block, or Follow would hold up the frame until the program writes something or
        // exits.
        output = ends[0];
        ::fcntl(output, F_SETFL, O_NONBLOCK);
        std::vector<char*> words;
        for (const std::string& word : command)
            words.push_back(const_cast<char*>(word.c_str()));
        // The list of arguments has to end with a null pointer.
        words.push_back(nullptr);
        posix_spawn_file_actions_t actions;
        ::posix_spawn_file_actions_init(&actions);
        ::posix_spawn_file_actions_adddup2(&actions, ends[1], STDOUT_FILENO);
        const int error = ::posix_spawn(&process, words[0], &actions, nullptr, words.data(), environ);
        ::posix_spawn_file_actions_destroy(&actions);
        ::close(ends[1]);
        if (error == 0)
            return Done{};
        // A failed spawn leaves this undefined, and the destructor kills any positive number.
        process = 0;
        return Error{"choosing files needs the package yad"};
    }

    /// Returns the program's exit status, or -1 while it is running.
    int Follow()
    {
        char part[4096];
        // Emptied while the program runs, too, so that a full pipe can't stall it.
        for (ssize_t size; (size = ::read(output, part, sizeof part)) > 0;)
            text.append(part, size);
        int status = 0;
        if (process == 0 || ::waitpid(process, &status, WNOHANG) == 0)
            return -1;
        process = 0;
        // The program may have written its answer between the read above and its exit.
        for (ssize_t size; (size = ::read(output, part, sizeof part)) > 0;)
            text.append(part, size);
        return WIFEXITED(status) ? WEXITSTATUS(status) : HasCrashed;
    }

    std::string text;

private:
    pid_t process = 0;
    int output = -1;
};

/// Returns the program's option for these kinds of files. It takes MIME types by name, and extensions as patterns.
static std::vector<std::string> FilterFor(const std::string& kinds)
{
    // The first bar separates the title from the patterns, so bars within the kinds become spaces.
    // ".txt,.md" gives "--file-filter=.txt,.md | *.txt *.md".
    const std::string title = Replace(kinds, "|", " ") + " |";
    std::string names, patterns;
    for (const std::string& piece : Split(kinds, ",")) {
        const std::string kind = Trim(piece);
        if (kind == "*/*" || kind == "*")
            return {};
        if (kind.starts_with('.'))
            patterns += " *" + kind;
        else if (!kind.empty())
            names += " " + kind;
    }
    if (!patterns.empty())
        return {"--file-filter=" + title + Replace(patterns, "|", " ")};
    if (!names.empty())
        return {"--mime-filter=" + title + Replace(names, "|", " ")};
    return {};
}

FileDialog FileDialog::Open(const std::string& kinds) { return FileDialog(FilterFor(kinds)); }
FileDialog FileDialog::Save(const std::string& fileName)
{
    return FileDialog({"--save", "--confirm-overwrite", "--filename=" + DocumentsFolder() + "/" + fileName});
}

FileDialog::FileDialog(FileDialog&&) noexcept = default;
FileDialog& FileDialog::operator=(FileDialog&&) noexcept = default;
FileDialog::~FileDialog() = default;

FileDialog::FileDialog(const std::vector<std::string>& options)
{
    // Comes before the check for a screen, so prepared answers work without one.
    if (!answers.empty()) {
        Take(answers);
        return;
    }
    if (!HasWindow()) {
        choice = Error{"there is no screen to choose a file on"};
        return;
    }
    std::vector<std::string> command = {program, "--file"};
    command.insert(command.end(), options.begin(), options.end());
    window = std::make_unique<Window>();
    if (Outcome opened = window->Open(command); !opened) {
        choice = Error{opened.Message()};
        window.reset();
    }
}

void FileDialog::Take(std::deque<std::string>& prepared)
{
    // For "nothing", the window is never started, so Follow keeps returning -1.
    const std::string answer = prepared.front();
    prepared.pop_front();
    if (answer == "nothing")
        window = std::make_unique<Window>();
    else if (answer == "fail")
        choice = Error{"the window can't be opened"};
    else if (answer != "cancel")
        choice = answer;
}

bool FileDialog::HasEnded()
{
    // Without a window the choice is already settled, so this returns true at once, also when
    // called again.
    const int status = window ? window->Follow() : 0;
    if (status < 0)
        return false;
    if (window) {
        if (status == HasCrashed)
            choice = Error{"the window has failed"};
        else // no path if the player has closed the dialog
            choice = status == 0 ? window->text.substr(0, window->text.find('\n')) : "";
        window.reset();
    }
    return true;
}

} // namespace engine
