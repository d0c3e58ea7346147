/*
 * Plays a script against the running program: input, waits, checks and pictures, line by line. The
 * constructor splits the text, and the leading option lines set the application's options before
 * it starts. Run hooks RunDueLines into the present phase of the frames, where lines whose time
 * has come are performed; `clock` is the script's time and `next` the current line. A game command
 * can insert lines in front of itself, and is performed again after them. A failed line doesn't
 * stop the script but makes Run return 1. InsertLines and FailOnErrors need `running`, which is
 * set only during Run.
 */
#include "engine/app/Drive.h"

#include "engine/app/FrameWatch.h"
#include "engine/audio/SceneSound.h"
#include "engine/base/Dates.h"
#include "engine/base/Files.h"
#include "engine/base/Hash.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/base/Random.h"
#include "engine/input/FileDialog.h"
#include "engine/input/Input.h"
#include "engine/object/FieldPath.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Interface.h"
#include "engine/ui/Label.h"
#include "engine/view/Screen.h"

#include <chrono>
#include <filesystem>
#include <fmt/core.h>
#include <map>
#include <thread>

namespace engine {

namespace {

constexpr double DefaultPatience = 30; // seconds
// Sources of injected touches. Finger 3 of a `touch` line becomes source -2003, so a `tap` in
// between doesn't end a finger that is held down.
constexpr int64_t TapSource = -1000, ScriptSource = -2000;
constexpr size_t ShownDeeds = 20; // lines

std::map<std::string, Drive::Command, std::less<>>& GameCommands()
{
    // Created at the first use, because AddCommand is called by static initializers of other
    // files, whose order isn't fixed.
    static std::map<std::string, Drive::Command, std::less<>> commands;
    return commands;
}

std::string Joined(const Drive::Words& words, size_t first)
{
    // Words are joined by one space each, so wider gaps survive only inside quotes. The result is
    // empty if no word is left.
    std::string text;
    for (size_t i = first; i < words.size(); ++i)
        text += (i > first ? " " : "") + words[i];
    return text;
}

/// Converts a point of a script, which counts from the top left of the screen.
Vec2 PointOf(const std::string& x, const std::string& y)
{
    // The engine counts y from the bottom: with a screen height of 960, a script's y of 100
    // becomes 860.
    return {float(ParseFloat(x).value_or(0)), float(Screen::Height()) - float(ParseFloat(y).value_or(0))};
}

bool ShowsText(const Object& object, const std::string& text)
{
    for (const Ref<TextElement>& label : object.AllInChildren<TextElement>())
        if (label->Text() == text)
            return true;
    return false;
}

} // namespace

bool Drive::AddCommand(std::string_view name, Command command)
{
    GameCommands()[std::string(name)] = std::move(command);
    // The value lets a static constant be initialized with the call, which registers the command
    // before the program starts.
    return true;
}

void Drive::InsertLines(const Words& decided)
{
    Drive& drive = *running;
    // Added lines take the number of the command that adds them, since they have none in the
    // script.
    const int number = drive.lines[drive.next].number;
    std::vector<Line> added;
    for (const std::string& text : decided)
        if (Words words = Split(text); !words.empty())
            added.push_back({number, text, std::move(words), true});
    // The lines go in front of the command, at `next`. They run first, and then the command has
    // its turn again and can decide on more. It is finished when it runs without a call of
    // InsertLines.
    drive.lines.insert(drive.lines.begin() + long(drive.next), added.begin(), added.end());
    drive.hasAddedLines = true;
}

void Drive::FailOnErrors()
{
    // The log listener compares with leastFault under the same lock.
    std::lock_guard guard(*running->logLock);
    running->leastFault = LogLevel::Error;
}

Result<Drive> Drive::Read(const std::string& file)
{
    auto text = ReadTextFile(file);
    if (!text)
        return Error{text.Message()};
    return Drive(*text);
}

// Splits at spaces and tabs outside quotes. Quotes may stand inside a word: a"b c"d gives `ab cd`.
// A missing closing quote extends the word to the end of the line.
Drive::Words Drive::Split(std::string_view line)
{
    Words words;
    std::string word;
    bool quoted = false, hasWord = false;
    for (size_t i = 0; i < line.size(); ++i) {
        char c = line[i];
        if (c == '"') {
            quoted = !quoted;
            // So `""` gives an empty word instead of none.
            hasWord = true;
        } else if (!quoted && c == '#' && (i == 0 || line[i - 1] == ' ')) {
            // Only a # at the start of the line or behind a space opens a comment; `a#b` is one
            // word.
            break;
        } else if (!quoted && (c == ' ' || c == '\t')) {
            if (hasWord)
                words.push_back(std::exchange(word, {}));
            hasWord = false;
        } else {
            word += c;
            hasWord = true;
        }
    }
    if (hasWord)
        words.push_back(word);
    return words;
}

Drive::Drive(std::string_view script)
{
    int number = 0;
    for (size_t start = 0; start < script.size();) {
        // The last line may lack its line break: then end is the size of the script, and start
        // moves past it, which ends the loop.
        size_t end = std::min(script.find('\n', start), script.size());
        std::string text(script.substr(start, end - start));
        start = end + 1;
        // Empty lines and comments are counted too, so that messages show the numbers of the file.
        ++number;
        if (Words words = Split(text); !words.empty())
            lines.push_back({number, text, std::move(words)});
    }
    options.offscreen = true;
    options.sound = false;
    TakeOptions();
    if (options.dataFolder.empty()) {
        // The new UUID gives each run a folder of its own, so no player data is left from earlier
        // runs and parallel runs don't meet. The lambda holds its own copy of the path.
        options.dataFolder = (std::filesystem::temp_directory_path() / ("rvx-drive-" + NewUuid())).string();
        temporaryData = {nullptr, [folder = options.dataFolder](void*) { (void)DeleteFolder(folder); }};
    }
}

// Reads the options up to the first line that is something else, and counts these lines in
// firstLines. They are performed again later like other lines, where TakenBefore accepts them
// because of this count.
void Drive::TakeOptions()
{
    for (const Line& line : lines) {
        const Words& words = line.words;
        if (words[0] == "size" && words.size() == 3) {
            options.width = ParseInt(words[1]).value_or(540);
            options.height = ParseInt(words[2]).value_or(960);
        } else if (words[0] == "data" && words.size() == 2) {
            options.dataFolder = words[1];
        } else if (words[0] == "realtime") {
            options.sound = true;
            // A step of 0 stands for real time in all the code below.
            step = 0;
        } else if (words[0] == "step" && words.size() == 2) {
            step = 1.0 / std::max(1, ParseInt(words[1]).value_or(60));
        } else if (words[0] != "seed" && words[0] != "config") {
            return; // the rest is for the running program
        }
        ++firstLines;
    }
}

int Drive::Run(Application& app)
{
    application = &app;
    // Messages are kept only if the script has a `log` line; a long run would otherwise collect
    // them for nothing. Keeping them from the start lets `log` find older messages too.
    const bool asksForLog = std::ranges::any_of(lines, [](const Line& line) { return line.words[0] == "log"; });
    SetLogListener([this, asksForLog](LogLevel level, std::string_view text) {
        // Guards log, thrown and leastFault, because messages can come from other threads than the
        // one that performs the lines.
        std::lock_guard guard(*logLock);
        if (asksForLog)
            log.emplace_back(text);
        if (level >= leastFault)
            thrown.emplace_back(text);
    });
    // At this time the frame is drawn but not yet presented. A scene switch comes after it.
    static const auto runLines = [] {
        if (running)
            running->RunDueLines();
    };
    // Static, so that a second Run doesn't register the callback twice. As it outlives the drive,
    // it looks at `running` each time.
    static const InFrame inFrame(Phase::Present, runLines, -100);
    running = this;
    PlayFrames();
    running = nullptr;
    // The listener holds `this`, so it must not remain after Run. ReportThrown then handles what
    // came in since the last frame's check.
    SetLogListener({});
    ReportThrown();
    if (isRecording)
        if (Outcome written = SceneSound::Get().mixer.StopRecording(); !written) {
            LogError("{}", written.Message());
            hasFailed = true;
        }
    return hasFailed ? 1 : 0;
}

// Runs frames until the application quits. With `realtime`, the application's own loop does this;
// otherwise frames of a fixed length follow each other without waiting for real time.
void Drive::PlayFrames()
{
    clock = Time::RealNow();
    nextStep = step;
    if (step == 0)
        return application->Run();
    const DateTime wall = UtcNow();
    const double started = Time::RealNow();
    if (Display* display = application->GetDisplay())
        display->draws = false; // `shot` draws the frames that it needs
    FrameWatch watch([this] {   // may read the lines: the main thread hangs meanwhile
        fmt::print("{}\n    a frame doesn't end\n", next < lines.size() ? Place(lines[next]) : "at the end");
        PrintDeeds();
    });
    while (!application->IsQuitting()) {
        // The date advances with the program's time and not with the computer's clock, so that
        // both agree however fast the frames run.
        SetWallClock(wall + TimeSpan::FromSeconds(Time::RealNow() - started));
        watch.FrameBegins();
        // A length set by `stall` applies to one frame, after which nextStep is `step` again.
        application->Step(std::exchange(nextStep, step));
    }
    SetWallClock({});
}

static bool HasCome(double time, double early = 0) { return time <= Time::RealNow() + early + 1e-6; }

void Drive::RunDueLines()
{
    // The first scene and the game's services are created at the end of the first frame.
    const bool isGameThere = std::exchange(hasRunFrame, true);
    // Before the lines, so that an error is reported at the line that was next when it happened,
    // not at a later one.
    ReportThrown();
    while (!hasEnded && next < lines.size() && IsDue(lines[next])) {
        const Line line = lines[next]; // a copy, because the line may add others
        // Game commands wait for the second frame. The option lines are excepted, so a `config`
        // among them already runs in the first.
        const bool needsGame = next >= firstLines && GameCommands().contains(line.words[0]);
        // Perform returns false while an `until` still waits. The line then stays the current one
        // and is tried again in the next frame.
        if ((needsGame && !isGameThere) || !Perform(line))
            return;
        StepOn();
    }
    // The clock must have come too, so that a `wait 5` at the end still lets the program run for
    // five seconds.
    if (hasEnded || (next == lines.size() && HasCome(clock)))
        application->Quit();
}

/// Moves to the next line. Lines that a command has added are removed after they have run, because hours of `wander`
/// add millions of them.
void Drive::StepOn()
{
    // The current line has just put others in front of itself, so `next` already points to the
    // first of them.
    if (std::exchange(hasAddedLines, false))
        return;
    if (!lines[next].isAdded) {
        ++next;
        return;
    }
    if (lines[next].words[0] != "wait")
        lastAddedLines.push_back(std::move(lines[next].text));
    if (lastAddedLines.size() > ShownDeeds)
        lastAddedLines.pop_front();
    lines.erase(lines.begin() + long(next));
}

/// Returns the middle of a button whose object has this name or that shows this text. Skips buttons that are covered.
static Result<Vec2> PlaceOf(const std::string& name)
{
    // Why the last matching button was refused. The search continues after a covered one, because
    // another button can have the same name or text.
    std::string covered;
    for (const Ref<Button>& button : FindAll<Button>()) {
        if (!button->IsInteractable() || (button->Name() != name && !ShowsText(button->GetObject(), name)))
            continue;
        Vec2 middle = Canvas::ScreenPoint(button->GetObject(), button->GetTransform().LocalRect().Center());
        // The button counts only if the front graphic at its middle belongs to it. A dialog above
        // it would otherwise receive the click.
        std::vector<Ref<Graphic>> hits = UiHits(middle);
        if (!hits.empty() && hits.front()->GetObject().IsBelow(button->GetObject()))
            return middle;
        covered = hits.empty() ? "it lies outside the screen" : "it lies behind " + hits.front()->GetObject().Path();
    }
    return Error{covered.empty() ? "there is no active button with this name or text" : covered};
}

bool Drive::CanClick(const std::string& name)
{
    // For commands that choose a button: a refusal isn't an error here, and nothing waits, unlike
    // with a `click` line.
    const Result<Vec2> place = PlaceOf(name);
    return place && Interface::Get().TakesClick(*place);
}

/// Returns true if it is time to run the line. Touches and keys are passed to the input during the frame before, with
/// their exact times, so that the next frame already sees them.
bool Drive::IsDue(const Line& line)
{
    const std::string& what = line.words[0];
    if (what == "click" && HasCome(clock)) {
        // If no button is found, the line still counts as due, so that Click reports the reason at
        // once. Only a button that exists but doesn't accept clicks yet is waited for.
        const Result<Vec2> place = PlaceOf(Joined(line.words, 1));
        if (Interface::Get().HasDialogJustClosed() || (place && !Interface::Get().TakesClick(*place))) {
            clock = Time::RealNow(); // unlike a tap, a click waits until its button accepts it
            return false;
        }
    }
    bool isInput = what == "touch" || what == "tap" || what == "key";
    // With a nextStep of 1/60, a tap for 2.000 s is due from 1.983 s on, while other lines wait
    // for 2.000 s. In real time nextStep is 0, and input isn't early.
    return HasCome(clock, isInput ? nextStep : 0);
}

bool Drive::Perform(const Line& line)
{
    // An `until` is performed again in each frame while it waits. The check of waitedSince logs it
    // only the first time.
    if (line.isAdded && waitedSince < 0)
        LogInfo("> {}", line.text);
    if (line.words[0] == "until" && line.words.size() > 1)
        return PerformUntil(line);
    if (Outcome outcome = PerformNow(line.words); !outcome)
        Fail(line, outcome.Message());
    return true;
}

/// Returns the line's number and text for messages. For a line that a command has added, the command comes first,
/// because only the command stands in the script.
std::string Drive::Place(const Line& line) const
{
    const auto written =
        std::find_if(lines.begin() + long(next), lines.end(), [](const Line& l) { return !l.isAdded; });
    const bool isOwn = line.isAdded && written != lines.end();
    return fmt::format("line {}: {}{}", line.number, isOwn ? written->text + ": " : "", line.text);
}

void Drive::Fail(const Line& line, const std::string& found)
{
    // The script continues, so one run can show several failures. Run turns the flag into its
    // result.
    hasFailed = true;
    fmt::print("{}\n    {}\n", Place(line), found);
    PrintDeeds();
}

/// Prints new errors of the game and lets the script fail. The game continues after an exception, so nothing else would
/// report it. Each text is printed only once.
void Drive::ReportThrown()
{
    std::vector<std::string> found;
    {
        // The texts are taken out under the lock but printed without it, so that other threads can
        // log meanwhile.
        std::lock_guard guard(*logLock);
        found.swap(thrown);
    }
    std::erase_if(found, [this](const std::string& text) { return !told.insert(text).second; });
    for (const std::string& text : found) {
        hasFailed = true;
        fmt::print("{}\n    an error in the game: {}\n", next < lines.size() ? Place(lines[next]) : "at the end", text);
    }
    if (!found.empty())
        PrintDeeds();
}

/// Prints the last lines that a command has added, because they stand in no script.
void Drive::PrintDeeds() const
{
    if (!lastAddedLines.empty())
        fmt::print("    the last lines before it, without waits:\n");
    for (const std::string& deed : lastAddedLines)
        fmt::print("        {}\n", deed);
    // Makes the text appear at once, even if stdout is a file or the program hangs afterwards.
    std::fflush(stdout);
}

bool Drive::PerformUntil(const Line& line)
{
    Words condition(line.words.begin() + 1, line.words.end());
    double patience = DefaultPatience;
    // A number counts as patience only behind a complete condition. In `until A.b == 3 10`, four
    // words exceed the three of a comparison, so 10 is the patience. In `until A.b == 3`, the 3 is
    // the wanted value. `scene` needs two words, and a field alone one.
    if (size_t plain = condition[0] == "scene" ? 2 : condition.size() >= 3 ? 3 : 1; condition.size() > plain)
        if (std::optional<float> seconds = ParseFloat(condition.back())) {
            patience = *seconds;
            condition.pop_back();
        }
    // Negative means that no `until` is waiting. The patience counts from the time at which the
    // line was due.
    if (waitedSince < 0)
        waitedSince = clock;
    Outcome holds = CheckCondition(condition);
    if (!holds && Time::RealNow() < waitedSince + patience)
        return false;
    if (!holds)
        Fail(line, fmt::format("{}, after {} s", holds.Message(), patience));
    // The next `until` must start its own wait. The clock jumps to now, so that a `wait` behind
    // this line counts from the moment when the condition held or the patience ended.
    waitedSince = -1;
    clock = Time::RealNow();
    return true;
}

/// The form of a command, and the function that performs it. The form is checked, so that a misspelt line fails.
struct Drive::Entry {
    std::string_view form;
    size_t words;   ///< the command needs at least so many words behind it
    size_t numbers; ///< the last so many of these must be numbers
    Outcome (*perform)(Drive& drive, const Words& words);

