/// Runs a script that controls the program: touches, keys, waits, pictures and expectations. Tests and checks by hand
/// use it. docs/driving.md lists the commands.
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
    /// Performs a line of the script. The error says what was found instead of the expected.
    using Command = std::function<Outcome(const Words& arguments)>;

    /// Adds a command of the game. May be called before main, to initialise a static variable.
    static bool AddCommand(std::string_view name, Command command);
    /// Inserts lines before the current command, which runs again after them. For commands that decide on their next
    /// steps while they run. The log shows these lines behind "> ", so that they can be copied into a script.
    static void InsertLines(const Words& lines);
    /// From now on, the script also fails if the log has an error. Without this call, only exceptions let it fail.
    static void FailOnErrors();
    /// Returns true if `click NAME` would press its button now.
    static bool CanClick(const std::string& name);

    static Result<Drive> Read(const std::string& file);
    explicit Drive(std::string_view script);

    /// The options that the first lines set (`size`, `data`, `realtime`). They are needed to start the program.
    const ApplicationOptions& Options() const { return options; }

    /// Runs the script to its end. Returns 0 if all lines succeeded and the game logged no exception, else 1.
    int Run(Application& application);

private:
    struct Line {
        int number;
        std::string text;
        Words words;
        bool isAdded = false; ///< added by a command, not written in the script
    };

    static Words Split(std::string_view line);
    void TakeOptions();
    void PlayFrames();

    void RunDueLines();
    void StepOn();
    bool IsDue(const Line& line);
    /// Returns false if the line must run again in the next frame.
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
    bool hasAddedLines = false;                              ///< the current line has called InsertLines
    std::deque<std::string> lastAddedLines;                  ///< the last added lines that have run, without waits
    size_t firstLines = 0;                                   ///< number of lines that apply before the program starts
    ApplicationOptions options{.width = 540, .height = 960}; ///< size of the pictures, unless the script sets another
    std::shared_ptr<void> temporaryData; ///< deletes the player's files at the end, if they are temporary
    Application* application = nullptr;
    double step = 1 / 60.0; ///< 0: real time
    double nextStep = 0;    ///< seconds until the next frame; longer after `stall`
    double clock = 0;       ///< time of the script: touches and keys get it at any frame rate
    double waitedSince = -1;
    bool hasRunFrame = false, hasEnded = false, hasFailed = false, isRecording = false;
    std::vector<std::string> log;    ///< only kept if the script has a `log` command
    std::vector<std::string> thrown; ///< errors of the game that are not yet reported
    std::set<std::string> told;
    LogLevel leastFault = LogLevel::Exception;
    std::unique_ptr<std::mutex> logLock = std::make_unique<std::mutex>(); ///< any thread may write to the log
};

/// Checks `PATH`, `scene NAME`, or a comparison such as `PATH == VALUE`. If the condition isn't true, the error says
/// what was found.
Outcome CheckCondition(const Drive::Words& condition);

} // namespace engine
