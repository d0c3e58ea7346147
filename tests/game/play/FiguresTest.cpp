// Draws the singers in every pose into the build folder (figures-pip.png, ...), and checks that the poses differ.
#include "engine/base/BuildFolders.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Resources.h"
#include "engine/view/Camera.h"
#include "engine/view/Display.h"
#include "engine/view/Screen.h"
#include "tests/engine/scene/Parts.h"

using namespace engine;
using namespace test;

namespace {

struct Moment {
    const char* pose; ///< a trigger of the animator, or a state if there is no such trigger
    float seconds;
};

// The list fills the grid of 6 by 3 cells exactly, so a nineteenth entry needs another row. The
// first entry is the pose at rest that the others are compared with, and must stay first.
constexpr Moment Moments[] = {
    {"", 0},
    {"Sing0", 0.2f},
    {"Sing1", 0.2f},
    {"Sing2", 0.2f},
    {"Sing3", 0.2f},
    {"SingLongStart0", 0.2f},
    {"SingLongStart1", 0.2f},
    {"SingLongStart2", 0.2f},
    {"SingLongStart3", 0.2f},
    {"MissNote0", 0.25f},
    {"Hey", 0.4f},
    {"Blink", 0.05f},
    {"danceLeft", 0.06f},
    {"danceLeft", 0.25f},
    {"danceLeft", 0.5f},
    {"danceRight", 0.06f},
    {"danceRight", 0.25f},
    {"danceRight", 0.5f},
};
constexpr int Columns = 6, Rows = 3, CellWidth = 320, CellHeight = 360;
constexpr float Unit = 70; ///< pixels per world unit

class FiguresTest : public WorldTest, public testing::WithParamInterface<const char*> {
protected:
    FiguresTest()
    {
        Resources::SetFolder(ContentFolder());
        display =
            std::move(*Display::Open({.width = Columns * CellWidth, .height = Rows * CellHeight, .offscreen = true}));
        Ref<Camera> camera = CreateObject("Camera")->Add<Camera>();
        // Half the height of the view in world units: 1080 / 70 / 2 is about 7.7, which makes one
        // unit 70 pixels of the display.
        camera->size = Rows * CellHeight / Unit / 2;
        camera->clearColor = {0.2f, 0.24f, 0.4f, 1};
    }
    ~FiguresTest() override
    {
        // The figures must go while the display still exists, and members are destroyed only after
        // this body has run.
        World::Get().SwitchScene("Next", [] {});
        Frames();
        Screen::Fit(540, 960);
    }

    void Place(size_t cell)
    {
        Ref<Object> figure = Instantiate(Resources::Template(std::string("cast/") + GetParam()));
        // Cells count from the top left, but the world's origin is the middle of the picture. Cell
        // 7 is in column 1 and row 1, so its figure stands at x = 480 - 960 = -480 and y = 540 -
        // 720 + 20 = -160 pixels, 20 above the cell's lower edge.
        float x = (float(cell % Columns) + 0.5f) * CellWidth - Columns * CellWidth / 2.0f;
        float y = Rows * CellHeight / 2.0f - float(cell / Columns + 1) * CellHeight + 20;
        figure->transform.SetLocalPosition({x / Unit, y / Unit, 0});

        Ref<Animator> animator = figure->Get<Animator>();
        animator->speed = 0;
        animator->Update(0);
        if (animator->HasParameter(Moments[cell].pose))
            animator->SetTrigger(Moments[cell].pose);
        else
            animator->Play(Moments[cell].pose);
        // Rounds up to whole steps: 0.06 seconds takes 4 steps, and 0 takes none.
        for (float time = 0; time < Moments[cell].seconds; time += 1 / 60.0f)
            animator->Update(1 / 60.0f);
    }

    /// Returns how many pixels of the cell differ from the first cell.
    static int Difference(const Bitmap& picture, size_t cell)
    {
        int left = int(cell % Columns) * CellWidth, down = int(cell / Columns) * CellHeight, count = 0;
        // The picture's y counts from the bottom, so the first cell has y from 720 to 1079. For
        // cell 7, (x, y) is compared with (320 + x, y - 360).
        for (int y = (Rows - 1) * CellHeight; y < Rows * CellHeight; ++y)
            for (int x = 0; x < CellWidth; ++x)
                count += picture.At(left + x, y - down) != picture.At(x, y);
        return count;
    }

    std::unique_ptr<Display> display;
};

} // namespace

TEST_P(FiguresTest, HasAllPoses)
{
    for (size_t cell = 0; cell < std::size(Moments); ++cell)
        Place(cell);
    Frames(2);
    Bitmap picture = display->ReadScreen();
    EXPECT_TRUE(picture.WritePng(std::string(BuildFolder() + "/figures-") + GetParam() + ".png"));
    for (size_t cell = 1; cell < std::size(Moments); ++cell)
        EXPECT_GT(Difference(picture, cell), 60) << Moments[cell].pose << " looks like the pose at rest";
}

// Each name picks the template, the picture's file and the name of the test, in which GoogleTest
// allows only letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(Cast, FiguresTest, testing::Values("pip", "bram", "odette", "juno", "tamsin", "gale"),
                         [](const auto& info) { return std::string(info.param); });
