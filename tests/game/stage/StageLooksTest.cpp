// Tests how singers and things on a stage are shown: trails, figures with bones, sheets of pictures, and things at the
// edges of the screen.
#include "engine/graphics/Texture.h"
#include "engine/object/Time.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "game/stage/WorldObjectPositionController.h"
#include "game/stage/characters/EchoFX.h"
#include "game/stage/characters/RvxSpriteConverter.h"
#include "game/stage/characters/SkeletalCharacter.h"
#include "tests/engine/scene/Parts.h"

#include <gmock/gmock.h>

using namespace engine;
using namespace test;
using namespace rvx;

class StageLooks : public WorldTest {};

// Makes a plain square sprite. 100 pixels are one unit of the world, so a side of 100 is 1 wide.
static SpriteRef Square(int side) { return MakeSprite(std::make_shared<Texture>(Bitmap(side, side))); }

// Follows the trail of one singer: an echo appears behind the subject, moves away while it fades,
// and is then used again for a later one.
TEST_F(StageLooks, EchoesFadeAndComeAgain)
{
    const Ref<Object> singer = CreateObject("Singer"), flame = CreateObject("Flame", singer);
    flame->Add<SpriteRenderer>()->sortingOrder = 8;
    flame->Get<SpriteRenderer>()->sprite = Square(100);
    const Ref<EchoFX> trail = singer->Add<EchoFX>();
    trail->subject = flame;
    trail->timeBtwSpawns = 0.1f;
    trail->timeExist = 0.5f;
    trail->colorChange = {1, 0, 0, 0.5f};
    trail->relativePositionTarget = {0, 2};

    // Three steps make 0.12 s, which is more than timeBtwSpawns, but the first echo is due in the
    // fourth step.
    Frames(3, 0.04);
    EXPECT_TRUE(trail->echoes.empty());
    Frames(1, 0.04);
    ASSERT_EQ(trail->echoes.size(), 1u);
    const Ref<Object> first = trail->echoes.front();
    const Ref<SpriteRenderer> picture = first->Get<SpriteRenderer>();
    EXPECT_EQ(picture->sortingOrder, 7);
    EXPECT_EQ(picture->color.r, 1);
    EXPECT_EQ(trail->timeMove, 0.5f);
    // Another 0.24 s is about half of the echo's life of 0.5 s. It must be well on its way to 2
    // above the singer, and its alpha must have dropped clearly from the 0.5 it started with.
    Frames(6, 0.04);
    EXPECT_GT(first->transform.LocalPosition().y, 0.5f);
    EXPECT_LT(picture->color.a, 0.3f);

    Frames(100, 0.04);
    const size_t most = trail->echoes.size();
    // An echo lives 0.5 s and a new one comes every 0.1 s, so about five are visible at once. One
    // more allows for the steps not falling exactly on these times.
    EXPECT_LE(most, 6u);
    Frames(100, 0.04);
    EXPECT_EQ(trail->echoes.size(), most) << "echoes must be used again";

    // Instantiate copies the echoes along with the other children. With the trail gone, nothing
    // would ever fade them, so just the flame may be left.
    const Ref<Object> shadow = Instantiate(singer);
    DestroyNow(shadow->Get<EchoFX>());
    Frames();
    EXPECT_EQ(shadow->ChildCount(), 1u) << "a copy without the trail must have no echoes";
    EXPECT_EQ(singer->ChildCount(), 1 + most);
}

// Covers two ways in which a trail could grow without limit: a subject that carries the trail
// itself, and echoes that live too long to be used again.
TEST_F(StageLooks, EchoesNeverGrowWithoutEnd)
{
    const Ref<Object> flame = CreateObject("Flame"), spark = CreateObject("Spark");
    for (const Ref<Object>& subject : {flame, spark})
        subject->Add<SpriteRenderer>()->sprite = Square(10);
    const Ref<EchoFX> own = flame->Add<EchoFX>(), other = CreateObject("Singer")->Add<EchoFX>();
    own->subject = flame;
    other->subject = spark;
    // Far longer than the 6 s that the test runs, so no echo ends and the limit of 100 is what
    // stops the count.
    own->timeExist = other->timeExist = 1000;
    Frames(150, 0.04);
    EXPECT_TRUE(own->echoes.empty()) << "the copies would have trails themselves";
    EXPECT_EQ(other->echoes.size(), 100u);
}

