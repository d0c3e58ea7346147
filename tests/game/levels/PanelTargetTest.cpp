#include "game/levels/PanelTarget.h"

#include "game/levels/SongCatalog.h"
#include "game/levels/Weeks.h"
#include "tests/game/levels/TestLevels.h"

using namespace engine;
using namespace rvx;
using namespace test;

using PanelTarget = LevelTest;

TEST_F(PanelTarget, LeadsToItsWeekAlsoWhenANewOrderWaits)
{
    Set(GameConfig::LIST_MOD_ID_SORTED, std::string());
    Make({"a:w0", "free:w1", "c:w2"});
    SongCatalog::ins->GetSong("free")->isFreePlayOnly =
        true; // so the current list, which is the story's, doesn't contain it
    World::Get().SwitchScene("ModeSelect5", [] {});
    Frames();
    SongCatalog::ins->SetGameMode(GameMode::StoryMode);
    GameConfig::LIST_MOD_ID_SORTED = "w2";
    SongCatalog::ins->TakeNewSongs(SongCatalog::ins->songData);
    ChoosePanelTarget("FreePlay", "w1");
    SongCatalog::ins->UpdateListSong(); // as when the panel of free play opens
    SongCatalog::ins->SetGameMode(GameMode::FreePlay);
    EXPECT_EQ(Ids(SongCatalog::ins->GetWeekSong(Weeks::ins->currentWeek)), "free");
}