    std::string_view Name() const { return form.substr(0, form.find(' ')); }
    bool Fits(const Words& line) const
    {
        // The line includes the command itself, so it must have more than `words` entries. Further
        // words are allowed, as for the optional parts of a form.
        bool fits = line.size() > words;
        // For `touch`, with 4 words and 2 numbers, this checks entries 3 and 4. With 0 numbers the
        // loop doesn't run.
        for (size_t i = words - numbers + 1; fits && i <= words; ++i)
            fits = ParseFloat(line[i]).has_value();
        return fits;
    }
};

// The entry of `until` has no function, because Perform handles it before. Only a bare `until`
// gets to PerformNow, where Fits refuses it and the form is shown.
const Drive::Entry Drive::Entries[] = {
    {"size WIDTH HEIGHT", 2, 2,
     [](Drive& drive, const Words& words) -> Outcome {
         if (Display* display = drive.application->GetDisplay())
             display->GetWindow().Resize(ParseInt(words[1]).value_or(540), ParseInt(words[2]).value_or(960));
         return Done{};
     }},
    {"step FRAMES", 1, 1,
     [](Drive& drive, const Words& words) -> Outcome {
         if (drive.step == 0)
             return Error{"`step` can't be used with `realtime`"};
         // nextStep changes too, because otherwise the next frame would still have the old length.
         drive.nextStep = drive.step = 1.0 / std::max(1, ParseInt(words[1]).value_or(60));
         return Done{};
     }},
    {"stall SECONDS", 1, 1, [](Drive& drive, const Words& words) { return drive.Stall(*ParseFloat(words[1])); }},
    {"realtime", 0, 0, TakenBefore},
    {"data FOLDER", 1, 0, TakenBefore},
    {"seed NUMBER", 1, 1,
     [](Drive&, const Words& words) -> Outcome {
         const auto seed = unsigned(ParseInt(words[1]).value_or(0));
         SharedRandom().Seed(seed);
         ShuffleRandom().Seed(seed);
         return Done{};
     }},
    {"load SCENE", 1, 0,
     [](Drive&, const Words& words) -> Outcome {
         if (!SceneExists(words[1]))
             return Error{"there is no such scene"};
         LoadScene(words[1]);
         return Done{};
     }},
    {"until CONDITION", 1, 0, nullptr}, // may take many frames: see PerformUntil
    {"wait SECONDS", 1, 1,
     [](Drive& drive, const Words& words) -> Outcome {
         // Added to the script's time and not to the current one, so the lengths of frames don't
         // add up as delay: two waits of 0.5 from 2.0 end at 3.0.
         drive.clock += *ParseFloat(words[1]);
         return Done{};
     }},
    {"touch FINGER down|move|up X Y", 4, 2, [](Drive& drive, const Words& words) { return drive.TouchCommand(words); }},
    {"tap X Y", 2, 2,
     [](Drive& drive, const Words& words) { return drive.Tap(PointOf(words[1], words[2]), TapSource); }},
    {"click NAME", 1, 0, [](Drive& drive, const Words& words) { return drive.Click(Joined(words, 1)); }},
    {"key NAME down|up", 1, 0, [](Drive& drive, const Words& words) { return drive.PressKey(words); }},
    {"choose FILE|cancel|fail|nothing", 1, 0,
     [](Drive&, const Words& words) -> Outcome {
         FileDialog::answers.push_back(Joined(words, 1));
         return Done{};
     }},
    {"call CLASS.METHOD", 1, 0,
     [](Drive&, const Words& words) {
         // The argument is left out if there is none, which differs from passing an empty text.
         return words.size() > 2 ? CallMember(words[1], Joined(words, 2)) : CallMember(words[1]);
     }},
    {"shot FILE [window]", 1, 0,
     [](Drive& drive, const Words& words) { return drive.Shoot(words[1], words.size() > 2); }},
    {"record FILE", 1, 0,
     [](Drive& drive, const Words& words) -> Outcome {
         SceneSound::Get().mixer.StartRecording(words[1]);
         // Tells Run to stop the recording at the end; a failure there fails the script.
         drive.isRecording = true;
         return Done{};
     }},
    {"expect CONDITION", 1, 0,
     [](Drive&, const Words& words) { return CheckCondition({words.begin() + 1, words.end()}); }},
    {"log TEXT", 1, 0,
     [](Drive& drive, const Words& words) -> Outcome {
         // Looks only for the first word behind `log`, so a text with spaces needs quotes.
         std::lock_guard guard(*drive.logLock);
         for (const std::string& entry : drive.log)
             if (entry.find(words[1]) != std::string::npos)
                 return Done{};
         return Error{"no line of the log contains it"};
     }},
    {"print CLASS.FIELD", 1, 0, [](Drive&, const Words& words) { return Print(words[1]); }},
    {"leave", 0, 0,
     [](Drive&, const Words&) -> Outcome {
         World::Get().NotifyPaused(true);
         return Done{};
     }},
    {"return", 0, 0,
     [](Drive&, const Words&) -> Outcome {
         World::Get().NotifyPaused(false);
         return Done{};
     }},
    {"quit", 0, 0,
     [](Drive& drive, const Words&) -> Outcome {
         // RunDueLines sees this right after the line, skips the remaining ones and quits.
         drive.hasEnded = true;
         return Done{};
     }},
};

Outcome Drive::TakenBefore(Drive& drive, const Words&)
{
    if (drive.next < drive.firstLines)
        return Done{};
    return Error{"this must stand at the beginning of the script, because it applies before the program starts"};
}

Outcome Drive::PerformNow(const Words& words)
{
    // Game commands come first, so one with the name of a built-in command takes its place. It
    // receives the words without its own name.
    if (auto command = GameCommands().find(words[0]); command != GameCommands().end())
        return command->second({words.begin() + 1, words.end()});
    for (const Entry& entry : Entries)
        if (entry.Name() == words[0])
            return entry.Fits(words) ? entry.perform(*this, words) : Error{fmt::format("write it as: {}", entry.form)};
    return Error{"there is no such command"};
}

Outcome Drive::TouchCommand(const Words& words)
{
    static const std::map<std::string, TouchPhase, std::less<>> phases = {
        {"down", TouchPhase::Began}, {"move", TouchPhase::Moved}, {"up", TouchPhase::Ended}};
    if (!phases.contains(words[2]))
        return Error{"write down, move or up behind the finger"};
    // Each finger number gives a source of its own, so several fingers can be down at once. The
    // touch carries the script's time, not that of the frame.
    Input::Get().InjectTouch(ScriptSource - ParseInt(words[1]).value_or(0), phases.at(words[2]),
                             PointOf(words[3], words[4]), clock);
    return Done{};
}

Outcome Drive::Tap(Vec2 point, int64_t source)
{
    Input::Get().InjectTouch(source, TouchPhase::Began, point, clock);
    // Both carry the same time, so a tap has no length.
    Input::Get().InjectTouch(source, TouchPhase::Ended, point, clock);
    return Done{};
}

/// Clicks with the mouse, not with a finger.
Outcome Drive::Click(const std::string& name)
{
    const Result<Vec2> place = PlaceOf(name);
    return place ? Tap(*place, Input::Mouse) : Outcome(Error{place.Message()});
}

/// Delays the next frame by so many seconds. The song and the fingers continue meanwhile. If the game then pauses, it
/// ignores what was pressed, so the next lines run after that frame.
Outcome Drive::Stall(double seconds)
{
    if (step == 0)
        std::this_thread::sleep_for(std::chrono::duration<double>(seconds));
    else
        nextStep += seconds;
    if (seconds > Application::LongestFrame)
        clock = Time::RealNow() + seconds + 2 * step;
    return Done{};
}

Outcome Drive::PressKey(const Words& words)
{
    int key = Input::KeyFromName(words[1]);
    if (!key)
        return Error{"there is no such key"};
    if (words.size() > 2 && words[2] != "down" && words[2] != "up")
        return Error{"write down or up behind the key, or nothing for both"};
    // Without a third word, the key goes down and up at the same time. After `down` alone, it
    // stays pressed until a line with `up`.
    if (words.size() < 3 || words[2] == "down") {
        Input::Get().InjectKey(key, true, clock);
        // In this range the key's code is also its character, so it can be passed on as text.
        if (key >= Key::Space && key < Key::Delete)
            Input::Get().InjectText(std::string(1, char(key))); // as a real keyboard does
    }
    if (words.size() < 3 || words[2] == "up")
        Input::Get().InjectKey(key, false, clock);
    return Done{};
}

Outcome Drive::Shoot(const std::string& file, bool isWholeWindow)
{
    Display* display = application->GetDisplay();
    if (!display)
        return Error{"there is no picture, because the program runs without a display"};
    // In stepped frames drawing is switched off, so the picture must be drawn now. In real time
    // the frame has already been drawn.
    if (!display->draws)
        display->DrawFrame();
    return (isWholeWindow ? display->ReadWindow() : display->ReadScreen()).WritePng(file);
}

/// Prints the value of a member. `GameConfig.*` prints those of all members.
Outcome Drive::Print(const std::string& path)
{
    if (path.ends_with(".*")) {
        const std::string owner = path.substr(0, path.size() - 2);
        auto names = MemberNames(owner);
        if (!names)
            return Error{names.Message()};
        // Members that can't be read are left out, and the others are still printed.
        for (std::string_view name : *names)
            (void)Print(fmt::format("{}.{}", owner, name));
        return Done{};
    }
    auto value = ReadMember(path);
    if (!value)
        return Error{value.Message()};
    fmt::print("{} = {}\n", path, value->text);
    std::fflush(stdout);
    return Done{};
}

// Succeeds if the condition holds. Otherwise the error tells the actual scene or value, which
// `expect` prints at once and `until` after its patience has ended.
Outcome CheckCondition(const Drive::Words& words)
{
    if (words.empty())
        return Error{"the condition is missing"};
    if (words[0] == "scene") {
        const std::string& active = World::Get().ActiveScene();
        if (words.size() > 1 && active == words[1])
            return Done{};
        return Error{"the scene is " + active};
    }
    auto value = ReadMember(words[0]);
    if (!value)
        return Error{value.Message()};
    // Without a comparison, the value itself must be true.
    if (words.size() < 3) {
        if (value->IsTrue())
            return Done{};
        return Error{"it is " + value->text};
    }
    // The rest of the line is one value, so a text with spaces needs no quotes.
    const std::string &comparison = words[1], wanted = Joined(words, 2);
    bool holds = false;
    if (comparison == "==" || comparison == "!=")
        holds = value->Equals(wanted) == (comparison == "==");
    else if (std::optional<float> number = ParseFloat(wanted); number && value->number)
        holds = comparison == "<"    ? *value->number < *number
                : comparison == "<=" ? *value->number <= *number
                : comparison == ">"  ? *value->number > *number
                : comparison == ">=" ? *value->number >= *number
                                     : false;
    if (holds)
        return Done{};
    return Error{"it is " + value->text};
}

} // namespace engine
