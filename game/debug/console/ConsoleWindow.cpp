/*
 * Draws the testers' console and runs what is typed or clicked in it. Each frame takes the new log
 * lines, builds the selected page and then the command line. Buttons on the pages end in the same
 * place as typed text: entries without an argument go straight to Run, the others are offered in
 * the line to be completed. Run keeps the command for the history and passes it to the engine's
 * console, whose messages appear with the next frame's log. Small flags carry wishes such as
 * keyboard focus to the point where ImGui can fulfil them.
 */
#include "game/debug/console/ConsoleWindow.h"

#include "engine/app/Console.h"
#include "engine/base/Unicode.h"
#include "engine/object/Describe.h"
#include "engine/object/FieldPath.h"
#include "engine/object/World.h"
#include "engine/ui/Canvas.h"

#include <algorithm>
#include <imgui/imgui.h>
#include <imgui/imgui_stdlib.h>

namespace rvx {

using namespace engine;

DESCRIBE(ConsoleWindow) { CALLABLE(Toggle, Close) }

constexpr size_t MostLines = 1000;

// Opening and closing

static Ref<ConsoleWindow> Make()
{
    Ref<Object> canvas = CreateObject("Console");
    // Keeps the window with its log and history when the scene changes.
    KeepAcrossScenes(canvas);
    canvas->Add<Canvas>()->sortingOrder = 10000; // in front of the panel that opens it
    Ref<Object> upperHalf = CreateObject("Window", canvas);
    upperHalf->transform.MakeRect();
    // The anchors span the full width and 0.45 to 1 of the height, so the window covers the upper
    // 55 percent of the screen.
    upperHalf->transform.SetShape({{0, 0.45f}, {1, 1}, {0.5f, 0.5f}, {}, {}});
    return upperHalf->Add<ConsoleWindow>();
}

// `ins` stays set after closing, so it alone doesn't tell whether the console is open.
bool ConsoleWindow::IsOpen() { return ins && ins->IsRunning(); }

void ConsoleWindow::Toggle()
{
    if (IsOpen())
        return Close();
    if (!ins)
        ins = Make();
    // The window is a child of the canvas, and opening and closing switch the canvas object.
    // Nothing is destroyed, so the log, the history and a half-typed line are still there
    // afterwards.
    ins->GetObject().Parent()->SetActive(true);
    ins->takesKeys = true;
}

void ConsoleWindow::Close()
{
    if (ins)
        ins->GetObject().Parent()->SetActive(false);
}

// The lines returned here are dropped. The log only gets those that later calls return.
void ConsoleWindow::OnCreated() { TakeLogLines(); }

// Contents

void ConsoleWindow::Build()
{
    TakeLog();
    ImGui::SetNextWindowPos({0, 0});
    ImGui::SetNextWindowSize(ImGui::GetIO().DisplaySize);
    ImGui::Begin("Console", nullptr, ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoMove);
    // ImGui reads a negative height as space to leave free at the bottom: here one row for the
    // command line.
    const float lists = -ImGui::GetFrameHeightWithSpacing();
    if (ImGui::BeginTabBar("Pages")) {
        auto page = [&](const char* name, void (ConsoleWindow::*show)()) {
            // True only for the selected tab, so the other pages cost nothing. EndTabItem may only
            // follow if this returned true.
            if (!ImGui::BeginTabItem(name))
                return;
            ImGui::BeginChild(name, {0, lists});
            (this->*show)();
            ImGui::EndChild();
            ImGui::EndTabItem();
        };
        page("Log", &ConsoleWindow::ShowLog);
        page("Commands", &ConsoleWindow::ShowCommands);
        page("Objects", &ConsoleWindow::ShowObjects);
        // Close only deactivates the object. The ImGui context stays valid, so the rest of this
        // frame can still be built.
        if (ImGui::TabItemButton("Close", ImGuiTabItemFlags_Trailing))
            Close();
        ImGui::EndTabBar();
    }
    ShowCommandLine();
    ImGui::End();
}

void ConsoleWindow::TakeLog()
{
    std::vector<LogLine> lines = TakeLogLines();
    // True only in the frame in which lines arrive. ShowLog then scrolls to the end; in quiet
    // frames the tester can scroll back.
    isLogNew = !lines.empty();
    std::ranges::move(lines, std::back_inserter(log));
    // Drops the oldest lines: of 1005, the first 5 go.
    if (log.size() > MostLines)
        log.erase(log.begin(), log.end() - MostLines);
}

void ConsoleWindow::ShowLog()
{
    // Indexed by the number of the log level, so the order must match the enum, and a further
    // level needs a further colour.
    static const ImVec4 colors[] = {
        {0.86f, 0.84f, 0.95f, 1}, {1, 0.78f, 0.24f, 1}, {1, 0.45f, 0.45f, 1}, {1, 0.3f, 0.6f, 1}};
    ImGui::PushTextWrapPos(0);
    for (const LogLine& entry : log) {
        ImGui::PushStyleColor(ImGuiCol_Text, colors[int(entry.level)]);
        // Not used as a format, so percent signs in a log line are shown as they are.
        ImGui::TextUnformatted(entry.text.data(), entry.text.data() + entry.text.size());
        ImGui::PopStyleColor();
    }
    ImGui::PopTextWrapPos();
    if (isLogNew)
        ImGui::SetScrollHereY(1);
}

void ConsoleWindow::ShowCommands()
{
    for (const Console::Command& command : Console::Commands()) {
        const std::string_view argument = command.ArgumentName();
        if (ImGui::Button(command.code.c_str(), {letterSize * 4, 0}))
            argument.empty() ? Run(command.code) : Offer(command.code + " ");
        ImGui::SameLine();
        ImGui::TextUnformatted(command.label.c_str());
        ImGui::SameLine();
        ImGui::TextDisabled("%s", std::string(argument).c_str());
    }
}

/// Lists the described classes that have an active object.
void ConsoleWindow::ShowObjects()
{
    ImGui::SetNextItemWidth(-1);
    ImGui::InputTextWithHint("##wanted", "Name", &wanted);
    const std::string part = ToLower(wanted);
    // An empty search text is found in each name and so lists all classes with an active object.
    // The search for an object comes last and is skipped for names that don't match.
    for (const auto& [name, type] : AllClasses())
        if (ToLower(name).find(part) != std::string::npos && FindFirst(*type))
            ShowObject(*type);
}

void ConsoleWindow::ShowObject(const ClassInfo& type)
{
    const std::string name(type.name);
    if (!ImGui::TreeNode(name.c_str()))
        return;
    for (const Method& method : type.methods) {
        const std::string path = name + "." + std::string(method.name);
        // ImGui hides what follows "##" but uses it for the identity of the button. Overloads with
        // the same name and different arguments thus remain separate buttons.
        if (ImGui::SmallButton((std::string(method.name) + "##" + std::to_string(int(method.argument))).c_str()))
            method.argument == ArgumentKind::None ? Run(path) : Offer(path + " ");
        if (method.argument != ArgumentKind::None) {
            ImGui::SameLine();
            ImGui::TextDisabled("%s", std::string(NameOf(method.argument)).c_str());
        }
    }
    // Read again in each frame while the node is open, so the values are live. Fields that can't
    // be read are left out.
    for (const Field& field : type.fields)
        if (const auto value = ReadMember(name + "." + std::string(field.name)))
            ImGui::TextWrapped("%s = %s", std::string(field.name).c_str(), value->text.c_str());
    ImGui::TreePop();
}

// The command line

void ConsoleWindow::ShowCommandLine()
{
    // Applies to the next widget, so it must come before the text field. The exchange makes it a
    // single request; otherwise the line would take the focus in each frame.
    if (std::exchange(takesKeys, false))
        ImGui::SetKeyboardFocusHere();
    ImGui::SetNextItemWidth(-1);
    auto edit = [](ImGuiInputTextCallbackData* edited) {
        static_cast<ConsoleWindow*>(edited->UserData)->Edit(*edited);
        return 0;
    };
    // The history callback serves the arrow keys. The other one runs in each frame while the field
    // is active, which Edit needs to place the cursor after an offer.
    constexpr int flags =
        ImGuiInputTextFlags_EnterReturnsTrue | ImGuiInputTextFlags_CallbackHistory | ImGuiInputTextFlags_CallbackAlways;
    if (!ImGui::InputTextWithHint("##line", "Command, or Class.Member", &line, flags, edit, this))
        return;
    // Enter ends the editing in ImGui, so the focus is requested again for the next command.
    takesKeys = true;
    if (!Trim(line).empty())
        Run(std::exchange(line, {}));
}

void ConsoleWindow::Run(const std::string& command)
{
    typed.push_back(command);
    // One past the newest entry, which stands for the empty line.
    recalled = typed.size();
    takesKeys = true;
    // Logged before the command runs, so its own messages follow the echo.
    LogInfo("> {}", command);
    if (const Outcome outcome = Console::Run(command); !outcome)
        LogError("{}", outcome.Message());
}

void ConsoleWindow::Offer(const std::string& beginning)
{
    line = beginning;
    takesKeys = isOffered = true;
}

void ConsoleWindow::Edit(ImGuiInputTextCallbackData& edited)
{
    if (edited.EventFlag == ImGuiInputTextFlags_CallbackHistory)
        return Recall(edited);
    // Focus given by code selects the whole text, and the next letter would replace the offered
    // command. So the selection is removed and the cursor put at the end, once per offer.
    if (std::exchange(isOffered, false)) {
        edited.ClearSelection();
        edited.CursorPos = edited.BufTextLen;
    }
}

void ConsoleWindow::Recall(ImGuiInputTextCallbackData& edited)
{
    // After the commands A and B, `recalled` is 2. Up shows B, then A, and stays there; Down shows
    // B and then an empty line.
    if (edited.EventKey == ImGuiKey_UpArrow && recalled > 0)
        --recalled;
    else if (edited.EventKey == ImGuiKey_DownArrow && recalled < typed.size())
        ++recalled;
    // An active field works on its own buffer, so the text is changed through the callback data
    // and not in `line`.
    edited.DeleteChars(0, edited.BufTextLen);
    edited.InsertChars(0, recalled < typed.size() ? typed[recalled].c_str() : "");
}

} // namespace rvx
