/*
 * Checks the file functions on real files in temporary folders. Most tests write something, then
 * look at both the content and the folder's listing, since a temporary file left behind would be a
 * failure too. Some change state of the whole process, namely a size limit, a signal handler or
 * environment variables, and put it back before they end. Others need no files and check how paths
 * and texts from outside are interpreted, or how a lock works between threads.
 */
#include "tests/engine/base/TestFolder.h"

#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <optional>
#include <pwd.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

using namespace engine;
using namespace std::string_literals;
using testing::ElementsAre;
using testing::IsEmpty;

TEST(Files, ReplacingMakesFoldersAndLeavesNothingBehind)
{
    TestFolder folder;
    std::string path = folder / "a/b/c.txt";
    ASSERT_TRUE(WriteFile(path, "one"));
    ASSERT_TRUE(WriteFile(path, "two"));
    EXPECT_EQ(*ReadFile(path), "two");
    EXPECT_EQ(*FileLength(path), 3);
    EXPECT_LT(std::abs((UtcNow() - *FileTime(path)).Seconds()), 60);
    // The only entry must be the file itself, so the second write left no temporary file.
    EXPECT_THAT(ListFiles(folder / "a/b"), ElementsAre("c.txt"));
    EXPECT_FALSE(FileExists(folder / "a/b"));
    EXPECT_TRUE(FolderExists(folder / "a/b"));
}

TEST(Files, FailuresAreReportedAndKeepTheOldFile)
{
    TestFolder folder;
    ASSERT_TRUE(WriteFile(folder / "file", "old"));
    ASSERT_TRUE(CreateFolder(folder / "folder/full"));
    // A regular file stands where a folder would be needed, so the path can't be created.
    auto below = WriteFile(folder / "file/below", "x");
    ASSERT_FALSE(below);
    EXPECT_THAT(below.Message(), testing::HasSubstr("file/below"));
    EXPECT_FALSE(WriteFile(folder / "folder", "x"));
    EXPECT_FALSE(ReadFile(folder / "none"));
    EXPECT_FALSE(ReadFile(folder / "folder"));
    // Unlike WriteFile, AppendFile doesn't make missing folders.
    EXPECT_FALSE(AppendFile(folder / "none/x", "x"));
    {
        // Goes out of scope without a Commit, so the old content must stay and the new one must
        // vanish.
        FileReplacement dropped(folder / "file");
        ASSERT_TRUE(dropped.Write("new"));
    }
    EXPECT_EQ(*ReadFile(folder / "file"), "old");
    EXPECT_THAT(ListFiles(folder.path), ElementsAre("file"));
}

TEST(Files, ChangesInPlace)
{
    TestFolder folder;
    std::string path = folder / "x";
    ASSERT_TRUE(AppendFile(path, "abcd"));
    // The file has 4 bytes and the writing starts at 6, so bytes 4 and 5 are filled with zeros.
    ASSERT_TRUE(WriteFileAt(path, 6, "zz"));
    EXPECT_EQ(*ReadFile(path), "abcd\0\0zz"s);
    ASSERT_TRUE(ResizeFile(path, 3));
    ASSERT_TRUE(AppendFile(path, "!"));
    // The file is now "abc!". A range that reaches beyond the end is cut short, and one that
    // starts there is empty but no error.
    EXPECT_EQ(*ReadFileRange(path, 2, 100), "c!");
    EXPECT_EQ(*ReadFileRange(path, 9, 5), "");
    EXPECT_TRUE(DeleteFile(path));
    // Deleting a file that doesn't exist counts as success.
    EXPECT_TRUE(DeleteFile(path));
}

