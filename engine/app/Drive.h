/// Plays a script against the running program: touches, keys, waits, pictures and expectations. Tests, benchmarks and
/// checks by hand all come through this door. docs/driving.md lists the commands.
#pragma once

#include "engine/app/Application.h"
#include "engine/base/Log.h"
#include "engine/base/Result.h"

#include <deque>
#include <functional>
#include <mutex>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Drive {
public:
    using Words = std::vector<std::string>;
    /// Does what a line says, or tells what was found instead.
    using Command = std::function<Outcome(const Words& arguments)>;

    /// Adds a command of the game. May stand before main.
    static bool AddCommand(std::string_view name, Command command);
    /// For a command that decides as it goes: these lines come next, then the command again. The log shows them behind
    /// "> ", so that they make a script of their own.
    static void GoOn(const Words& lines);
    /// From now on, what the log calls an error fails the script as an exception does.
    static void FailOnErrors();
    /// Whether `click NAME` would find its button now.
    static bool CanClick(const std::string& name);

    static Result<Drive> Read(const std::string& file);
    explicit Drive(std::string_view script);

    /// What the first lines ask for (`size`, `data`, `step`, `realtime`), before there is a program.
    const ApplicationOptions& Options() const { return options; }

    /// Runs the script to its end. 0 when every line did what it says, else 1.
    int Run(Application& application);

private:
    struct Line {
        int number;
        std::string text;
        Words words;
        bool isDecided = false; ///< by a command, not by who wrote the script
    };

    static Words Split(std::string_view line);
    void TakeOptions();
    void PlayFrames();

    void RunDueLines();
    void StepOn();
    bool IsDue(const Line& line);
    /// False when the line is not over yet.
    bool Perform(const Line& line);
    Outcome PerformNow(const Words& words);
    bool PerformUntil(const Line& line);
    void Fail(const Line& line, const std::string& found);
    std::string Place(const Line& line) const;
    void ReportThrown();
    void PrintDeeds() const;

    struct Entry;
    static const Entry Entries[];
    static Outcome TakenBefore(Drive& drive, const Words& words);
    Outcome TouchCommand(const Words& words);
    Outcome Tap(Vec2 point, int64_t source);
    Outcome Stall(double seconds);
    Outcome Click(const std::string& name);
    Outcome PressKey(const Words& words);
    Outcome Shoot(const std::string& file, bool isWholeWindow);
    static Outcome Print(const std::string& path);

    static inline Drive* running = nullptr;

    std::vector<Line> lines;
    size_t next = 0;
    bool hasDecided = false;                                 ///< the line that is run: what it wants lies before it now
    std::deque<std::string> deeds;                           ///< the last decided lines, but for waits
    size_t firstLines = 0;                                   ///< those that apply before the program starts
    ApplicationOptions options{.width = 540, .height = 960}; ///< pictures, unless the script says another size
    std::shared_ptr<void> temporaryData; ///< the player's files, when the script names no place for them
    Application* application = nullptr;
    double step = 1 / 60.0; ///< 0: real time
    double nextStep = 0;    ///< until the next frame: longer when the program hangs
    double clock = 0;       ///< the script's own time: touches happen at it, whatever the frame rate
    double waitedSince = -1;
    bool hasRunFrame = false, hasEnded = false, hasFailed = false, isRecording = false;
    std::vector<std::string> log;    ///< kept for scripts that ask for it
    std::vector<std::string> thrown; ///< exceptions that the log told of, and that are not yet reported
    std::set<std::string> told;
    LogLevel leastFault = LogLevel::Exception;
    std::unique_ptr<std::mutex> logLock = std::make_unique<std::mutex>(); ///< any thread writes lines
};

/// `PATH`, `PATH == VALUE` and the other comparisons, and `scene NAME`. The message tells what was found.
Outcome CheckCondition(const Drive::Words& condition);

} // namespace engine
