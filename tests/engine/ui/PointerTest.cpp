#include "engine/ui/Button.h"
#include "tests/engine/ui/Screens.h"

using namespace engine;
using namespace test;

namespace {

class Pointer : public ScreenTest {
protected:
    Ref<Button> MakeButton(const char* name, Vec2 at, Vec2 size, Ref<Object> parent = {})
    {
        Ref<Button> button = Box(name, at, size, parent)->GetObject().Add<Button>();
        button->click.Add([name] { Notes().push_back(name); });
        return button;
    }
};

} // namespace

TEST_F(Pointer, ATapIsDownAndUpOnOneElement)
{
    MakeButton("left", {-150, 0}, {200, 200});
    MakeButton("right", {150, 0}, {200, 200});
    Frames();
    struct Case {
        Vec2 down, up;
        const char* clicked;
    };
    for (Case c :
         {Case{{150, 500}, {150, 500}, "left"}, Case{{150, 500}, {200, 550}, "left"}, Case{{150, 500}, {450, 500}, ""},
          Case{{300, 500}, {150, 500}, ""}, Case{{150, 500}, {300, 500}, ""}, Case{{450, 500}, {450, 500}, "right"}}) {
        Touch(TouchPhase::Began, c.down);
        Touch(TouchPhase::Ended, c.up);
        EXPECT_EQ(TakeNotes(), c.clicked) << c.down.x << " to " << c.up.x;
    }
    Touch(TouchPhase::Began, {150, 500});
    Touch(TouchPhase::Cancelled, {150, 500});
    EXPECT_EQ(TakeNotes(), "") << "the system took the finger away";
}
