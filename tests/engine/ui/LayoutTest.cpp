/*
 * Builds small trees of interface elements in code and compares their edges, sizes and screen
 * points with expected numbers. Many checks follow a change without a frame in between, because
 * the layout has to be current whenever it is asked for. Others run frames first, where listeners,
 * cameras or drawing are involved. Edges turns a place into a short text, so that one comparison
 * covers all four sides. Where a test fits no other screen, its numbers rest on one of 600 by
 * 1000.
 */
#include "engine/ui/Layout.h"

#include "engine/ui/CardGroups.h"
#include "engine/ui/Label.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/SizeWatch.h"
#include "engine/ui/Slider.h"
#include "engine/view/Camera.h"
#include "tests/Allocations.h"
#include "tests/engine/ui/Screens.h"

using namespace engine;
using namespace test;

namespace {

class LayoutTest : public ScreenTest {
protected:
    template<class Group> Ref<Group> MakeGroup(const char* name, Vec2 size, Ref<Object> parent = {})
    {
        return Box(name, {}, size, parent)->GetObject().Add<Group>();
    }
    static void Stretch(const Component& element, Vec2 from, Vec2 to)
    {
        // A copy is changed and then set as a whole, so the pivot and the other values stay as
        // they were. The element must already have a shape. Anchors are fractions of the parent's
        // size.
        RectShape shape = *element.GetTransform().Shape();
        shape.anchorMin = from;
        shape.anchorMax = to;
        element.GetTransform().SetShape(shape);
    }
    /// Returns the edges of an element inside its parent: left, top, right, bottom.
    static std::string Edges(const Component& element)
    {
        const Rect rect = element.GetTransform().LocalRect(),
                   parent = element.GetObject().Parent()->transform.LocalRect();
        const Vec2 place = element.GetTransform().LocalPosition().XY();
        auto text = [](float value) { return std::to_string(int(std::round(value))); };
        // y grows upwards, but top and bottom are counted downwards from the parent's upper edge,
        // so the place is subtracted from parent.Top(). Rounding hides small errors of the floats.
        return text(place.x + rect.x - parent.x) + " " + text(parent.Top() - place.y - rect.Top()) + " " +
               text(place.x + rect.Right() - parent.x) + " " + text(parent.Top() - place.y - rect.y);
    }
};

} // namespace

TEST_F(LayoutTest, GroupsPlaceWhatIsActiveInOrderAndAtOnce)
{
    Ref<VerticalGroup> column = MakeGroup<VerticalGroup>("column", {300, 500});
    // The order is left, right, top, bottom: the first element starts 10 from the left and 30 from
    // the top, and with Align::End it ends at 300 - 20 = 280.
    column->padding = {10, 20, 30, 40};
    column->spacing = 5;
    Ref<Image> a = Box("a", {}, {100, 50}, &column->GetObject()), b = Box("b", {}, {60, 70}, &column->GetObject());
    EXPECT_EQ(Edges(*a), "10 30 110 80");
    EXPECT_EQ(Edges(*b), "10 85 70 155");
    b->GetObject().SetSiblingIndex(0);
    // Now b comes first and takes 30 to 100, so a starts at 100 + 5 = 105.
    EXPECT_EQ(Edges(*a), "10 105 110 155") << "a new order must count at once, without a frame";
    b->GetObject().SetActive(false);
    EXPECT_EQ(Edges(*a), "10 30 110 80");
    column->horizontal = Align::End;
    column->vertical = Align::Middle;
    a->GetTransform().SetSize({100, 30});
    // The padding leaves 500 - 30 - 40 = 430 units of height. An element of 30 in their middle
    // starts at 30 + (430 - 30) / 2 = 230.
    EXPECT_EQ(Edges(*a), "180 230 280 260");
    Destroy(Ref<Object>(&a->GetObject()));
    b->GetObject().SetActive(true);
    EXPECT_EQ(Edges(*b), "220 210 280 280") << "a destroyed element must not take up room";
}

TEST_F(LayoutTest, StretchedElementsShareTheRoom)
{
    Ref<HorizontalGroup> row = MakeGroup<HorizontalGroup>("row", {300, 100});
    Ref<Image> a = Box("a", {}, {50, 50}, &row->GetObject()), b = Box("b", {}, {0, 0}, &row->GetObject()),
               c = Box("c", {}, {0, 10}, &row->GetObject());
    Stretch(*b, {0, 0}, {1, 1});
    // Both vertical anchors are 1, so c shares in the width but keeps its height of 10. Beside a,
    // 250 units remain, which makes 125 each for b and c.
    Stretch(*c, {0, 1}, {1, 1});
    EXPECT_EQ(Edges(*a), "0 0 50 50");
    EXPECT_EQ(Edges(*b), "50 0 175 100");
    EXPECT_EQ(Edges(*c), "175 0 300 10");
    row->GetTransform().SetSize({500, 200});
    EXPECT_EQ(Edges(*b), "50 0 275 200");
}