/// If the disk is full, AppendFile must not leave half a line behind, because that would count as damage.
TEST(Files, WhatAFullDiskCannotTakeIsNotBegun)
{
    TestFolder folder;
    const std::string path = folder / "x";
    ASSERT_TRUE(WriteFile(path, "old\n"));
    rlimit before;
    ASSERT_EQ(::getrlimit(RLIMIT_FSIZE, &before), 0);
    const rlimit full{8, before.rlim_max};
    // By default, this signal ends the process when a write exceeds the limit. If it is ignored,
    // the write fails with an error instead.
    const auto handler = std::signal(SIGXFSZ, SIG_IGN);
    ASSERT_EQ(::setrlimit(RLIMIT_FSIZE, &full), 0);
    const Outcome appended = AppendFile(path, "new line\n");
    // The limit holds for all files of the process, so it is lifted before the result is examined.
    ASSERT_EQ(::setrlimit(RLIMIT_FSIZE, &before), 0);
    std::signal(SIGXFSZ, handler);
    EXPECT_FALSE(appended);
    EXPECT_EQ(*ReadFile(path), "old\n");
    EXPECT_TRUE(AppendFile(path, "new line\n"));
    EXPECT_EQ(*ReadFile(path), "old\nnew line\n");
}

TEST(Files, ListsByExtensionInAnyCase)
{
    TestFolder folder;
    // The last name makes a folder called d.png, which must not appear among the files.
    for (const char* name : {"b.PNG", "a.png", "c.txt", "d.png/x"})
        ASSERT_TRUE(WriteFile(folder / name, ""));
    EXPECT_THAT(ListFiles(folder.path, ".png"), ElementsAre("a.png", "b.PNG"));
    EXPECT_THAT(ListFolders(folder.path), ElementsAre("d.png"));
    EXPECT_THAT(ListFiles(folder / "none"), IsEmpty());
}

TEST(Files, TextMarks)
{
    EXPECT_EQ(DecodeText("\xEF\xBB\xBFhé"), "hé");
    // The last four bytes are the surrogate pair D83D DE00, which together form one character.
    EXPECT_EQ(DecodeText("\xFF\xFEh\0\xE9\0\x3D\xD8\x00\xDE"s), "hé😀");
    EXPECT_EQ(DecodeText("\xFE\xFF\0h"s), "h");
    // This mark for UTF-32 begins with the same two bytes as the one for UTF-16, so the longer
    // mark has to be recognised first.
    EXPECT_EQ(DecodeText("\xFF\xFE\0\0h\0\0\0"s), "h");
    EXPECT_EQ(DecodeText("\0\0\xFE\xFF\0\0\0h"s), "h");
    EXPECT_EQ(DecodeText("plain"), "plain");
}

TEST(Files, PathsFromOutsideStayInTheirFolder)
{
    // A leading slash doesn't lead out of the folder. Percent signs are not decoded here, and a
    // name may begin with two dots.
    const std::pair<std::string, std::string> good[] = {
        {"a/b", "/r/a/b"}, {"/a.bundle", "/r/a.bundle"}, {"a/../b", "/r/b"}, {"./a//b/", "/r/a/b"},
        {"..a", "/r/..a"}, {"%2e%2e/x", "/r/%2e%2e/x"},
    };
    for (auto& [outside, path] : good)
        EXPECT_EQ(*JoinInside("/r", outside), path);
    // The second path would end inside /r but leaves it on the way, which is refused as well. So
    // are paths that name the folder itself and those with a null character, where C functions
    // would stop reading.
    for (const std::string& bad : {"../a"s, "a/../../r/b"s, ""s, "/"s, "a/.."s, "/../etc"s, "a\0b"s})
        EXPECT_FALSE(JoinInside("/r", bad)) << bad;
    EXPECT_TRUE(IsInside("/r", "/r/a"));
    EXPECT_FALSE(IsInside("/r", "/r/a/../../x"));
    // Comparing just the beginnings of the texts would accept this path.
    EXPECT_FALSE(IsInside("/r", "/rest"));
    EXPECT_FALSE(IsInside("/r", "/r"));
    for (const char* bad : {"", "..", ".x", "a/b", "a\\b"})
        EXPECT_FALSE(IsPlainName(bad)) << bad;
    EXPECT_TRUE(IsPlainName("song-1.json"));
}

