#include "game/levels/WayIn.h"

#include "game/levels/Weeks.h"
#include "tests/game/levels/TestLevels.h"

using namespace engine;
using namespace rvx;
using namespace test;

using WayIn = LevelTest;

TEST_F(WayIn, LeadsToItsWeekAlsoWhenANewOrderWaits)
{
    Set(GameConfig::LIST_MOD_ID_SORTED, std::string());
    LevelController& levels = Make({"a:w0", "free:w1", "c:w2"});
    levels.GetSong("free")->isFreePlayOnly = true; // so the story, which is open behind the banner, doesn't list it
    World::Get().SwitchScene("ModeSelect5", [] {});
    Frames();
    levels.SetGameMode(GameMode::StoryMode);
    GameConfig::LIST_MOD_ID_SORTED = "w2";
    levels.TakeNewSongs(levels.songData);
    LeadTo("FreePlay", "w1");
    levels.UpdateListSong(); // as its panel opens
    levels.SetGameMode(GameMode::FreePlay);
    EXPECT_EQ(Ids(levels.GetWeekSong(Weeks::ins->currentWeek)), "free");
}