TEST_F(LayoutTest, SizesFollowTheContentThroughAllLevels)
{
    Ref<Object> parent;
    std::vector<Ref<VerticalGroup>> groups;
    for (int depth = 0; depth < 40; ++depth) {
        groups.push_back(MakeGroup<VerticalGroup>("group", {300, 0}, parent));
        // One unit above and one below: 40 levels add 80 to the height of the text, which is 25
        // for one line and 50 for two.
        groups.back()->padding = {0, 0, 1, 1};
        groups.back()->GetObject().Add<SizeFitter>();
        parent = &groups.back()->GetObject();
    }
    Ref<Object> text = CreateObject("text", parent);
    // Anchored to both sides, the text is as wide as its group, so a longer one has to wrap at 300
    // units.
    text->transform.SetShape({{0, 1}, {1, 1}, {0.5f, 1}, {}, {}});
    Ref<Label> label = text->Add<Label>();
    text->Add<SizeFitter>();
    label->size = 20;
    label->SetText("one line");
    EXPECT_EQ(groups[0]->GetTransform().Size().y, 80 + 25);
    label->SetText("so many words that they need the room of a second line");
    EXPECT_EQ(groups[0]->GetTransform().Size().y, 80 + 50);
    // The outermost group is now 130 high, so its child lies between 1 and 129.
    EXPECT_EQ(Edges(*groups[1]), "0 1 300 129");
}

TEST_F(LayoutTest, APlaysDisplayAllocatesNothing)
{
    Ref<VerticalGroup> column = MakeGroup<VerticalGroup>("column", {300, 500});
    Ref<Slider> time = Box("time", {}, {100, 50}, &column->GetObject())->GetObject().Add<Slider>();
    Ref<Image> health = Box("health", {}, {100, 50}, &column->GetObject());
    Ref<Object> score = CreateObject("score", &column->GetObject());
    Ref<Label> label = score->Add<Label>();
    score->Add<SizeFitter>();
    DrawList list;
    auto play = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            char text[16];
            // The number stays between 1000 and 1899 and so fits the array. The text is passed
            // with its length from there, so that the test itself needs no string on the heap.
            label->SetText({text, size_t(std::snprintf(text, sizeof text, "%d", 1000 + i * 37 % 900))});
            health->fillAmount = float(i % 10) / 10;
            // Hiding the element in every seventh frame changes what the column has to place.
            health->GetObject().SetActive(i % 7 != 0);
            time->SetValue(float(i % 100) / 100);
            test::Frames();
            list.Clear();
            canvas->Draw(list, nullptr);
        }
    };
    test::Frames(1, 11); // frees the objects that earlier tests destroyed
    // A first run lets buffers and caches grow. The second one repeats exactly the same values, so
    // it should need nothing new.
    play(100);
    const size_t before = AllocationCount();
    play(100);
    EXPECT_EQ(AllocationCount() - before, 0u);
}

TEST_F(LayoutTest, CanvasUnitsFollowTheWidthOrTheHeight)
{
    Ref<CanvasScaler> scaler = canvas->GetObject().Add<CanvasScaler>();
    struct Case {
        float match, factor, width, height;
    };
    Screen::Fit(540, 1080);
    // By width, the factor is 540 / 1080 = 0.5, by height 1080 / 1920 = 0.5625. Halfway between,
    // it is their geometric mean, the root of 0.5 * 0.5625, about 0.53033. The canvas has the
    // screen's size divided by the factor, for example 540 / 0.5625 = 960.
    for (Case c : {Case{0, 0.5f, 1080, 2160}, Case{1, 0.5625f, 960, 1920}, Case{0.5f, 0.53033f, 1018.2f, 2036.5f}}) {
        scaler->match = c.match;
        Canvas::LayoutNow();
        EXPECT_NEAR(canvas->ScaleFactor(), c.factor, 1e-5f);
        EXPECT_NEAR(canvas->GetTransform().Size().x, c.width, 0.1f);
        EXPECT_NEAR(canvas->GetTransform().Size().y, c.height, 0.1f);
        EXPECT_EQ(canvas->PixelRect().Size(), Vec2(540, 1080));
    }
    Ref<Image> corner = Box("corner", {}, {10, 10});
    Stretch(*corner, {1, 1}, {1, 1});
    // The canvas is still about 1018 by 2036 units large here, but the point must come out in
    // pixels.
    Vec2 point = Canvas::ScreenPoint(corner->GetObject());
    EXPECT_NEAR(point.x, 540, 0.01f);
    EXPECT_NEAR(point.y, 1080, 0.01f);
}