TEST(Files, AddressesOfFiles)
{
    TestFolder folder;
    // The app's assets are found in the streaming folder.
    EXPECT_EQ(*LocalPath("jar:file:///any/app!/assets/songs/a.ogg"), GetFolders().streaming + "/songs/a.ogg");
    EXPECT_FALSE(LocalPath("jar:file:///any/app!/assets/../../x"));
    EXPECT_FALSE(LocalPath("https://a.b/c"));
    ASSERT_TRUE(WriteFile(folder / "a b%20", ""));
    // A file with this very name exists, so the percent sign is taken literally. In the next line
    // there is no such file, and %20 becomes a space.
    EXPECT_EQ(*LocalPath("file://" + (folder / "a b%20")), folder / "a b%20");
    EXPECT_EQ(*LocalPath("file://" + (folder / "a%20c")), folder / "a c");
}

TEST(Files, OfThePlayerNeverLieWhereTheProgramWasStarted)
{
    const auto set = [](const char* name, const char* value) { value ? ::setenv(name, value, 1) : ::unsetenv(name); };
    const auto get = [](const char* name) {
        const char* value = std::getenv(name);
        return value ? std::optional<std::string>(value) : std::nullopt;
    };
    const std::optional<std::string> home = get("HOME"), data = get("XDG_DATA_HOME"), config = get("XDG_CONFIG_HOME");
    // The home folder from the user database, which is expected when HOME is of no use.
    const std::string own = std::string(::getpwuid(::getuid())->pw_dir) + "/.local/share/rvx/files";
    struct Case {
        const char *home, *data;
        std::string files;
    };
    // A data folder of its own takes precedence over HOME. Empty and relative values count as
    // missing, because a relative one would depend on the folder where the program was started.
    for (const Case& c : {Case{"/me", nullptr, "/me/.local/share/rvx/files"}, Case{"/me", "/data", "/data/rvx/files"},
                          Case{nullptr, nullptr, own}, Case{"", "", own}, Case{".", "data", own}}) {
        set("HOME", c.home);
        set("XDG_DATA_HOME", c.data);
        EXPECT_EQ(Folders::OfUser().persistent, c.files);
    }

    TestFolder user;
    set("HOME", user.path.c_str());
    set("XDG_CONFIG_HOME", nullptr);
    EXPECT_EQ(DocumentsFolder(), user.path);
    ASSERT_TRUE(WriteFile(user / ".config/user-dirs.dirs",
                          "# comment\nXDG_DESKTOP_DIR=\"$HOME/Desktop\"\nXDG_DOCUMENTS_DIR=\"$HOME/Texts\"\n"));
    EXPECT_EQ(DocumentsFolder(), user.path) << "the folder must exist";
    ASSERT_TRUE(CreateFolder(user / "Texts"));
    EXPECT_EQ(DocumentsFolder(), user / "Texts");
    set("HOME", home ? home->c_str() : nullptr);
    set("XDG_DATA_HOME", data ? data->c_str() : nullptr);
    set("XDG_CONFIG_HOME", config ? config->c_str() : nullptr);
}

TEST(Files, LeftoversOfDeadProgramsVanish)
{
    TestFolder folder;
    // The child ends with _exit, which runs no destructors, so its temporary file stays behind as
    // after a crash.
    if (pid_t child = fork(); child == 0) {
        FileReplacement unfinished(folder / "deep/x");
        _exit(0);
    } else {
        // The child must really be dead before the leftovers are removed, because files of living
        // programs are kept.
        waitpid(child, nullptr, 0);
    }
    FileReplacement alive(folder / "deep/y");
    auto count = [&] {
        return std::distance(std::filesystem::directory_iterator(folder / "deep"),
                             std::filesystem::directory_iterator());
    };
    // One temporary file belongs to the dead child and one to this process. Neither x nor y itself
    // exists yet.
    EXPECT_EQ(count(), 2);
    RemoveLeftovers(folder.path);
    EXPECT_EQ(count(), 1);
    EXPECT_TRUE(alive.Commit());
}

TEST(Files, LockKeepsOthersOut)
{
    int value = 0;
    auto work = [&] {
        for (int i = 0; i < 1000; i++) {
            // Both spellings mean the same path and so must lead to the same lock.
            PathLock lock(i % 2 ? "/a/b" : "/a/./b");
            // Without the lock, two threads could read the same value and one increment would be
            // lost, so the sum would fall short of 2000.
            value++;
        }
    };
    std::thread other(work);
    work();
    other.join();
    EXPECT_EQ(value, 2000);
}
