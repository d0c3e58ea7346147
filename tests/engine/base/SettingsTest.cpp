/*
 * Checks that settings survive in their file: kinds of values, saves at once and in the
 * background, grouped saves, damage, the copy offered after damage, and a killed process. Most
 * tests change one object, save it and open a second one on the same path, so that only what
 * reached the file counts. Background saves started by Tick need FinishAllWork before the file is
 * examined. The tests of the offered copy use the shared StoredSettings, where
 * ReopenStoredSettings plays a new start of the program.
 */
#include "engine/base/Settings.h"

#include "engine/base/SavedSettings.h"
#include "engine/base/SettingsCopy.h"
#include "tests/engine/base/TestFolder.h"

#include <chrono>
#include <csignal>
#include <gtest/gtest.h>
#include <limits>
#include <random>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

using namespace engine;

TEST(Settings, KeepsKindsAndOddTexts)
{
    TestFolder folder;
    // These characters could be mistaken for the file's own line breaks or escapes, so they are
    // tried both as key and as value.
    std::string odd = "a\tb\nc\\n \"é/\r", longText(100'000, '{');
    // The folder "deep" does not exist yet, so Save has to create it.
    Settings settings(folder / "deep/settings");
    settings.SetInt("count", -7);
    settings.SetFloat("speed", 0.1f);
    settings.SetFloat("none", std::numeric_limits<float>::infinity());
    settings.SetText("", "empty key");
    settings.SetText(odd, odd);
    settings.SetText("long", longText);
    settings.SetInt("changed", 1);
    // The last Set decides the kind too, even if the new text is empty.
    settings.SetText("changed", "");
    ASSERT_TRUE(settings.Save());
    EXPECT_FALSE(settings.IsDirty());

    Settings read(folder / "deep/settings");
    EXPECT_EQ(read.GetInt("count"), -7);
    EXPECT_EQ(read.GetFloat("speed"), 0.1f);
    EXPECT_EQ(read.GetFloat("none"), std::numeric_limits<float>::infinity());
    EXPECT_EQ(read.GetText(""), "empty key");
    EXPECT_EQ(read.GetText(odd), odd);
    EXPECT_EQ(read.ViewText("long"), longText);
    EXPECT_EQ(read.KindOf("changed"), Settings::Kind::Text);
}

TEST(Settings, AnotherKindIsMissing)
{
    Settings settings;
    settings.SetText("a", "5");
    settings.SetInt("b", 5);
    // Kinds are not converted: the text "5" is no int, so the caller's default comes back.
    EXPECT_EQ(settings.GetInt("a", 9), 9);
    EXPECT_EQ(settings.GetFloat("b", 1.5f), 1.5f);
    EXPECT_EQ(settings.GetText("b", "no"), "no");
    EXPECT_EQ(settings.GetText("none"), "");
    settings.Erase("a");
    EXPECT_FALSE(settings.Has("a"));
    settings.EraseAll();
    EXPECT_FALSE(settings.Has("b"));
    // Without a path there is nowhere to save.
    EXPECT_FALSE(settings.Save());
}

TEST(Settings, SavesItselfInTime)
{
    TestFolder folder;
    Settings settings(folder / "settings");
    settings.SetInt("a", 1);
    // Tick adds up the time since the change: 3 is too early, 3 + 1.5 is enough.
    settings.Tick(3);
    // Waiting here makes sure that a save started too early would be seen by the next check.
    FinishAllWork();
    EXPECT_FALSE(FileExists(folder / "settings"));
    settings.Tick(1.5);
    FinishAllWork();
    EXPECT_EQ(Settings(folder / "settings").GetInt("a"), 1);
}

TEST(Settings, OneValueIsSavedAtOnceAndNeverAgainstANewerOne)
{
    TestFolder folder;
    const std::string path = folder / "settings";
    // The old content has no line break at its end. Values saved after it must still be readable.
    ASSERT_TRUE(WriteFile(path, "a line that a power cut has ended"));
    Settings settings(path);
    for (int i = 1; i <= 3000; i++) {
        settings.SetInt("often", i);
        ASSERT_TRUE(settings.SaveValue("often"));
        // The steps run from 0 to 6, so background saves of all values fall between the single
        // saves. One that started with an older number must not replace a newer one.
        settings.Tick(i % 7); // sometimes saves all values in the background
        if (i % 500 == 0) {
            ASSERT_EQ(Settings(path).GetInt("often"), i);
        }
    }
    // The number drops from 3000 to 1, so the newest value must win, not the greatest.
    settings.SetInt("often", 1);
    ASSERT_TRUE(settings.Save());
    FinishAllWork();
    EXPECT_EQ(Settings(path).GetInt("often"), 1);
    EXPECT_FALSE(settings.SaveValue("none"));
}

TEST(Settings, SavesTogetherAreStoredWholeOrNotAtAll)
{
    TestFolder folder;
    const std::string path = folder / "settings";
    Settings settings(path);
    settings.SetInt("coins", 5);
    settings.SetText("song", "first");
    ASSERT_TRUE(settings.Save());
    const std::string before = *ReadFile(path);
    {
        const Settings::Together together(settings);
        settings.SetInt("coins", 10);
        {
            const Settings::Together within(settings);
            // While a Together exists, Save reports success but leaves the file alone. The end of
            // the inner one changes nothing, since the outer one still holds the saves back.
            EXPECT_TRUE(settings.Save());
        }
        EXPECT_EQ(*ReadFile(path), before) << "if the program is killed now, the song must still be unpaid";
        settings.Erase("song");
        EXPECT_TRUE(settings.Save());
        EXPECT_EQ(*ReadFile(path), before);
        settings.SetText("next", "second");
    }
    // The end of the outermost Together has written everything at once, without another call of
    // Save.
    EXPECT_FALSE(settings.IsDirty());
    EXPECT_EQ(*ReadFile(path), settings.Write());
    EXPECT_EQ(Settings(path).GetInt("coins"), 10);
    EXPECT_FALSE(Settings(path).Has("song"));
    EXPECT_EQ(Settings(path).GetText("next"), "second");
}

TEST(Settings, AFailedSaveIsToldAndTriedAgain)
{
    TestFolder folder;
    // A plain file lies where the folder should be, so saving must fail until it is deleted.
    ASSERT_TRUE(WriteFile(folder / "blocked", ""));
    Settings settings(folder / "blocked/settings");
    settings.SetInt("a", 1);
    EXPECT_TRUE(CanSaveSettings());
    EXPECT_FALSE(settings.Save());
    EXPECT_FALSE(CanSaveSettings());
    EXPECT_TRUE(settings.IsDirty());
    settings.Tick(5);
    FinishAllWork();
    // This Tick comes after the background save has failed. The values must still count as
    // unsaved, or they would not be tried again.
    settings.Tick(0);
    EXPECT_TRUE(settings.IsDirty());
    ASSERT_TRUE(DeleteFile(folder / "blocked"));
    EXPECT_TRUE(settings.Save());
    EXPECT_TRUE(CanSaveSettings());
    EXPECT_EQ(Settings(folder / "blocked/settings").GetInt("a"), 1);
}

// A changed byte may only cost the value of its line. If the byte is a line break, it may cost the values of both lines
// beside it.
TEST(Settings, DamageCostsOnlyTheDamaged)
{
    Settings settings;
    for (int i = 0; i < 40; i++)
        settings.SetInt("key " + std::to_string(i), i * 1000);
    settings.SetText("text", "some \n longer text");
    const std::string file = settings.Write();
    // The fixed seed repeats the same damage in each run.
    std::mt19937 random(5);
    for (int round = 0; round < 3000; round++) {
        std::string damaged = file;
        size_t at = random() % file.size();
        // Adding 1 to 255 to a byte, with wrap-around, can never give the same byte again, so each
        // round has real damage.
        damaged[at] = char(damaged[at] + 1 + random() % 255);
        Settings read;
        bool noticed = read.Read(damaged) > 0;
        int right = 0;
        for (int i = 0; i < 40; i++) {
            int value = read.GetInt("key " + std::to_string(i), -1);
            // A lost value may come back as the default -1, but never as a wrong number.
            ASSERT_TRUE(value == i * 1000 || value == -1);
            right += value >= 0;
        }
        // A damaged line break costs two lines at most, so 38 of the 40 numbers must remain.
        ASSERT_GE(right, 38);
        // A loss must be reported; damage that costs no number may go unreported here, as it can
        // hit the text.
        ASSERT_TRUE(noticed || right == 40);
    }
}

TEST(Settings, AFileThatEndsEarlyIsDamagedAlsoBetweenItsLines)
{
    Settings settings;
    for (int i = 0; i < 5; i++)
        settings.SetInt("key " + std::to_string(i), i);
    const std::string file = settings.Write();
    ASSERT_EQ(Settings().Read(file), 0u);
    // Each cut falls just behind a line break, so the lines that are left are whole and only the
    // missing rest can give the damage away. The loop needs a file that ends with a line break:
    // otherwise find returns npos, end wraps to 0 and the loop does not stop.
    for (size_t end = file.find('\n') + 1; end < file.size(); end = file.find('\n', end) + 1)
        EXPECT_GT(Settings().Read(file.substr(0, end)), 0u) << end;
}

TEST(Settings, DamagedFilesAreKeptAside)
{
    TestFolder folder;
    std::string path = folder / "settings";
    ASSERT_TRUE(WriteFile(path, "rubbish"));
    Settings settings(path);
    settings.SetInt("a", 1);
    ASSERT_TRUE(settings.Save());
    EXPECT_EQ(*ReadFile(path + ".damaged"), "rubbish");
    ASSERT_TRUE(WriteFile(path, "more rubbish"));
    settings.Open(path);
    // The second damaged file gets a name of its own, so that the first one is not overwritten.
    EXPECT_EQ(*ReadFile(path + ".damaged"), "rubbish");
    EXPECT_EQ(*ReadFile(settings.DamagedFile()), "more rubbish");
}

TEST(Settings, AfterDamageACopyWaitsForAnAnswer)
{
    for (const bool isWanted : {true, false}) {
        TestFolder folder;
        const std::string path = GetFolders().settings + "/settings.txt";
        // Plays a new start after damage to the first place where the given text is found.
        // "nothing" is not found, so the file stays whole.
        const auto startWith = [&](const char* damage) {
            std::string file = *ReadFile(path);
            if (const size_t at = file.find(damage); at != file.npos)
                file[at] = '?';
            ASSERT_TRUE(WriteFile(path, file));
            ReopenStoredSettings();
        };
        Settings& settings = StoredSettings();
        settings.SetInt("coins", 3402);
        settings.SetInt("level", 1);
        settings.Save();
        // A start without damage comes first, so that a good copy exists before the file is
        // harmed.
        startWith("nothing");
        EXPECT_FALSE(IsSettingsCopyOffered());
        settings.SetInt("level", 2);
        settings.Save();
        startWith("coins");
        EXPECT_FALSE(settings.Has("coins"));
        settings.SetInt("coin", 1);
        settings.Save();
        startWith("coin"); // damaged again before the player has answered the offer
        startWith("nothing");
        // Neither the second damage nor a clean start may withdraw the offer or replace the copy
        // by the poorer values.
        EXPECT_TRUE(IsSettingsCopyOffered());
        settings.SetInt("coins", 100); // the player has started from scratch meanwhile
        settings.Save();
        if (isWanted)
            TakeSettingsCopy([](const Settings&) {});
        else
            RefuseSettingsCopy();
        EXPECT_FALSE(IsSettingsCopyOffered());
        ReopenStoredSettings();
        // Taking the copy brings 3402 back over the newer 100, refusing it keeps 100, and either
        // must outlast a new start.
        EXPECT_EQ(settings.GetInt("coins"), isWanted ? 3402 : 100);
        EXPECT_EQ(settings.GetInt("level"), 2) << "undamaged values must stay";
    }
}

TEST(Settings, AnEmptyOrMissingFileBesideACopyIsDamage)
{
    for (const bool isThere : {true, false}) {
        TestFolder folder;
        const std::string path = GetFolders().settings + "/settings.txt";
        const auto lose = [&] {
            ASSERT_TRUE(isThere ? WriteFile(path, "") : DeleteFile(path));
            ReopenStoredSettings();
        };
        lose();
        EXPECT_FALSE(IsSettingsCopyOffered()) << "there is no copy at the very first start";
        Settings& settings = StoredSettings();
        settings.SetInt("coins", 3402);
        settings.Save();
        // This start finds the file intact. Only then is it lost, so there is a copy to offer.
        ReopenStoredSettings();
        lose();
        EXPECT_TRUE(IsSettingsCopyOffered());
        settings.SetInt("coins", 120);
        settings.Save();
        ReopenStoredSettings();
        EXPECT_TRUE(IsSettingsCopyOffered()) << "the copy must be offered until the player has answered";
        TakeSettingsCopy([](const Settings&) {});
        EXPECT_EQ(settings.GetInt("coins"), 3402);

        settings.EraseAll();
        settings.Save();
        // Renews the copy from the emptied settings, so that the old coins are not offered again.
        CopySettingsAnew();
        lose();
        EXPECT_FALSE(IsSettingsCopyOffered()) << "no copy may be offered after everything was deleted on purpose";
    }
}

// Kills a program that saves all the time. The file must contain what Save confirmed, and no half-written values.
TEST(Settings, SurviveKilling)
{
    TestFolder folder;
    std::string path = folder / "settings";
    int confirmed = 0;
    for (int round = 0; round < 40; round++) {
        int pipeEnds[2];
        ASSERT_EQ(pipe(pipeEnds), 0);
        pid_t child = fork();
        if (child == 0) {
            // The child never leaves this block except by _exit or the kill, so it does not run on
            // into the test or delete the folder.
            Settings settings(path);
            for (int i = settings.GetInt("first") + 1;; i++) {
                settings.SetInt("first", i);
                // The length changes from save to save, between 0 and 49,000, and is stored
                // between two equal numbers. A mix of two saves would show as a mismatch.
                settings.SetText("text", std::string(size_t(i % 50) * 1000, 'x'));
                settings.SetInt("last", i);
                // The number is reported only after Save has succeeded, so each number in the pipe
                // is a promise that the file must keep.
                if (!settings.Save() || write(pipeEnds[1], &i, sizeof i) != sizeof i)
                    _exit(1);
            }
        }
        // The parent must close its own writing end, or the reading loop below would wait forever
        // instead of seeing the end of the pipe.
        close(pipeEnds[1]);
        // Waits for the first save, then kills the program at some moment during the next ones.
        ASSERT_EQ(read(pipeEnds[0], &confirmed, sizeof confirmed), ssize_t(sizeof confirmed));
        // The wait differs from round to round and stays below 5000 microseconds: round 30 gives
        // 5130 % 5000 = 130.
        std::this_thread::sleep_for(std::chrono::microseconds(round * 171 % 5000));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        // Reads what the child still reported before it died, so that confirmed ends as the last
        // number.
        while (read(pipeEnds[0], &confirmed, sizeof confirmed) > 0) {
        }
        close(pipeEnds[0]);

        Settings settings(path);
        int first = settings.GetInt("first");
        // The kill can fall between a finished save and its report, so the file may be one ahead,
        // but never behind.
        ASSERT_TRUE(first == confirmed || first == confirmed + 1) << first << " after " << confirmed;
        ASSERT_EQ(settings.GetInt("last"), first);
        ASSERT_EQ(settings.ViewText("text").size(), size_t(first % 50) * 1000);
        ASSERT_FALSE(FileExists(path + ".damaged"));
    }
    // A kill in the middle of a save may leave a temporary file. After the cleanup only the
    // settings file may remain.
    RemoveLeftovers(folder.path);
    EXPECT_EQ(ListFiles(folder.path).size(), 1u);
}