// Checks a figure whose sprite is cut into parts that hang on bones, and then the singer's calls
// that colour and order it.
TEST_F(StageLooks, PicturesBendOverBonesAndSing)
{
    const Ref<Object> figure = CreateObject("Snake"), tail = CreateObject("tail", figure),
                      neck = CreateObject("neck", tail);
    neck->transform.SetLocalPosition({0, 1, 0});
    const Ref<SpriteMesh> mesh = figure->Add<SpriteMesh>();
    mesh->sprite = Square(100);
    const auto skeleton = std::make_shared<Skeleton>();
    // The first part is a strip that bends between tail and neck. The second is a quarter of the
    // picture that hangs on the neck alone, by the middle of its lower edge.
    skeleton->parts = {{.cut = {0, 0, 0.2f, 1}, .bones = {tail, neck}},
                       {.cut = {0.5f, 0.5f, 0.5f, 0.5f}, .pivot = {0.5f, 0}, .bones = {neck}}};
    figure->Add<SkeletonComponent>()->skeleton = skeleton;
    const Ref<SkeletalCharacter> singer = figure->Add<SkeletalCharacter>();
    Frames(2);
    // The part with two bones is divided into 4 pieces so that it can bend, and the part with one
    // bone stays whole. Each piece is two triangles, or 6 indices.
    EXPECT_EQ(mesh->indices.size(), (4 + 1) * 6u);
    const Rect upright = mesh->WorldBounds();
    // The neck is at a height of 1, and the part on it is half of a picture 1 unit high.
    EXPECT_NEAR(upright.Top(), 1.5f, 0.001f);
    // A quarter turn to the left carries the neck along as a child of the tail, so what reached
    // 1.5 up now reaches 1.5 to the left.
    tail->transform.SetLocalRotation({0, 0, 90});
    Frames();
    EXPECT_NEAR(mesh->WorldBounds().x, -1.5f, 0.001f);

    LogLines log;
    singer->Sing(2);
    EXPECT_THAT(log.Take(), testing::HasSubstr("Call Sing :: 2"));
    singer->MissNote(1);
    Frames();
    EXPECT_EQ(mesh->color.b, singer->colorChangeWhenMiss.b);
    // A fresh RVXColor takes the colour of the missed note away. The alpha is set separately and
    // must survive in the result.
    singer->SetColor(std::make_shared<RVXColor>());
    singer->SetAlpha(0.5f);
    Frames();
    EXPECT_EQ(mesh->color, (Color{1, 1, 1, 0.5f}));
    singer->SetSortingOrder(12);
    EXPECT_EQ(singer->GetSortingOrder(), 12);
}

// Entries are found at any depth, and a missing x or y counts as 0. Lists measure y from the top
// but sprites from the bottom: "b" has 64 - 15 - 9 = 40. The fractions of "again" are cut off,
// which puts it at the same corner as "b", so it is left out.
TEST_F(StageLooks, SheetsAreCutByTheirLists)
{
    const auto sheet = std::make_shared<Texture>(Bitmap(64, 64));
    const auto sprites = RvxSpriteConverter::Convert(sheet, R"(<Any><SubTexture name="a" width="16" height="16"/>
        <Deeper><SubTexture name="b" x="10" y="1.5e1" width="8" height="9"/></Deeper>
        <SubTexture name="again" x="10.7" y="15.2" width="20" height="20"/><Other x="40"/></Any>)");
    ASSERT_TRUE(sprites) << sprites.Message();
    ASSERT_EQ(sprites->size(), 2u);
    EXPECT_EQ((*sprites)[0]->source, (Rect{0, 48, 16, 16}));
    EXPECT_EQ((*sprites)[0]->pivot, (Vec2{0.5f, 0}));
    EXPECT_EQ((*sprites)[1]->source, (Rect{10, 40, 8, 9}));
    // The lists fail for different reasons: a tag that isn't closed, a value that isn't a number,
    // and a picture that ends at 69 on a sheet 64 wide.
    for (const char* broken :
         {"<A><SubTexture></A>", "<A><SubTexture x='left'/></A>", "<A><SubTexture x='60' width='9'/></A>"})
        EXPECT_FALSE(RvxSpriteConverter::Convert(sheet, broken)) << broken;
}

TEST_F(StageLooks, ThingsKeepToTheEdgesOfTheScreen)
{
    using Anchor = WorldObjectPositionController::ScreenAnchor;
    // With a size of 9 the camera shows 9 units up and down and, at 500 to 900, 5 units to each
    // side. The offset is subtracted from the edge: top left is -5 - 1 = -6 and 9 - 1 = 8. Along a
    // centred or middle axis the thing keeps its own coordinate.
    Screen::Fit(500, 900);
    CreateObject("MapCamera")->Add<Camera>()->size = 9;
    struct Case {
        Anchor anchor;
        Vec2 place;
    };
    for (Case c : {Case{Anchor::TOP_LEFT, {-6, 8}}, Case{Anchor::TOP_CENTER, {2, 8}}, Case{Anchor::TOP_RIGHT, {4, 8}},
                   Case{Anchor::MIDDLE_LEFT, {-6, 3}}, Case{Anchor::MIDDLE_CENTER, {2, 3}},
                   Case{Anchor::BOTTOM_CENTER, {2, -10}}, Case{Anchor::BOTTOM_RIGHT, {4, -10}}}) {
        const Ref<Object> thing = CreateObject("Thing");
        thing->transform.SetPosition({2, 3, 1});
        const auto edge = thing->Add<WorldObjectPositionController>();
        edge->anchor = c.anchor;
        edge->SetOffsetPosition({1, 1, 0});
        // Called twice, because a repeated update must not add the offset again.
        edge->OnUpdatePosition();
        edge->OnUpdatePosition();
        const Vec3 place = thing->transform.Position();
        EXPECT_NEAR(place.x, c.place.x, 0.001f) << int(c.anchor);
        EXPECT_NEAR(place.y, c.place.y, 0.001f) << int(c.anchor);
        EXPECT_EQ(place.z, 1);
    }
}
