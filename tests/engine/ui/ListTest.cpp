/*
 * Scrolls a list whose rows come from a small source and checks which records its views show,
 * where it stands and how many views exist. The list asks RowSource for the number and heights of
 * rows and for a view of each row it needs; the source takes that view from the list and writes
 * the record into it. Shown reads those records back. Most positions can be added up from the row
 * heights, with 500 units in view.
 */
#include "engine/ui/List.h"

#include "engine/object/Describe.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "tests/engine/ui/Screens.h"

using namespace engine;
using namespace test;

namespace {

class Row : public CellView {
public:
    void Describe(Describer&);
    // Leaves a note, so a test can tell which rows were refreshed and in which order.
    void RefreshCellView() override { Notes().push_back(std::to_string(record)); }
    int record = -1;
};
DESCRIBE(Row) { BASES(CellView) }

class RowSource : public Component, public ListSource {
public:
    void Describe(Describer&);
    int GetNumberOfCells(List&) override { return count; }
    float GetCellViewSize(List&, int data) override { return data == 2 ? 200 : 100; }
    Ref<CellView> GetCellView(List& list, int data, int) override
    {
        Ref<Row> row = list.Take(original).As<Row>();
        // The view may have been used for another row, so its record is overwritten. It is not
        // refreshed here, which keeps the notes free for the refreshes that a test asks for.
        row->record = data;
        return row;
    }
    int count = 20;
    Ref<CellView> original;
};
DESCRIBE(RowSource) {}

/// Creates a list of 500 units height in the middle of the screen. Its rows are 100 units high, only the third one has
/// 200.
class ListTest : public ScreenTest {
protected:
    ListTest()
    {
        Ref<Object> frame = &Box("frame", {}, {400, 500})->GetObject();
        Ref<Object> rows = CreateObject("rows", frame);
        // The content is as wide as the frame and hangs from its upper edge, so it grows
        // downwards.
        rows->transform.SetShape({{0, 1}, {1, 1}, {0.5f, 1}, {}, {}});
        view = frame->Add<ScrollView>();
        view->content = rows;
        list = frame->Add<List>();
        source = CreateObject("source")->Add<RowSource>();
        source->original = World::Get().CreateDetached("row")->Add<Row>();
    }

    std::string Shown() const
    {
        std::string all;
        // Reads `record`, which the source has set, and not the index that the list keeps, so a
        // view with a stale record would be noticed.
        for (int i = list->FirstVisible(); i <= list->LastVisible(); ++i)
            all += (all.empty() ? "" : " ") + std::to_string(list->ViewOf(i).As<Row>()->record);
        return all;
    }
    // Counts the views in use as well as those that wait to be used again, since both are children
    // of the content.
    size_t Copies() const { return view->content->ChildCount(); }

    Ref<ScrollView> view;
    Ref<List> list;
    Ref<RowSource> source;
};

} // namespace

TEST_F(ListTest, HasOnlyTheRowsInViewAndUsesThemAgain)
{
    source->count = 10000;
    list->SetSource(source);
    EXPECT_EQ(Shown(), "0 1 2 3") << "the rows must exist at once, without a frame";
    // The last row asked for is 9989, which starts at 999000. The list can scroll to 1000100 - 500
    // = 999600, so each of these rows can reach the upper edge.
    for (int row = 0; row < 9990; row += 7) {
        list->JumpTo(row);
        EXPECT_EQ(list->FirstVisible(), row);
        EXPECT_EQ(list->ViewOf(row)->dataIndex, row);
    }
    EXPECT_LE(Copies(), 6u);
    EXPECT_EQ(view->content->transform.Size().y, 1000100);
}

TEST_F(ListTest, JumpsEndAtTheEnds)
{
    list->SetSource(source);
    struct Case {
        int row;
        float listOffset, cellOffset, position;
    };
    // The 20 rows are 2100 high, so positions end at 1600. Row 10 starts at 1100; with both
    // offsets 1, its lower edge, 1200, meets that of the list: 1200 - 500 = 700. Row 2 starts at
    // 200, and half of its 200 units lead to 300.
    for (Case c :
         {Case{-1, 0, 0, 0}, Case{3, 0, 0, 400}, Case{99, 0, 0, 1600}, Case{10, 1, 1, 700}, Case{2, 0, 0.5f, 300}}) {
        list->JumpTo(c.row, c.listOffset, c.cellOffset);
        EXPECT_FLOAT_EQ(list->ScrollPosition(), c.position) << c.row;
    }
    bool done = false;
    // Starts from 300, where the last case has left the list. After 15 frames, half of the time is
    // over, which leaves 150; 35 frames are more than the whole jump takes.
    list->JumpTo(0, 0, 0, true, Ease::Linear, 0.5f, [&] { done = true; });
    Frames(15);
    EXPECT_FALSE(done);
    EXPECT_NEAR(list->ScrollPosition(), 150, 15);
    Frames(20);
    EXPECT_TRUE(done);
    EXPECT_EQ(list->ScrollPosition(), 0);

    // An empty list must accept a jump to any row and then have no last visible one.
    source->count = 0;
    list->Reload();
    list->JumpTo(5);
    EXPECT_EQ(list->LastVisible(), -1);
}

