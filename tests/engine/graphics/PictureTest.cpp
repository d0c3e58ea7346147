#include "engine/graphics/Renderer.h"
#include "engine/graphics/Texture.h"
#include "engine/graphics/Window.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

/// A small off-screen window and a picture without any symmetry: red, green over blue, half-transparent white.
struct Pictures : testing::Test {
    std::unique_ptr<Window> window = std::move(*Window::Open({.width = 64, .height = 64, .offscreen = true}));
    Renderer renderer{*window};
    DrawList list;
    SpriteRef corners = [] {
        Bitmap image(8, 8);
        for (int y = 0; y < 8; ++y)
            for (int x = 0; x < 8; ++x)
                image.At(x, y) = y < 4 ? (x < 4 ? Pixel(0, 0, 255) : Pixel(255, 255, 255, 128))
                                       : (x < 4 ? Pixel(255, 0, 0) : Pixel(0, 255, 0));
        return MakeSprite(std::make_shared<Texture>(image, "corners"), {0.5f, 0.5f}, 1);
    }();

    Bitmap Draw()
    {
        renderer.BeginFrame();
        renderer.Draw(View::Pixels(64, 64), list);
        return renderer.Read();
    }
};

constexpr Pixel Red{255, 0, 0}, Green{0, 255, 0}, Blue{0, 0, 255}, Black{0, 0, 0}, Grey{128, 128, 128};

} // namespace

TEST_F(Pictures, StandUprightAndBlend)
{
    list.Add({}, *corners, {4, 0, 0, 4, 32, 32});
    Bitmap seen = Draw();
    EXPECT_EQ(seen.At(24, 40), Red);
    EXPECT_EQ(seen.At(40, 40), Green);
    EXPECT_EQ(seen.At(24, 24), Blue);
    EXPECT_EQ(seen.At(40, 24), Grey);
    EXPECT_EQ(seen.At(8, 8), Black);
}
