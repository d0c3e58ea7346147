/*
 * Checks the map of story weeks: the bars that join its nodes, and the state that each node shows
 * before and after the weeks that follow it are unlocked. A test fills the shared song catalogue
 * and the unlocked weeks first, and then builds a map by hand on the fixture's canvas. Helpers
 * turn bars and nodes into short texts, so one comparison covers a whole map and a failure shows
 * what was drawn. Stored progress and the map are checked apart, because the map lags behind until
 * its animation has run.
 */
#include "engine/base/BuildFolders.h"
#include "engine/scene/Resources.h"
#include "engine/ui/Canvas.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/levels/Weeks.h"
#include "game/menus/weeks/WeekProgressionUI.h"
#include "tests/game/levels/TestLevels.h"

#include <fmt/format.h>

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

class WeekNodeTest : public LevelTest {
protected:
    WeekNodeTest()
    {
        Resources::SetFolder(ContentFolder());
        Set(GameConfig::MIN_WEEK_IN_MOD_TO_UNLOCK_FIRST_WEEK, 0);
        canvas = CreateObject("Canvas");
        canvas->Add<Canvas>();
    }

    /// Returns the size and the centre of each drawn line, as in "100x5 at 50 0".
    static std::string Drawn(const LinePathUI& path)
    {
        std::string text;
        for (const Ref<Object>& segment : path.segmentPool.InUseList()) {
            const Vec2 size = segment->transform.Size();
            const Vec3 place = segment->transform.LocalPosition();
            text += fmt::format("{}{}x{} at {} {}", text.empty() ? "" : ", ", size.x, size.y, place.x, place.y);
        }
        return text;
    }

    WeekProgressionUI& OpenMap(int week)
    {
        // The week must be chosen before the map becomes active, because the map takes its first
        // node from it.
        Weeks::ins->currentWeek = week;
        Ref<Object> map = CreateObject("Map", canvas);
        // The map stays inactive until its prefab, container and scroll view are set, so that it
        // doesn't start with empty fields.
        map->SetActive(false);
        map->transform.SetShape({{0, 0}, {1, 1}});
        Ref<Object> nodes = CreateObject("Nodes", map);
        nodes->transform.MakeRect();
        nodes->Add<HorizontalGroup>()->spacing = 100;
        Ref<ScrollView> scroll = map->Add<ScrollView>();
        scroll->content = nodes;
        scroll->horizontal = true;
        Ref<WeekProgressionUI> weeks = map->Add<WeekProgressionUI>();
        weeks->weekItemPrefab = Resources::Template("menu/WeekNode")->Get<WeekProgressionItem>();
        weeks->weekContainer = nodes;
        weeks->scrollRect = scroll;
        map->SetActive(true);
        Frames(3);
        return *weeks;
    }
    /// Returns a letter for each week: . is locked, o is open, x is finished. The selected week is in brackets.
    static std::string Shown(const WeekProgressionUI& map)
    {
        std::string text;
        for (const Ref<WeekProgressionItem>& item : map.weekItems) {
            // The finished icon is tested first, so a week that shows both icons counts as
            // finished. Alpha must be exactly 1: an icon that is still fading is read as open.
            const char state = item->clearIcon->Alpha() == 1 ? 'x' : item->lockIcon->Alpha() == 1 ? '.' : 'o';
            text += item->border->IsActive() ? fmt::format("[{}]", state) : std::string(1, state);
        }
        return text;
    }

    Ref<Object> canvas;
};

} // namespace

