/*
 * Draws single elements or a whole canvas into a DrawList and checks the quads that arrive there:
 * whether there are any, their colours, their widths and their number. No pixels are read. Several
 * checks rely on the list keeping quads in the order in which they were added.
 */
#include "engine/graphics/Texture.h"
#include "engine/text/GlyphPages.h"
#include "engine/ui/Label.h"
#include "tests/engine/scene/Parts.h"
#include "tests/engine/ui/Screens.h"

using namespace engine;
using namespace test;

namespace {
class Drawing : public ScreenTest {};
} // namespace

/// An image without a picture is drawn as a plain rectangle. But if the image keeps its picture's proportions, nothing
/// is drawn.
TEST_F(Drawing, APlaceWithoutItsPictureStaysEmpty)
{
    Ref<Image> image = Box("image", {}, {100, 100});
    for (bool isForPictures : {true, false}) {
        image->preserveAspect = isForPictures;
        DrawList list;
        Painter painter{list, {}};
        image->Draw(painter);
        EXPECT_EQ(list.Empty(), isForPictures);
    }
}

TEST_F(Drawing, MarkedWordsKeepTheirOwnColour)
{
    constexpr Color Red{1, 0, 0}, Blue{0, 0, 1};
    Ref<Label> label = Box("text", {}, {100, 100})->GetObject().Add<Label>();
    label->SetText("a<color=#FF0000>b</color>");
    DrawList list;
    // Rectangles in the expected colours go in first, as quads 0 and 1. The letters follow as
    // quads 2 and 3, so both are compared in the form in which the list keeps colours.
    for (const Color& color : {Blue, Red})
        list.AddRect({.color = color}, {}, {0, 0, 1, 1});
    Painter painter{list, {.color = Blue}};
    label->Draw(painter);
    ASSERT_EQ(list.Quads().size(), 4u);
    for (size_t i : {0, 1})
        EXPECT_EQ(list.Quads()[i + 2].corner[0].color, list.Quads()[i].corner[0].color) << i;
}

/// If letters are drawn smaller than their pictures, neighbours on the page leave thin lines beside them.
TEST_F(Drawing, LettersAreDrawnInTheSizeOfTheirPicturesInAPartThatIsDrawnSmaller)
{
    Ref<Image> part = Box("part", {}, {400, 400});
    part->GetTransform().SetLocalScale({0.6f, 0.6f, 1});
    const Ref<Object> text = &Box("text", {}, {400, 100}, &part->GetObject())->GetObject();
    // Only the letter is to be drawn on this object, not the image that Box has put there.
    DestroyNow(text->Get<Image>());
    text->Add<Label>()->SetText("M");
    for (int frame = 0; frame < 2; ++frame) {
        DrawList list;
        canvas->Draw(list, nullptr);
        const auto& corner = list.Quads().back().corner;
        // u is a fraction of the page, so times Size it gives the width in texels, which must
        // equal the drawn width.
        EXPECT_NEAR(corner[1].x - corner[0].x, (corner[1].u - corner[0].u) * GlyphPages::Size, 0.01f) << frame;
    }
}

TEST_F(Drawing, APictureIsRepeatedOnlySoOften)
{
    const SpriteRef tile = MakeSprite(std::make_shared<Texture>(Bitmap(4, 4), "tile"));
    LogLines log;
    DrawList list;
    list.AddTiled({}, *tile, {}, {0, 0, 40, 8}, {4, 4});
    // 40 by 8 units in tiles of 4 by 4 make 10 * 2 = 20 quads.
    EXPECT_EQ(list.Quads().size(), 20u);
    // The first size has an area of just 1e5 but would need 2.5e11 tiles side by side, so the area
    // alone does not show the problem. Each of the three calls must add one stretched quad: 20 + 3
    // = 23.
    for (const Vec2 size : {Vec2{1e12f, 1e-7f}, {1e6f, 1e6f}, {1e12f, 1e-7f}})
        list.AddTiled({}, *tile, {}, {0, 0, size.x, size.y}, {4, 4});
    EXPECT_EQ(list.Quads().size(), 23u);
    EXPECT_EQ(log.Take(), "the picture tile is stretched, because it would be repeated too often\n")
        << "the warning must be logged only once";
}
