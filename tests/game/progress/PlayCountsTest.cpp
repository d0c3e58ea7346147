/*
 * Checks how often each song was played, as counted by PlayerInfoController and kept in a file. If
 * that file can't be written, the counts must survive in the stored settings until it can.
 */
#include "engine/base/Files.h"
#include "game/progress/PlayerInfoController.h"
#include "tests/engine/base/TestFolder.h"

using namespace engine;
using namespace rvx;

TEST(PlayCounts, SongsAreCountedInTheOrderOfTheirFirstPlay)
{
    TestFolder folder;
    EXPECT_FALSE(PlayerInfoController::GetSongPlayMost());
    for (const char* song : {"b", "a", "a", "c", "b"})
        PlayerInfoController::CountTimePlaySong(song);
    std::string counts;
    for (const PlayerPPData& song : PlayerInfoController::GetNumTimePlaySongData().listPlayerPP)
        counts += song.songId + std::to_string(song.pp);
    // Songs stand in the order of their first play, not sorted by count.
    EXPECT_EQ(counts, "b2a2c1");
    // "a" and "b" both have two plays. The song that was played first wins.
    EXPECT_EQ(PlayerInfoController::GetSongPlayMost()->songId, "b");
    EXPECT_TRUE(FileExists(GetFolders().persistent + "/PlayerInfo1_NumTimePlaySongData.dat"));
}

TEST(PlayCounts, PlaysCountEvenIfTheFileCannotBeWritten)
{
    TestFolder folder;
    const std::string file = GetFolders().persistent + "/PlayerInfo1_NumTimePlaySongData.dat";
    const auto count = [] {
        PlayerInfoController::CountTimePlaySong("a");
        StoredSettings().Save();
        ReopenStoredSettings(); // as at the next start
        return PlayerInfoController::GetSongPlayMost().value_or(PlayerPPData()).pp;
    };
    EXPECT_EQ(count(), 1);
    ASSERT_TRUE(MoveFile(file, file + ".old"));
    // A folder with the name of the file makes every attempt to write the file fail.
    ASSERT_TRUE(CreateFolder(file + "/in-the-way"));
    ASSERT_EQ(count(), 1) << "must count anew, because the earlier plays are in the file that was moved away";
    // This count must have come from the settings, because the file is still blocked.
    EXPECT_EQ(count(), 2);
    ASSERT_TRUE(DeleteFolder(file));
    EXPECT_EQ(count(), 3);
    EXPECT_TRUE(FileExists(file));
    // Once the file is written, the spare copy must be gone.
    EXPECT_FALSE(StoredSettings().Has("unwritten_file_PlayerInfo1_NumTimePlaySongData"));
}
