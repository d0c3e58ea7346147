/*
 * Checks how the profile tells its displays about changes and how rows of scores are boiled down
 * to a player's statistics. The displays write what they hear into the shared notes, so one text
 * shows who was told and in which order. The statistics are built from rows parsed from JSON and
 * take song names from the catalog.
 */
#include "engine/base/Json.h"
#include "engine/object/RecordJson.h"
#include "game/levels/SongCatalog.h"
#include "game/menus/profile/PlayerStatisticsSummary.h"
#include "game/progress/PlayerInfoController.h"
#include "tests/game/levels/TestLevels.h"

using namespace engine;
using namespace rvx;
using namespace test;

using Profile = LevelTest;

namespace {

class CoinDisplay : public Component, public IPlayerInfoDisplay {
public:
    void Describe(Describer&);
    // Can destroy another display in the middle of a round, so that the set of displays changes
    // while they are being told.
    void UpdateCoinInfo() override
    {
        Notes().push_back(Name() + ":coins");
        if (next)
            DestroyNow(&next->GetObject());
    }
    void UpdateInfo() override { Notes().push_back(Name() + ":info"); }
    Ref<CoinDisplay> next;
};
DESCRIBE(CoinDisplay) {}

PlayerInfoRowData Row(const std::string& id, int score)
{
    PlayerInfoRowData row;
    FromJson(*Json::Parse(R"({"playerId":")" + id + R"(","score":)" + std::to_string(score) + "}"), row);
    return row;
}

} // namespace

TEST_F(Profile, DisplaysHearOfCoinsWhileTheyLive)
{
    PlayerInfoController& profile = PlayerInfoController::Instance();
    Ref<CoinDisplay> a = CreateObject("a")->Add<CoinDisplay>(), b = CreateObject("b")->Add<CoinDisplay>(),
                     c = CreateObject("c")->Add<CoinDisplay>();
    // Display a is registered twice but must be told once per round.
    for (const auto& display : {a, b, a, c})
        profile.Register(display);
    profile.UpdatePlayerCoin();
    EXPECT_EQ(TakeNotes(), "a:coins b:coins c:coins");
    // Display a is told first and destroys b before its turn, so a and c are left to be heard.
    a->next = b;
    profile.UpdatePlayerCoin();
    EXPECT_EQ(TakeNotes(), "a:coins c:coins");
    profile.Unregister(a);
    profile.UpdatePlayerInfo();
    EXPECT_EQ(TakeNotes(), "c:info");
}

TEST_F(Profile, StatisticsTakeTheBestRows)
{
    Make({"my_song:w0"});
    SongCatalog::ins->listSong[0]->songName = "My Song";
    // The id my_song has an underscore of its own, so its key can't be split at the last one. The
    // row 7_x must count for nothing despite its 999, and the row without an id competes for the
    // total, where 80 beats 70.
    const std::vector<PlayerInfoRowData> rows = {Row("MaxPPOfSong_my_song", 120),
                                                 Row("maxppofsong_other", 90),
                                                 Row("FavoriteSong_gone_song", 3),
                                                 Row("TotalPP_", 70),
                                                 Row("7_x", 999),
                                                 Row("", 80)};
    PlayerStatisticsSummary summary(rows);
    EXPECT_EQ(summary.maxPP, 120);
    EXPECT_EQ(summary.maxPPSongName, "My Song");
    EXPECT_EQ(summary.favoriteSongPlayCount, 3);
    EXPECT_EQ(summary.favoriteSongName, "???");
    EXPECT_EQ(summary.totalPP, 80);

    // The -1 tells a player without rows apart from one whose best is 0 points.
    PlayerStatisticsSummary none({});
    EXPECT_EQ(none.maxPP, -1);
    EXPECT_EQ(none.favoriteSongName, "???");
}
