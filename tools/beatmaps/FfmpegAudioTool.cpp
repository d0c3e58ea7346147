/*
 * Builds argument lists for ffmpeg and runs it as a child process, one run after the other. A mix
 * takes two runs: the first puts the delayed hit sounds together in a file beside the output, the
 * second reads that file and writes the final track. The first failure ends the work and is
 * returned.
 */
#include "tools/beatmaps/FfmpegAudioTool.h"

#include "engine/base/Files.h"

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <fmt/format.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

extern char** environ;

namespace rvx::beatmaps {

namespace fs = std::filesystem;
using engine::Done;
using engine::Error;
using engine::Outcome;

/// Runs ffmpeg and waits until it ends. Its output goes to our standard error.
static Outcome RunFfmpeg(std::vector<std::string> arguments, const std::string& folder = ".")
{
    arguments.insert(arguments.begin(), "ffmpeg");
    // These pointers lead into `arguments`, so the strings must not change or move until the
    // process has started. The list has to end with a null pointer.
    std::vector<char*> words;
    for (std::string& argument : arguments)
        words.push_back(argument.data());
    words.push_back(nullptr);

    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    // Otherwise ffmpeg would react to pressed keys.
    posix_spawn_file_actions_addopen(&actions, STDIN_FILENO, "/dev/null", O_RDONLY, 0);
    posix_spawn_file_actions_adddup2(&actions, STDOUT_FILENO, STDERR_FILENO);
    // Only the child changes its folder. Relative paths in the arguments are looked up there,
    // while our own current folder stays.
    posix_spawn_file_actions_addchdir_np(&actions, folder.c_str());
    pid_t process = 0;
    // Text printed earlier gets out before anything that ffmpeg writes.
    std::fflush(stdout);
    // Returns the error number itself and doesn't set errno.
    const int problem = posix_spawnp(&process, "ffmpeg", &actions, nullptr, words.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    if (problem == ENOENT)
        return Error{"the program ffmpeg isn't installed: apt-get install ffmpeg"};
    if (problem)
        return Error{fmt::format("ffmpeg can't be started: {}", std::strerror(problem))};

    int status = 0;
    // A signal can interrupt the wait while ffmpeg is still running, so it is repeated then.
    while (waitpid(process, &status, 0) < 0)
        if (errno != EINTR)
            return Error{fmt::format("waiting for ffmpeg failed: {}", std::strerror(errno))};
    // The exit status has a meaning only if the process ended by itself and wasn't killed by a
    // signal.
    if (!WIFEXITED(status) || WEXITSTATUS(status) != 0)
        return Error{"ffmpeg failed; its output above has the reason"};
    return Done{};
}

static std::string PeakText(int peakPercent) { return fmt::format("{:.2f}", float(peakPercent) / 100); }

static std::string LowPath(const std::string& outputPath) { return outputPath + "_low.ogg"; }

// The base audio is made silent but stays in the mix as stream s0, which gives the track its
// length. Each hit sound adds a stream that is delayed by its time.
Outcome FfmpegAudioTool::MixHitSounds(const std::string& baseAudioPath, const SamplesByTime& samplesByTime,
                                      const std::string& outputPath, const std::string& workingFolder, int peakPercent)
{
    std::string filters = "[0]volume=0:precision=fixed[s0];", streams = "[s0]";
    std::vector<std::string> names;
    int stream = 1;
    for (const auto& [time, name] : samplesByTime) {
        // A file that is heard repeatedly is opened once. For a.wav at 500, b.wav at 900 and a.wav
        // at 1200, the inputs are 1, 2, 1 and the streams s1, s2, s3; `stream` ends as 4, the
        // number of streams with s0.
        const auto known = std::ranges::find(names, name);
        const size_t input = size_t(known - names.begin()) + 1;
        if (known == names.end())
            names.push_back(name);
        // The delay is given twice, for the left and the right channel.
        filters += fmt::format("[{0}]adelay={1}|{1}[s{2}];", input, time, stream);
        streams += fmt::format("[s{}]", stream++);
    }
    // ffmpeg runs in `workingFolder`, where relative paths would mean something else. The names of
    // the samples stay as they are and are found there.
    const std::string base = fs::absolute(baseAudioPath), output = fs::absolute(outputPath);
    const std::string script = fs::path(output).parent_path() / "f.txt";
    const std::string plan =
        fmt::format("{}{}amix={},dynaudnorm=p={}:m=100:s=12:g=15", filters, streams, stream, PeakText(peakPercent));
    if (Outcome written = engine::WriteFile(script, plan); !written)
        return written;

    // The order must match the numbers in the filters: the base audio is input 0, and the first
    // name is input 1.
    std::vector<std::string> arguments{"-i", base};
    for (const std::string& name : names)
        arguments.insert(arguments.end(), {"-i", name});
    arguments.insert(arguments.end(), {"-filter_complex_script", script, "-c:v", "-o", LowPath(output), "-y"});
    if (Outcome mixed = RunFfmpeg(arguments, workingFolder); !mixed)
        return mixed;
    return NormalizeAudio(output, peakPercent);
}

// Needs the "_low.ogg" file that MixHitSounds leaves beside the output.
Outcome FfmpegAudioTool::NormalizeAudio(const std::string& outputPath, int peakPercent)
{
    return RunFfmpeg({"-i", LowPath(outputPath), "-af",
                      fmt::format("dynaudnorm=p={}:m=100:s=12:g=15", PeakText(peakPercent)), outputPath, "-y"});
}

Outcome FfmpegAudioTool::Convert(const std::string& from, const std::string& to)
{
    // -vn leaves out pictures such as an album cover, which ffmpeg treats as video. -y replaces an
    // existing file without asking, since nobody could answer.
    return RunFfmpeg({"-i", from, "-vn", "-q:a", "6", to, "-y"});
}

} // namespace rvx::beatmaps
