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
    EXPECT_EQ(counts, "b2a2c1");
    EXPECT_EQ(PlayerInfoController::GetSongPlayMost()->songId, "b");
    EXPECT_TRUE(FileExists(GetFolders().persistent + "/PlayerInfo1_NumTimePlaySongData.dat"));
}
