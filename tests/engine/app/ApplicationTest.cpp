/*
 * Steps a real Application by hand to check what outlasts a window and what outlasts a scene. One
 * test starts it twice on the same data folder to see full screen restored, the other lets
 * simulated seconds pass until an unused clip is released. Each test has its own TestFolder, so no
 * saved setting reaches the other.
 */
#include "engine/app/Application.h"

#include "engine/audio/AudioSource.h"
#include "engine/base/BuildFolders.h"
#include "engine/input/Input.h"
#include "engine/object/World.h"
#include "engine/scene/Resources.h"
#include "tests/engine/base/TestFolder.h"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>

using namespace engine;

TEST(Application, FullScreenIsRememberedUntilTheNextStart)
{
    TestFolder folder;
    auto open = [&] {
        auto started = Application::Start({.offscreen = true, .sound = false, .dataFolder = folder.path});
        EXPECT_TRUE(started) << started.Message();
        return std::move(*started);
    };
    // Takes a frame before it looks, so that a key or event given just before has been handled.
    // Each call therefore also counts as one frame of holding a key.
    auto isFull = [](Application& application) {
        application.Step(1 / 60.0);
        return application.GetDisplay()->GetWindow().Fullscreen();
    };
    auto first = open();
    EXPECT_FALSE(isFull(*first));
    Input::Get().InjectKey(Key::F11, true);
    EXPECT_TRUE(isFull(*first));
    EXPECT_TRUE(isFull(*first)) << "holding F11 must not toggle again";
    Input::Get().InjectKey(Key::F11, false);
    // The first application has to end before the second starts, which leaves the folder as the
    // link between them.
    first.reset();

    auto second = open();
    EXPECT_TRUE(isFull(*second));
    SDL_Event altEnter{};
    altEnter.type = SDL_KEYDOWN;
    altEnter.key.keysym = {SDL_SCANCODE_RETURN, SDLK_RETURN, KMOD_LALT, 0};
    // Goes through SDL's queue instead of InjectKey, so the handling of SDL's own events is tested
    // too.
    SDL_PushEvent(&altEnter);
    EXPECT_FALSE(isFull(*second));
    EXPECT_FALSE(Input::Get().WentDown(Key::Return)) << "Alt+Enter must not also count as Enter";
}

TEST(Application, LetsGoOfWhatOnlyAnEndedSceneHeld)
{
    TestFolder folder;
    auto application = Application::Start({.display = false, .sound = false, .dataFolder = folder.path});
    ASSERT_TRUE(application) << application.Message();
    Resources::SetFolder(ContentFolder());
    const Ref<Object> stage = CreateObject("Stage");
    for (int i = 0; i < 100; ++i)
        CreateObject("Lamp", stage);
    // A weak pointer watches the clip without keeping it loaded. The block below drops the local
    // reference, which leaves the AudioSource as the test's only holder.
    std::weak_ptr<AudioClip> song;
    {
        AudioClipRef clip = Resources::Load<AudioClip>("songs/tutorial/tutorial_Inst");
        ASSERT_TRUE(clip);
        song = clip;
        stage->Add<AudioSource>()->SetClip(clip);
    }
    World::Get().SwitchScene("Next", [] {});
    const auto pass = [&](int seconds) {
        for (int i = 0; i < seconds; ++i)
            (*application)->Step(1);
    };
    pass(5);
    EXPECT_FALSE(song.expired()) << "clips stay loaded for some seconds, because the same scene may open again";
    pass(10);
    EXPECT_TRUE(song.expired());
}
