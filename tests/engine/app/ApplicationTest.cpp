#include "engine/app/Application.h"

#include "engine/input/Input.h"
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
    auto isFull = [](Application& application) {
        application.Step(1 / 60.0);
        return application.GetDisplay()->GetWindow().Fullscreen();
    };
    auto first = open();
    EXPECT_FALSE(isFull(*first));
    Input::Get().InjectKey(Key::F11, true);
    EXPECT_TRUE(isFull(*first));
    EXPECT_TRUE(isFull(*first)) << "the key is still down";
    Input::Get().InjectKey(Key::F11, false);
    first.reset();

    auto second = open();
    EXPECT_TRUE(isFull(*second));
    SDL_Event altEnter{};
    altEnter.type = SDL_KEYDOWN;
    altEnter.key.keysym = {SDL_SCANCODE_RETURN, SDLK_RETURN, KMOD_LALT, 0};
    SDL_PushEvent(&altEnter);
    EXPECT_FALSE(isFull(*second));
    EXPECT_FALSE(Input::Get().WentDown(Key::Return)) << "it would also answer whatever waits for Enter";
}
