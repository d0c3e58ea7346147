/*
 * Drives the engine by hand while a real browser works in other processes. Wait polls a condition
 * and runs one frame between polls; Run and the destructor build on it, so answers and exits
 * arrive while frames go on. Touch and Tap inject input and run a frame at once. Helpers finds the
 * browser's processes in /proc and remembers their sessions in the object, so later calls depend
 * on what earlier ones saw.
 */
#include "tests/engine/web/BrowserTest.h"

#include "engine/object/Time.h"

#include <chrono>
#include <filesystem>
#include <fstream>
#include <map>
#include <optional>
#include <sstream>
#include <thread>
#include <unistd.h>

using namespace engine;

namespace test {

BrowserTest::~BrowserTest()
{
    // The members are still alive here, so Helpers can use the folder and the sessions found so
    // far.
    World::Get().SwitchScene("Next", [] {});
    Frames();
    EXPECT_TRUE(Wait([this] { return Helpers().empty(); }, 25))
        << "processes of the browser are still running"; // a browser that hangs may take so long to end
}

bool BrowserTest::Wait(const std::function<bool()>& isDone, double seconds)
{
    using Clock = std::chrono::steady_clock;
    const auto start = Clock::now();
    for (auto last = start; !isDone(); std::this_thread::sleep_for(std::chrono::milliseconds(4))) {
        const auto now = Clock::now();
        if (std::chrono::duration<double>(now - start).count() > seconds)
            return false;
        Input::Get().Update(960, 1);
        // Passes the real time since the previous pass, so the world keeps pace with the browser
        // however long a pass takes.
        World::Get().RunFrame(std::chrono::duration<double>(now - std::exchange(last, now)).count());
    }
    return true;
}

std::string BrowserTest::Run(Ref<WebView> view, const std::string& script)
{
    // The answer may arrive after this function has returned
    auto value = std::make_shared<std::optional<std::string>>();
    view->Run(script, view,
              [value](const Result<std::string>& answer) { *value = answer ? *answer : "error: " + answer.Message(); });
    Wait([&] { return value->has_value(); });
    return value->value_or("no answer");
}

void BrowserTest::Touch(int source, TouchPhase phase, float x, float y)
{
    // Input counts y from the bottom: a touch 120 below the top of the page is injected at 840.
    Input::Get().InjectTouch(source, phase, {x, 960 - y}, Time::RealNow());
    Input::Get().Update(960, 1);
    World::Get().RunFrame(0.016);
}

void BrowserTest::Tap(float x, float y)
{
    Touch(1, TouchPhase::Began, x, y);
    Touch(1, TouchPhase::Ended, x, y);
}

std::vector<int> BrowserTest::Helpers(std::string_view word)
{
    std::map<int, std::string> commands;
    for (const auto& entry : std::filesystem::directory_iterator("/proc")) {
        std::ostringstream command;
        command << std::ifstream(entry.path() / "cmdline").rdbuf();
        const int id = std::atoi(entry.path().filename().c_str());
        // A process without a command line has ended already, but its parent hasn't noticed yet
        if (id > 0 && !command.str().empty())
            commands[id] = command.str();
    }
    // Gathers the sessions in a pass of its own, because a process that doesn't name the folder
    // may have a lower id than the one that does.
    for (const auto& [id, command] : commands)
        if (command.find(folder.path) != std::string::npos)
            sessions.insert(::getsid(id));
    std::vector<int> found;
    for (const auto& [id, command] : commands)
        if (sessions.contains(::getsid(id)) && command.find(word) != std::string::npos)
            found.push_back(id);
    return found;
}

} // namespace test
