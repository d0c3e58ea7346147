/*
 * Paints on small pictures with two touch brushes, EraseTexture and FillTexture, and checks which
 * pixels change. Make builds a pane whose trigger raises a shared counter, which shows when a
 * brush reports completion. Three tests call PaintAt with pixel coordinates; the last sends a
 * touch through input and camera instead.
 */
#include "game/play/stage/TouchBrush.h"

#include "engine/graphics/Texture.h"
#include "engine/input/Input.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/view/Screen.h"
#include "tests/engine/object/Probe.h"

using namespace engine;
using namespace rvx;

namespace {

class TouchBrushes : public test::WorldTest {
protected:
    /// Creates an object with a picture of this size in the middle of the screen. The pixels in `clear` are
    /// transparent.
    template<class Brush> Ref<Brush> Make(int width, int height, std::vector<int> clear = {})
    {
        const Ref<Object> object = CreateObject("Pane");
        Bitmap picture(width, height, {200, 100, 50, 128});
        for (int index : clear)
            picture.Pixels()[size_t(index)] = {};
        source = std::make_shared<Texture>(picture);
        object->Add<SpriteRenderer>()->sprite = MakeSprite(source);
        object->Add<BoxCollider2D>()->size = Vec2{float(width), float(height)} / 100;
        const Ref<LogicTrigger> trigger = object->Add<LogicTrigger>();
        // Brushes made in one test share this counter, and Make does not reset it.
        trigger->OnTrigger.Add([this] { ++fired; });
        const Ref<Brush> brush = object->Add<Brush>();
        brush->onComplete = trigger;
        test::Frames();
        return brush;
    }

    Ref<Camera> camera = CreateObject("Camera")->Add<Camera>();
    std::shared_ptr<Texture> source;
    int fired = 0;
};

} // namespace

TEST_F(TouchBrushes, TheBrushIsRoundWithItsRim)
{
    struct Case {
        int radius, pixels;
    };
    // The counts are those of pixels within the radius, rim included: radius 1 takes the centre
    // and four neighbours, 0 the centre alone, a negative one nothing.
    for (const Case& c : {Case{10, 317}, {1, 5}, {0, 1}, {-1, 0}}) {
        const Ref<EraseTexture> pane = Make<EraseTexture>(30, 30);
        pane->brushRadius = c.radius;
        pane->PaintAt(15, 15);
        EXPECT_EQ(pane->erasedPixelCount, c.pixels) << c.radius;
        pane->PaintAt(15, 15);
        EXPECT_EQ(pane->erasedPixelCount, c.pixels) << "pixels that are already erased must not count again";
    }
    EXPECT_EQ(source->Pixels().At(15, 15).a, 128) << "the asset itself must not change";
}

TEST_F(TouchBrushes, FiresOnceMoreThanTheShareIsDoneAndWithEachFurtherStroke)
{
    // Pixel 0 is transparent from the start and does not count, which leaves eleven to paint.
    const Ref<EraseTexture> pane = Make<EraseTexture>(12, 1, {0});
    const Ref<FillTexture> drawing = Make<FillTexture>(12, 1, {0});
    for (TouchBrush* brush : {static_cast<TouchBrush*>(&*pane), static_cast<TouchBrush*>(&*drawing)}) {
        fired = 0;
        brush->brushRadius = 0;
        for (int x = 0; x <= 9; ++x) // nine of eleven
            brush->PaintAt(x, 0);
        EXPECT_EQ(fired, 0);
        brush->PaintAt(10, 0);
        // The repeat changes no pixel, so both calls together fire once. Ten of eleven, about 91
        // %, is enough, while nine, about 82 %, was not.
        brush->PaintAt(10, 0);
        EXPECT_EQ(fired, 1);
        brush->PaintAt(11, 0);
        EXPECT_EQ(fired, 2);
    }
}

TEST_F(TouchBrushes, PaintedPixelsComeBackAsTheyWere)
{
    // The fill brush starts with the colours kept and alpha at zero. Painting gives back the
    // picture's own alpha, so pixel 2, transparent there, stays transparent.
    const Ref<FillTexture> drawing = Make<FillTexture>(3, 1, {2});
    EXPECT_EQ(drawing->workingTexture->Pixels().At(0, 0), Pixel(200, 100, 50, 0));
    drawing->PaintAt(1, 0);
    EXPECT_EQ(drawing->workingTexture->Pixels().At(0, 0), Pixel(200, 100, 50, 128));
    EXPECT_EQ(drawing->workingTexture->Pixels().At(2, 0).a, 0);
}

TEST_F(TouchBrushes, AFingerWorksWhereItTouches)
{
    const Ref<EraseTexture> pane = Make<EraseTexture>(200, 100);
    pane->brushRadius = 0;
    pane->GetTransform().SetRotation({0, 0, 90});
    // The local point lies 50 and 25 pixels from the centre (100, 50), hence pixel (150, 75)
    // below. Since the pane is turned, the brush must undo the rotation to find it.
    const Vec3 point = camera->WorldToScreen(pane->GetTransform().ToWorld().Apply({0.5f, 0.25f}));
    const auto touch = [](TouchPhase phase, Vec2 at) {
        Input::Get().InjectTouch(7, phase, at, 0);
        Input::Get().Update(1000, 1);
        test::Frames();
    };
    touch(TouchPhase::Began, point.XY());
    EXPECT_EQ(pane->workingTexture->Pixels().At(150, 75).a, 0);
    EXPECT_EQ(pane->erasedPixelCount, 1);
    // Lifting the finger a little aside must not paint another pixel.
    touch(TouchPhase::Ended, point.XY() + Vec2{3, 0});
    EXPECT_EQ(pane->erasedPixelCount, 1);
}
