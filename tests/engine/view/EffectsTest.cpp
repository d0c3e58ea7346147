/*
 * Steps the world by hand to check picture animations and particles, and loads sprites and
 * materials by path. The animation and particle tests need no image files: Named makes sprites
 * that differ in name only, and the tests compare those names or count the quads drawn. The
 * material test also covers how shared values are reset when the scene changes.
 */
#include "engine/graphics/Atlas.h"
#include "engine/object/World.h"
#include "engine/scene/Resources.h"
#include "engine/view/ImageAnimate.h"
#include "engine/view/Particles.h"
#include "engine/view/SpriteRenderer.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

SpriteRef Named(const char* name)
{
    auto sprite = std::make_shared<Sprite>();
    sprite->name = name;
    sprite->size = {1, 1};
    // Both rectangles cover the whole picture, as if nothing had been trimmed from it.
    sprite->source = sprite->kept = {0, 0, 1, 1};
    return sprite;
}

} // namespace

TEST(ImageAnimate, ShowsTheFirstPictureForTwoPeriods)
{
    struct Case {
        bool isLoop;
        const char* play;
        std::string shown;
    } cases[] = {
        {false, "", "aabccccc"}, {true, "", "aabcabca"}, {false, "press", "xxxxxxxx"}, {true, "none", "aabcabca"}};
    for (const Case& c : cases) {
        Ref<Object> object = CreateObject("Icon");
        Ref<SpriteRenderer> renderer = object->Add<SpriteRenderer>();
        Ref<ImageAnimate> animation = object->Add<ImageAnimate>();
        animation->spriteList = {Named("a"), Named("b"), Named("c")};
        // Two lists share a name on purpose: the first one must win, so "y" may not appear.
        animation->dataList = {{"press", {Named("x")}}, {"press", {Named("y")}}};
        animation->timeChange = 0.1f;
        animation->isLoop = c.isLoop;
        World::Get().RunFrame(0);
        if (*c.play)
            animation->Play(c.play);
        std::string shown = renderer->sprite->name;
        for (int i = 0; i < 7; ++i) {
            // Slightly more than a period, so that rounding can't make a change come one frame
            // late.
            World::Get().RunFrame(0.101);
            shown += renderer->sprite->name;
        }
        EXPECT_EQ(shown, c.shown);
        animation->Stop();
        // Stopping leaves the last picture of the list that was playing, even in the middle of a
        // loop.
        EXPECT_EQ(renderer->sprite->name, *c.play == 'p' ? "x" : "c");
        DestroyNow(object);
    }
}

TEST(Particles, FlyAndEnd)
{
    Ref<Particles> particles = CreateObject("Splash")->Add<Particles>();
    particles->sprites = {Named("dot")};
    particles->direction = 90;
    particles->spread = 0;
    // The particles fly up at 90 degrees, and the negative scale turns that round. This shows that
    // the object's transform applies to their flight.
    particles->GetTransform().SetLocalScale({1, -1, 1}); // downwards
    particles->Play();
    World::Get().RunFrame(0.1);
    World::Get().RunFrame(0.1);
    DrawList list;
    particles->Draw(list, nullptr);
    ASSERT_EQ(list.Quads().size(), 12u);
    for (const DrawList::Quad& quad : list.Quads())
        EXPECT_LT(quad.corner[0].y, -0.1f);
    for (int i = 0; i < 15; ++i)
        World::Get().RunFrame(0.1);
    EXPECT_FALSE(particles->IsPlaying());
}

TEST(Particles, AreNotTooManyTogether)
{
    DrawList list;
    for (int i = 0; i < 12; ++i) {
        Ref<Particles> particles = CreateObject("Crowd")->Add<Particles>();
        particles->sprites = {Named("dot")};
        particles->burst = 500;
        particles->Play();
        particles->Draw(list, nullptr);
    }
    // Twelve bursts of 500 would be 6000. The limit holds for all particle objects together, not
    // for each one.
    EXPECT_EQ(list.Quads().size(), 5000u);
}

TEST(PictureResources, AreFoundByPath)
{
    std::shared_ptr<Sprite> note = Resources::Load<Sprite>("play/note/left");
    ASSERT_TRUE(note);
    EXPECT_EQ(note->size, (Vec2{100, 100}));
    EXPECT_FALSE(Resources::Load<Sprite>("play/note/nowhere"));
    EXPECT_TRUE(Resources::Load<Material>("Additive"));
}

TEST(PictureResources, MaterialsGetTheirValuesBackWithTheNextScene)
{
    std::shared_ptr<Material> screen = Resources::Load<Material>("Screen");
    screen->SetFloat("_Flash", 0.5f);
    World::Get().RunFrame(0.1);
    EXPECT_EQ(screen->GetFloat("_Flash"), 0.5f);
    // The old values are put back before this function runs. In the other order, the reset would
    // wipe out what the new scene sets.
    World::Get().SwitchScene("Next", [&] {
        EXPECT_EQ(screen->GetFloat("_Flash"), 0);
        screen->SetFloat("_Flash", 0.25f);
    });
    World::Get().RunFrame(0.1);
    World::Get().RunFrame(0.1);
    EXPECT_EQ(screen->GetFloat("_Flash"), 0.25f) << "values that the new scene has set must stay";
}
