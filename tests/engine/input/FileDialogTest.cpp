/*
 * Checks the command line that a file dialog hands to its program, and what it makes of the
 * program's output and end. The fixture points the static program path at a script in its own
 * folder, Do writes that script, and End polls until the dialog has ended before it takes the
 * choice. The path is shared by all dialogs, so the destructor puts the old one back.
 */
#include "engine/input/FileDialog.h"

#include "engine/base/Files.h"
#include "tests/engine/base/TestFolder.h"

#include <SDL.h>
#include <chrono>
#include <filesystem>
#include <gtest/gtest.h>
#include <thread>

using namespace engine;

namespace {

/// Replaces the program that shows the file dialog with a shell script of the test.
class FileDialogTest : public testing::Test {
protected:
    FileDialogTest()
    {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy"); // so that the dialog finds a screen
        EXPECT_EQ(SDL_VideoInit("dummy"), 0);
        FileDialog::program = folder / "window";
    }
    ~FileDialogTest() override
    {
        SDL_VideoQuit();
        SDL_ResetHint(SDL_HINT_VIDEODRIVER);
        FileDialog::program = program;
    }

    void Do(const std::string& script)
    {
        EXPECT_TRUE(WriteFile(FileDialog::program, "#!/bin/sh\n" + script));
        std::filesystem::permissions(FileDialog::program, std::filesystem::perms::owner_all);
    }
    static Result<std::string> End(FileDialog dialog)
    {
        for (int i = 0; i < 1000 && !dialog.HasEnded(); ++i)
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        return dialog.Choice();
    }

    TestFolder folder;
    // Initialised before the constructor's body changes the static path, so it still holds the
    // path from before the test.
    std::string program = FileDialog::program;
};

} // namespace

TEST_F(FileDialogTest, TheProgramSaysWhatWasChosen)
{
    // The script prints its own arguments, so the choice that comes back is the command line that
    // the dialog has built.
    Do("echo \"$*\"");
    EXPECT_EQ(*End(FileDialog::Open("*/*")), "--file");
    EXPECT_EQ(*End(FileDialog::Open("image/png, audio/*")),
              "--file --mime-filter=image/png, audio/* | image/png audio/*");
    EXPECT_EQ(*End(FileDialog::Open(".txt")), "--file --file-filter=.txt | *.txt");
    EXPECT_EQ(*End(FileDialog::Save("$(touch x) a.bin")),
              "--file --save --confirm-overwrite --filename=" + DocumentsFolder() + "/$(touch x) a.bin");
    Do("exit 1");
    EXPECT_EQ(*End(FileDialog::Open("*/*")), "");
    Do("kill -9 $$");
    EXPECT_EQ(End(FileDialog::Open("*/*")).Message(), "the window has failed");
    FileDialog::program = "/nowhere";
    EXPECT_EQ(End(FileDialog::Open("*/*")).Message(), "choosing files needs the package yad");
}

TEST_F(FileDialogTest, ADroppedWindowCloses)
{
    Do("echo $$ > \"$0.id\"; exec sleep 60");
    std::string id;
    {
        FileDialog dialog = FileDialog::Open("*/*");
        for (int i = 0; i < 1000 && id.empty(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
            EXPECT_FALSE(dialog.HasEnded());
            id = ReadFile(FileDialog::program + ".id") ? *ReadFile(FileDialog::program + ".id") : "";
        }
    }
    ASSERT_FALSE(id.empty());
    // A killed process keeps its entry in /proc until its parent has waited for it, so the dialog
    // must do both before the block above ends.
    EXPECT_FALSE(std::filesystem::exists("/proc/" + id.substr(0, id.find('\n'))));
}