TEST_F(WeekNodeTest, LinesAreUprightBars)
{
    // A bar is 5 thick, as long as the distance between its points, and centred between them: from
    // 0 to 100 the centre is at 50. Two equal points still give a 5x5 square, and a single point
    // gives nothing.
    const std::pair<std::vector<Vec3>, const char*> cases[] = {
        {{{0, 0, 0}, {100, 0, 0}}, "100x5 at 50 0"},
        {{{0, 0, 0}, {0, -40, 0}}, "5x40 at 0 -20"},
        {{{7, 7, 0}, {7, 7, 0}}, "5x5 at 7 7"},
        {{{0, 0, 0}, {0, 20, 0}, {60, 20, 0}, {60, 0, 0}}, "5x20 at 0 10, 60x5 at 30 20, 5x20 at 60 10"},
        {{{0, 0, 0}}, ""},
    };
    Ref<LinePathUI> path = CreateObject("Path", canvas)->Add<LinePathUI>();
    path->GetObject().transform.MakeRect();
    path->container = &path->GetObject();
    path->linePrefab = Resources::Template("menu/WeekLine")->Get<Image>();
    for (const auto& [points, drawn] : cases) {
        path->DeleteAllLines();
        for (const Vec3& point : points)
            path->AddPoint(point);
        path->DrawLines();
        EXPECT_EQ(Drawn(*path), drawn);
    }
    // The cases draw 1, 1, 1, 3 and 0 bars on the same path. A new object for each bar would add
    // up to 6 children, so 3 is the largest number needed at one time.
    EXPECT_EQ(path->GetObject().ChildCount(), 3u) << "lines must be used again";
}

TEST_F(WeekNodeTest, TheMapBeginsAtTheCurrentWeekAndFollowsTheStory)
{
    std::vector<std::string> songs;
    for (int week = 0; week < 14; ++week)
        songs.push_back(fmt::format("s{0}:w{0}", week));
    Make(songs);
    WeekRelationship branch;
    branch.weekId = "w3";
    // w3 leads to w5 and w6 but not to its neighbour w4, so the story's order differs from the
    // order of the numbers.
    branch.nextWeeksId = branch.nextWeeksIdCanUnlock = {"w5", "w6"};
    SongCatalog& songCatalog = *SongCatalog::ins;
    songCatalog.songData->weeksRelationships.push_back(branch);
    songCatalog.PrepareListSong(songCatalog.songData);
    ModeChoice::ins->gameMode = GameMode::StoryMode;
    Weeks::ins->UnlockToWeek(3);

    WeekProgressionUI& map = OpenMap(3);
    // The map holds ten nodes from w3 on, so node i shows week 3 + i and w13 has no place.
    EXPECT_EQ(Shown(map), "[o].........");
    const WeekProgressionItem& first = *map.weekItems[0];
    EXPECT_EQ(Drawn(*first.linePaths[0]), "") << "must have no line to the next week, which doesn't follow this one";
    EXPECT_EQ(first.linePaths[1]->pathPoints.size(), 4u);
    EXPECT_EQ(first.linePaths[2]->pathPoints.size(), 4u);
    EXPECT_EQ(Drawn(*map.weekItems[1]->linePaths[0]), "200x4 at 100 104");
    // Week 99 has no node, so the brackets must vanish while the other states stay.
    map.UpdateState(99, 0);
    EXPECT_EQ(Shown(map), "o.........");

    // The week is finished: the weeks that follow it are opened on the map one after another.
    songCatalog.currentSongId = 3;
    SongRun::ins->FinishWeek();
    map.UpdateState(3, 0);
    EXPECT_EQ(Shown(map), "[x].........") << "must stay locked on the map until the animation";
    EXPECT_TRUE(Weeks::ins->IsWeekUnlocked(GameMode::StoryMode, 6));
    map.PlayAnimUnlockNextWeek();
    Frames(60);
    // Nodes 2 and 3 are w5 and w6. Node 1, which is w4, stays locked because w3 doesn't lead
    // there.
    EXPECT_EQ(Shown(map), "[x].oo......");
    EXPECT_EQ(map.weekItems[2]->container->transform.LocalScale().x, 1.1f);
    EXPECT_EQ(first.linePaths[2]->segmentPool.InUseList()[0]->Get<Image>()->color,
              WeekProgressionItem::LineColor(true));

    // Near the end of the story the map is shorter: from w12 on there are just w12 and w13.
    EXPECT_EQ(OpenMap(12).weekItems.size(), 2u);
}
