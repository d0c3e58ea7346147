/// The testers' console: the log, all commands, and the living objects with their fields and methods. It exists from
/// its first opening on, and only in debug mode.
#pragma once

#include "engine/base/LogLines.h"
#include "engine/object/Type.h"
#include "game/debug/console/ImGuiView.h"

#include <deque>

struct ImGuiInputTextCallbackData;

namespace rvx {

class ConsoleWindow : public ImGuiView {
public:
    void Describe(engine::Describer&);

    static void Toggle();
    static bool IsOpen();
    static void Close();

    void OnCreated() override;

protected:
    void Build() override;

private:
    static inline engine::Ref<ConsoleWindow> ins;

    void TakeLog();
    void ShowLog();
    void ShowCommands();
    void ShowObjects();
    void ShowObject(const engine::ClassInfo& type);
    void ShowCommandLine();
    void Run(const std::string& line);
    void Offer(const std::string& beginning); ///< in the line, to be completed
    void Edit(ImGuiInputTextCallbackData& edited);
    void Recall(ImGuiInputTextCallbackData& edited); ///< an earlier line

    std::deque<engine::LogLine> log;
    std::string line, wanted; ///< that is typed; that names in the lists must contain
    std::vector<std::string> typed;
    size_t recalled = 0;
    bool takesKeys = true, isOffered = false, isLogNew = false;
};

} // namespace rvx