TEST_F(ListTest, WorksWhileHiddenAndKeepsItsPlace)
{
    Ref<Object> frame = &list->GetObject();
    frame->SetActive(false);
    list->SetSource(source);
    list->JumpTo(8);
    // Row 8 starts at 900, and five rows of 100 fill the view.
    EXPECT_EQ(Shown(), "8 9 10 11 12");
    frame->SetActive(true);
    Frames();
    EXPECT_EQ(list->FirstVisible(), 8);
    list->RefreshVisible();
    EXPECT_EQ(TakeNotes(), "8 9 10 11 12");

    source->count = 30;
    list->ReloadKeeping();
    EXPECT_EQ(list->FirstVisible(), 8);
    list->Reload();
    EXPECT_EQ(Shown(), "0 1 2 3");
    // The reload to the top needs four views where five were in use. The spare one goes, and the
    // frames give its destruction time to happen.
    list->DropRecycled();
    Frames();
    EXPECT_EQ(Copies(), 4u);
}

TEST_F(ListTest, FingersScrollItWithSwingAndElasticEnds)
{
    list->SetSource(source);
    std::string states;
    list->scrollingChanged.Add([&](List&, bool moves) { states += moves ? "+" : "-"; });
    Frames();
    Touch(TouchPhase::Began, {300, 500});
    for (int i = 1; i <= 10; ++i)
        Touch(TouchPhase::Moved, {300, 500 + 20.0f * float(i)});
    // The finger moves by 200 in steps of 20, and the first step does not count.
    EXPECT_NEAR(list->ScrollPosition(), 180, 1) << "the list follows only after the finger has moved a little";
    Touch(TouchPhase::Ended, {300, 700});
    Frames(5);
    EXPECT_GT(list->ScrollPosition(), 240) << "the list must go on scrolling by itself";
    Frames(600);
    // The drag and the swing after it must count as one movement, with one start and one stop.
    EXPECT_EQ(states, "+-");

    list->JumpTo(0);
    Touch(TouchPhase::Began, {300, 500});
    Touch(TouchPhase::Moved, {300, 450});
    // The list is at its upper end, so dragging downwards leads to negative positions. This step
    // alone is 200 long, so a list that followed it fully would be beyond -190.
    Touch(TouchPhase::Moved, {300, 250});
    EXPECT_LT(list->ScrollPosition(), -50);
    EXPECT_GT(list->ScrollPosition(), -190) << "beyond its end, the list must move less than the finger";
    Touch(TouchPhase::Ended, {300, 250});
    Frames(60);
    EXPECT_EQ(list->ScrollPosition(), 0);
}

/// After the list has lost a row, the same views show other records. The second click must not press the button of the
/// record that has moved to this place.
TEST_F(ListTest, TheSecondClickOfADoubleClickDoesNotReachTheRowThatMovedUp)
{
    // Both are added to the original before the list takes its first copies, so that each copy has
    // a button.
    source->original->GetObject().Add<Image>();
    source->original->GetObject().Add<Button>();
    list->SetSource(source);
    // Listeners belong to the views, not to the records, so they still act after a view has been
    // given another record.
    for (int row = 0; row < 4; ++row)
        list->ViewOf(row)->Get<Button>()->click.Add([this] {
            --source->count;
            list->ReloadKeeping();
        });
    // The list reaches from 750 down to 250 on the screen, so this point is 150 below its upper
    // edge, in row 1. The tap takes the count from 20 to 19, and the touch right after it must
    // change nothing. The later tap counts again.
    Tap({300, 600});
    Touch(TouchPhase::Began, {300, 600});
    Touch(TouchPhase::Ended, {300, 600});
    EXPECT_EQ(source->count, 19);
    Tap({300, 600});
    EXPECT_EQ(source->count, 18);
}
