/// The testers' console: the log, all commands, and the active objects with their fields and methods. It is created
/// when it is first opened, and can only be open in debug mode.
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
    void Offer(const std::string& beginning); ///< writes it into the line, to be completed
    void Edit(ImGuiInputTextCallbackData& edited);
    void Recall(ImGuiInputTextCallbackData& edited); ///< shows an earlier line

    std::deque<engine::LogLine> log;
    std::string line, wanted; ///< the typed line; the text that listed names must contain
    std::vector<std::string> typed;
    size_t recalled = 0;
    bool takesKeys = true, isOffered = false, isLogNew = false;
};

} // namespace rvx
