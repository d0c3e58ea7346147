/*
 * Starts the game in one of two ways, chosen by the command line: for a player, optionally with a
 * link, or driven by a file. Both start the application first, then the remote values, then the
 * first scene, and finally hand control to a run call that lasts until the end. The exit code is 0
 * after normal play, 1 if play can't start and 2 for wrong arguments or a drive that can't start;
 * otherwise the drive supplies its own.
 */
#include "engine/app/Application.h"
#include "engine/app/Drive.h"
#include "engine/app/RemoteValues.h"
#include "engine/base/Log.h"
#include "engine/graphics/Atlas.h"
#include "engine/scene/Scenes.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/SettingController.h"
#include "game/ui/Palette.h"

#include <algorithm>
#include <cstdio>
#include <cstring>

namespace {

constexpr const char* FirstScene = "Home";

void ShowIcon(engine::Window& window)
{
    const engine::Atlas& art = engine::Atlas::Shared();
    if (engine::SpriteRef icon = art.Find("ui/app-icon"))
        if (engine::Bitmap picture = art.ReadPicture(*icon, 1); !picture.Empty())
            window.SetIcon(picture);
}

/// Logs the reason and also shows it in a dialog, because players who start the game with the mouse see no terminal.
void ShowThatItCantStart(const std::string& why)
{
    engine::LogError("RVX can't start: {}", why);
    rvx::SettingController::SettingDefaultLanguage(); // on the first start no language is set yet
    constexpr const char* What = "RVX can't start.";
    std::string text = rvx::Translated(What) + "\n" + rvx::Translated(why);
    // In UTF-8, a lead byte up to 0xC3 covers letters up to U+00FF, and continuation bytes stay
    // below 0xC0. So "é" (C3 A9) passes, while "Ж" (D0 96) adds the English text below the
    // translation.
    constexpr unsigned char LastOfLatin = 0xC3; // some systems can't show other letters in this dialog
    if (std::ranges::any_of(text, [](unsigned char byte) { return byte > LastOfLatin; }))
        text += std::string("\n\n") + What + "\n" + why;
    engine::Window::ShowMessage("RVX", text);
}

void StartRemoteValues()
{
    engine::RemoteValues::Start(engine::RemoteValues::Delivered(rvx::SettingController::TakesRemoteConfig));
}

int Play(const char* link)
{
    auto application = engine::Application::Start({.link = link});
    if (!application) {
        ShowThatItCantStart(application.Message());
        return 1;
    }
    if (!*application)
        return 0; // the game was already running, and its window has come to the front
    // The window exists only once the application has started.
    ShowIcon((*application)->GetDisplay()->GetWindow());
    StartRemoteValues();
    engine::LoadScene(FirstScene);
    (*application)->Run();
    return 0;
}

int Drive(const char* file)
{
    auto drive = engine::Drive::Read(file);
    if (!drive) {
        engine::LogError("{}", drive.Message());
        return 2;
    }
    auto application = engine::Application::Start(drive->Options());
    if (!application) {
        engine::LogError("RVX can't start: {}", application.Message());
        return 2;
    }
    // Unlike in Play, a running game is a failure here, because the file would not be carried out.
    if (!*application) {
        engine::LogError("RVX is already running with these player files");
        return 2;
    }
    StartRemoteValues();
    // A drive can also run without this scene.
    if (engine::SceneExists(FirstScene))
        engine::LoadScene(FirstScene);
    return drive->Run(**application);
}

} // namespace

int main(int count, char** arguments)
{
    // Set before either path creates the application.
    engine::Display::bars = rvx::Palette::Ink;
    if (count == 1)
        return Play("");
    // Any single argument that contains "://" counts as a link; others lead to the usage text.
    if (count == 2 && std::strstr(arguments[1], "://"))
        return Play(arguments[1]);
    if (count == 3 && !std::strcmp(arguments[1], "--drive"))
        return Drive(arguments[2]);
    std::fprintf(stderr, "usage: rvx [LINK | --drive FILE]\n");
    return 2;
}