TEST_F(LayoutTest, WhoHasMeasuredAnElementHearsOfItsNewSize)
{
    Ref<Image> panel = Box("panel", {}, {0, 0});
    // The panel takes half the width: 300 on a screen of 600, and 350 once the screen is 700 wide.
    Stretch(*panel, {0, 0}, {0.5f, 1});
    std::vector<float> widths;
    SizeWatch::Of(panel->GetObject()).Add(panel, [&] { widths.push_back(panel->GetTransform().Size().x); });
    auto measured = [&] {
        Frames(2);
        // Hands over the widths and leaves the list empty, so the next check sees just the calls
        // made since this one.
        return std::exchange(widths, {});
    };
    EXPECT_EQ(measured(), (std::vector<float>{300})) << "listeners must be called before the element is first drawn";
    Screen::Fit(700, 1000);
    EXPECT_EQ(measured(), (std::vector<float>{350}));
    panel->GetObject().SetActive(false);
    Screen::Fit(600, 1000);
    EXPECT_EQ(measured(), (std::vector<float>{}));
    panel->GetObject().SetActive(true);
    EXPECT_EQ(measured(), (std::vector<float>{300})) << "the screen's size has changed while the element was hidden";
}

TEST_F(LayoutTest, CameraCanvasesFillTheViewAndAreTouchedThroughIt)
{
    Ref<Camera> camera = CreateObject("camera")->Add<Camera>();
    // A size of 5 shows 10 world units of height, which are 1000 units of the canvas. The box lies
    // 400 above the middle, so it is 4 above the camera's 20, at 24, and on the screen at 500 +
    // 400 = 900.
    camera->size = 5;
    camera->GetTransform().SetPosition({100, 20, -10});
    canvas->kind = CanvasKind::Camera;
    Ref<Image> box = Box("box", {0, 400}, {100, 100});
    Frames();
    EXPECT_NEAR(canvas->GetTransform().Size().y, 1000, 0.01f);
    EXPECT_NEAR(box->GetTransform().Position().x, 100, 1e-4f);
    EXPECT_NEAR(box->GetTransform().Position().y, 24, 1e-4f);
    EXPECT_NEAR(Canvas::ScreenPoint(box->GetObject()).y, 900, 0.01f);
    EXPECT_EQ(UiHits({300, 900}).size(), 1u);
    EXPECT_TRUE(UiHits({300, 500}).empty());
}

TEST_F(LayoutTest, CardsUseTheBreadthThatThereIs)
{
    Ref<CardRows> group = MakeGroup<CardRows>("group", {640, 500});
    group->leastWidth = 200;
    group->spacing = 20;
    std::vector<Ref<Image>> cards;
    for (int i = 0; i < 6; ++i) {
        cards.push_back(Box("card", {}, {0, 50}, &group->GetObject()));
        Stretch(*cards.back(), {0, 1}, {1, 1});
        cards.back()->GetTransform().SetSize({0, 50});
    }
    group->across = {&cards[0]->GetObject()};
    EXPECT_EQ(Edges(*cards[0]), "0 0 640 50") << "an element of `across` must have its own row";
    // Three cards need 3 * 200 + 2 * 20 = 640, which just fits. The two in the first row get (640
    // - 20) / 2 = 310 each.
    EXPECT_EQ(Edges(*cards[1]), "0 70 310 120") << "five cards in rows of up to three: the first row must have two";
    EXPECT_EQ(Edges(*cards[2]), "330 70 640 120");
    EXPECT_EQ(Edges(*cards[5]), "440 140 640 190");
    // The argument 1 asks for the height: three rows of 50 and two gaps of 20.
    EXPECT_EQ(group->ContentSize(1), 190);
    group->GetTransform().SetSize({300, 500});
    // Two cards side by side would need 420. In one column, five cards and their gaps stand above
    // the last: 5 * 70 = 350.
    EXPECT_EQ(Edges(*cards[5]), "0 350 300 400") << "in a narrow group, the cards must form one column";
}

TEST_F(LayoutTest, ColumnsOfCardsAreAboutEquallyHigh)
{
    Ref<CardColumns> group = MakeGroup<CardColumns>("group", {420, 500});
    group->leastWidth = 200;
    group->spacing = 20;
    std::vector<Ref<Image>> cards;
    for (float height : {50, 100, 60, 80}) {
        cards.push_back(Box("card", {}, {0, height}, &group->GetObject()));
        Stretch(*cards.back(), {0, 1}, {1, 1});
        cards.back()->GetTransform().SetSize({0, height});
    }
    // The cards keep their order, so the columns are 50 + 20 + 100 = 170 and 60 + 20 + 80 = 160
    // high. A break after the first or the third card would make the higher column 280 or 250.
    EXPECT_EQ(Edges(*cards[1]), "0 70 200 170");
    EXPECT_EQ(Edges(*cards[2]), "220 0 420 60");
    EXPECT_EQ(Edges(*cards[3]), "220 80 420 160");
    EXPECT_EQ(group->ContentSize(1), 170);
    group->GetTransform().SetSize({300, 500});
    // In a single column, 50 + 100 + 60 and three gaps of 20 stand above the last card.
    EXPECT_EQ(Edges(*cards[3]), "0 270 300 350");
    EXPECT_EQ(group->ContentSize(1), 350);
}
