/*
 * The tests draw small scenes into an offscreen window and read the pixels back. A shared fixture
 * holds the window, the renderer and a draw list that each test fills, and rows count from the
 * bottom. Some tests use a second renderer that loads atlas pages in the background, and compare
 * its frames with those of a renderer that has the pages at once; FinishAllWork marks the moment
 * when reading has ended. The rest feed whole, cut or made-up picture files to the decoders and
 * check sizes, limits and messages.
 */
#include "engine/base/Workers.h"
#include "engine/graphics/Atlas.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/PictureFile.h"
#include "engine/graphics/PictureMemory.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Texture.h"
#include "engine/graphics/Window.h"
#include "tests/engine/scene/Parts.h"

#include <gmock/gmock.h>
#include <thread>

using namespace engine;

namespace {

// Grey is what half-transparent white leaves on a black background: 255 x 128 / 255 = 128.
constexpr Pixel Red{255, 0, 0}, Green{0, 255, 0}, Blue{0, 0, 255}, Black{0, 0, 0}, Grey{128, 128, 128};

/// Returns a picture without any symmetry: red and green above blue and half-transparent white.
SpriteRef Corners()
{
    Bitmap image(8, 8);
    for (int y = 0; y < 8; ++y)
        for (int x = 0; x < 8; ++x)
            image.At(x, y) = y < 4 ? (x < 4 ? Blue : Pixel(255, 255, 255, 128)) : (x < 4 ? Red : Green);
    // With its pivot in the middle and one unit for each pixel, the picture reaches from -4 to 4
    // both ways.
    return MakeSprite(std::make_shared<Texture>(image, "corners"), {0.5f, 0.5f}, 1);
}

// The renderer refers to the window, so the window has to be declared first: it is then created
// earlier and destroyed later.
struct Pictures : testing::Test {
    std::unique_ptr<Window> window = std::move(*Window::Open({.width = 64, .height = 64, .offscreen = true}));
    Renderer renderer{*window};
    DrawList list;
    SpriteRef corners = Corners();

    // The view is 64 x 64 units whatever the size of the window, so in a larger window one unit
    // covers several pixels. The list isn't emptied here; a test that draws several scenes has to
    // clear it between them.
    Bitmap Draw()
    {
        renderer.BeginFrame();
        renderer.Draw(View::Pixels(64, 64), list);
        return renderer.Read();
    }
};

} // namespace

TEST_F(Pictures, TurnMirrorAndFlatten)
{
    // A point (x, y) goes to (a x + c y + 32, b x + d y + 32), where a to d are the first four
    // numbers. In the quarter turn, the red corner (-4, 4) therefore lands at (16, 16), the bottom
    // left. The last case has no height and must leave the window black.
    struct Case {
        Affine toWorld;
        Pixel topLeft, topRight, bottomLeft, bottomRight;
    } cases[] = {
        {{4, 0, 0, 4, 32, 32}, Red, Green, Blue, Grey},
        {{-4, 0, 0, 4, 32, 32}, Green, Red, Grey, Blue},
        {{4, 0, 0, -4, 32, 32}, Blue, Grey, Red, Green},
        {{0, 4, -4, 0, 32, 32}, Green, Grey, Red, Blue}, // a quarter turn counter-clockwise
        {{4, 0, 0, 0, 32, 32}, Black, Black, Black, Black},
    };
    for (int zoom : {1, 4}) // the renderer has another way to draw large pictures
        for (const Case& c : cases) {
            window->Resize(64 * zoom, 64 * zoom);
            list.Clear();
            list.Add({}, *corners, c.toWorld);
            Bitmap seen = Draw();
            // Scaled by 4, the picture covers 16 to 48 both ways. The points 24 and 40 lie in the
            // middle of its quarters, and 8 lies outside.
            EXPECT_EQ(seen.At(24 * zoom, 40 * zoom), c.topLeft);
            EXPECT_EQ(seen.At(40 * zoom, 40 * zoom), c.topRight);
            EXPECT_EQ(seen.At(24 * zoom, 24 * zoom), c.bottomLeft);
            EXPECT_EQ(seen.At(40 * zoom, 24 * zoom), c.bottomRight);
            EXPECT_EQ(seen.At(8 * zoom, 8 * zoom), Black);
        }
}

TEST_F(Pictures, LieInTheOrderOfTheirKeys)
{
    const Affine place;
    const Color red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1};
    struct Case {
        DrawKey first, second, third;
    } cases[] = {
        {{3, 9, 9}, {-2, 0, 0}, {1, 0, 0}},      // the order counts first
        {{1, -5, 0}, {1, 2, 7}, {1, 1.5f, 9}},   // then the distance: nearer pictures lie in front
        {{1, 1, 70000}, {1, 1, 3}, {1, 1, 300}}, // then the place in the object tree
    };
    // Red is added first, so it would be covered if the order of adding counted before the keys.
    // The second case also gives red the lowest place in the tree, which must not matter while the
    // distances differ.
    for (const Case& c : cases) {
        list.Clear();
        list.AddRect({c.first, red}, place, {0, 0, 64, 64});
        list.AddRect({c.second, green}, place, {0, 0, 64, 64});
        list.AddRect({c.third, blue}, place, {0, 0, 64, 64});
        EXPECT_EQ(Draw().At(5, 5), Red);
    }
    // The list still holds the three rectangles of the last case.
    list.AddRect({cases[2].first, green}, place, {0, 0, 64, 64});
    EXPECT_EQ(Draw().At(5, 5), Green) << "with equal keys, the picture that was added last lies in front";
}

TEST_F(Pictures, AreClippedWhenTurned)
{
    // The clip covers x from 20 to 27 and y from 10 to 39. It stays upright while the picture is
    // turned by 45 degrees, so each pixel outside that range must remain black.
    const Rect clip{20, 10, 8, 30};
    list.Add({.clip = &clip}, *corners, {6, 6, -6, 6, 32, 32});
    Bitmap seen = Draw();
    for (int y = 0; y < 64; ++y)
        for (int x = 0; x < 64; ++x)
            if (x < 20 || x >= 28 || y < 10 || y >= 40)
                ASSERT_EQ(seen.At(x, y), Black) << x << ' ' << y;
    // This point maps back to about (-0.7, 0.7) in the picture, which is in its red quarter.
    EXPECT_EQ(seen.At(24, 32), Red);
}

TEST_F(Pictures, KeepTheirBorderWhenStretched)
{
    Sprite framed = *corners;
    // Borders of 4 on each side use up the whole 8 x 8 picture and leave no middle part. In the
    // larger rectangle the green corner, for instance, covers x from 60 to 63 and y from 28 to 31.
    framed.border = {4, 4, 4, 4};
    framed.size = {8, 8};
    list.AddSliced({}, framed, {}, {0, 0, 64, 32}, 1);
    Bitmap seen = Draw();
    EXPECT_EQ(seen.At(2, 30), Red);
    EXPECT_EQ(seen.At(61, 30), Green);
    EXPECT_EQ(seen.At(2, 1), Blue);
    EXPECT_EQ(seen.At(61, 1), Grey);

    list.Clear();
    // The borders ask for 8 pixels where there are 4, so they have to shrink. Green must show at x
    // = 3, and nothing may reach x = 5.
    list.AddSliced({}, framed, {}, {0, 0, 4, 4}, 1); // smaller than its borders
    seen = Draw();
    EXPECT_EQ(seen.At(0, 3), Red);
    EXPECT_EQ(seen.At(3, 3), Green);
    EXPECT_EQ(seen.At(5, 3), Black);
}

TEST_F(Pictures, FillPartly)
{
    // The numbers are the origin and the filled part. Origin 2 of a full circle is the top: a
    // quarter from there fills the top right, and three quarters in the other direction, chosen by
    // `false`, fill all but the top right.
    struct Case {
        Fill fill;
        bool topLeft, topRight, bottomLeft, bottomRight;
    } cases[] = {
        {{FillMethod::Horizontal, 0, 0.5f}, true, false, true, false},
        {{FillMethod::Vertical, 1, 0.5f}, true, true, false, false},
        {{FillMethod::Radial360, 2, 0.25f}, false, true, false, false},
        {{FillMethod::Radial360, 2, 0.75f, false}, true, false, true, true},
        {{FillMethod::Radial180, 0, 0.5f}, true, false, true, false},
        {{FillMethod::Radial90, 0, 0}, false, false, false, false},
        {{FillMethod::Radial90, 0, 1}, true, true, true, true},
    };
    Sprite white = *MakeSprite(std::make_shared<Texture>(Bitmap(4, 4, {255, 255, 255})));
    for (const Case& c : cases) {
        list.Clear();
        list.AddFilled({}, white, {}, {0, 0, 64, 64}, c.fill);
        Bitmap seen = Draw();
        // The loop variable refers to an element of the array itself, so the distance to its start
        // is the number of the case.
        const int from = &c - cases;
        EXPECT_EQ(seen.At(20, 44).r == 255, c.topLeft) << from;
        EXPECT_EQ(seen.At(44, 44).r == 255, c.topRight) << from;
        EXPECT_EQ(seen.At(20, 20).r == 255, c.bottomLeft) << from;
        EXPECT_EQ(seen.At(44, 20).r == 255, c.bottomRight) << from;
    }
}

TEST_F(Pictures, ShareACallWhereTheyLieOnOnePage)
{
    const Sprite& note = *Atlas::Shared().Find("play/note/left");
    Material light(Shader::Find("Additive"));
    TextLayout text;
    text.SetText("I");
    text.SetStyle({.size = 60});
    list.Add({{0}}, note, {40, 0, 0, 40, 20, 20});
    list.AddGlyphs({{1}}, {}, text.Place({32, 0, 32, 64}, 1));
    list.AddRect({{2}, {0.5f, 0, 0, 1}, &light}, {}, {0, 0, 64, 64});
    // The distance 5 puts this picture behind the first one, right before it in drawing order.
    // Both can then go into one call even though only one of them has a material.
    list.Add({{0, 5}, {1, 0, 0, 0.5f}, &light}, *Atlas::Shared().Find("play/tap/up"), {9, 0, 0, 9, 10, 10});
    Bitmap seen = Draw();
    EXPECT_EQ(renderer.Statistics().drawCalls, 3) << "one call each for notes, letters and plain colour";
    EXPECT_EQ(seen.At(1, 60), Pixel(128, 0, 0)) << "the material must add its colour to the background";
    EXPECT_GT(seen.At(20, 20).r, 200);
    int lit = 0;
    // The additive rectangle brings only red, so bright green in this row must come from the white
    // letter.
    for (int x = 32; x < 64; ++x)
        lit += seen.At(x, 32).g > 200;
    EXPECT_GT(lit, 2) << "the letter must be visible";
}

TEST_F(Pictures, ThatAreStillBeingReadShowBlurredMeanwhile)
{
    // The fixture's renderer doesn't load in the background, so its frame shows the finished
    // picture to compare with.
    list.Add({}, *Atlas::Shared().Find("play/note/left"), {150, 0, 0, 150, 0, 32});
    const Bitmap whole = Draw();
    (void)Atlas::Shared().TakeExpected(); // pictures that earlier tests have announced would otherwise be read first
    Renderer patient(*window);
    patient.LoadInBackground();
    DrawList first; // the first picture waits until its pages are loaded
    first.Add({}, *Atlas::Shared().Find("ui/app-icon"), {});
    patient.BeginFrame();
    patient.Draw(View::Pixels(64, 64), first);
    const auto differs = [&] {
        patient.BeginFrame();
        patient.Draw(View::Pixels(64, 64), list);
        const Bitmap seen = patient.Read();
        // Even the blurred stage must already show the picture's red here instead of a gap.
        EXPECT_GT(seen.At(8, 32).r, 200);
        return !std::ranges::equal(seen.Pixels(), whole.Pixels());
    };
    EXPECT_TRUE(differs());
    EXPECT_TRUE(differs()) << "the picture must stay blurred while its page is being read";
    // Once the reading has ended, the next frame must equal the finished one.
    FinishAllWork();
    EXPECT_FALSE(differs());
}

TEST_F(Pictures, StayAsSharpAsTheyAreUntilFinerOnesHaveCome)
{
    (void)Atlas::Shared().TakeExpected();
    Renderer patient(*window);
    patient.LoadInBackground();
    // So large that only the edge of an eye is visible
    list.AddStretched({}, *Atlas::Shared().Find("ui/app-icon"), {}, {-337, -351, 900, 900});
    // One unit is one pixel at both window sizes, so the same 64 x 64 part of the picture is read
    // each time and the results can be compared. What changes with the window is how fine a page
    // the renderer asks for.
    const auto draw = [&](int side) {
        if (window->Width() != side)
            window->Resize(side, side);
        patient.BeginFrame();
        patient.Draw(View::Pixels(float(side), float(side)), list);
        return patient.Read({0, 0, 64, 64});
    };
    const Bitmap coarse = draw(64);
    // Ignores small differences that come from rounding at another window size
    const auto isLike = [](const Bitmap& a, const Bitmap& b) {
        // The limit of 64 x 64 allows an average difference in red of just under one step for each
        // pixel.
        int difference = 0;
        for (size_t i = 0; i < a.Pixels().size(); ++i)
            difference += std::abs(a.Pixels()[i].r - b.Pixels()[i].r);
        return difference < 64 * 64;
    };
    // The first frame in the large window has to make do with the coarse page, because the finer
    // one is still being read.
    EXPECT_TRUE(isLike(draw(900), coarse));
    FinishAllWork();
    const Bitmap fine = draw(900);
    EXPECT_FALSE(isLike(fine, coarse));
    EXPECT_TRUE(isLike(draw(64), fine)) << "the finer page must stay until the coarser one is read";
    FinishAllWork();
    EXPECT_TRUE(isLike(draw(64), coarse));
}

TEST_F(Pictures, ShowThemselvesInTexturesThatOtherPagesHaveLeft)
{
    // The call to emplace leaves an existing entry alone, so the first picture found for a page is
    // kept.
    std::map<int, SpriteRef> pictures; // one picture of each atlas page
    for (const auto& [name, picture] : Atlas::Shared().Sprites())
        pictures.emplace(picture->page, picture);
    const auto draw = [&](Renderer& with, int page) {
        list.Clear();
        list.AddStretched({}, *pictures.at(page), {}, {0, 0, 64, 64});
        with.BeginFrame();
        with.Draw(View::Pixels(64, 64), list);
        return with.Read();
    };
    // The second round returns to pages whose textures may have gone to other pages since.
    for (int page : {0, 1, 2, 0, 1, 2}) {
        Renderer fresh(*window);
        // A new renderer has no textures that could be reused, so its frame shows what is right.
        const Bitmap wanted = draw(fresh, page);
        for (int frame = 0; frame < 40; ++frame) // after this time, other pages may take over the textures
            renderer.BeginFrame();
        EXPECT_TRUE(std::ranges::equal(draw(renderer, page).Pixels(), wanted.Pixels())) << page;
    }
}

TEST_F(Pictures, ThatAreSeenAreReadBeforeThoseThatAreOnlyNamed)
{
    const Atlas& art = Atlas::Shared();
    const auto later = [](const auto& a, const auto& b) { return a.second->page < b.second->page; };
    // The picture with the highest page number is the one to be seen. Reading the pages in the
    // order of their numbers would come to it last.
    const SpriteRef last = std::ranges::max_element(art.Sprites(), later)->second;
    ASSERT_GT(last->page, 10);
    list.AddStretched({}, *last, {}, {0, 0, 64, 64});
    const Bitmap whole = Draw();
    // Naming each picture of the atlas asks for all its pages, and the one that is drawn has to
    // get ahead of them.
    for (const auto& [name, named] : art.Sprites())
        Atlas::Shared().Expect(*named);

    Renderer patient(*window);
    patient.LoadInBackground();
    DrawList first; // the first picture waits until its page is loaded
    first.Add({}, *art.Find("ui/app-icon"), {});
    patient.BeginFrame();
    patient.Draw(View::Pixels(64, 64), first);
    Bitmap seen;
    // Four rounds of reading and drawing must be enough for the visible picture to become sharp.
    for (int frame = 0; frame < 4; ++frame) {
        FinishAllWork();
        patient.BeginFrame();
        patient.Draw(View::Pixels(64, 64), list);
        seen = patient.Read();
    }
    EXPECT_TRUE(std::ranges::equal(seen.Pixels(), whole.Pixels()));
}

TEST(Atlas, GivesTheIconUprightAndInItsColours)
{
    const Atlas& art = Atlas::Shared();
    const Bitmap icon = art.ReadPicture(*art.Find("ui/app-icon"), 1);
    ASSERT_GT(icon.Width(), 100);
    // Rows count from the bottom, so this point lies just above the lower edge. In an icon that
    // was upside down, it would be near the top instead.
    const Pixel scarf = icon.At(icon.Width() / 2, icon.Height() / 13);
    EXPECT_GT(scarf.r, 230);
    EXPECT_LT(scarf.g, 110);
    EXPECT_EQ(icon.At(0, 0).a, 0);
}

TEST_F(Pictures, OfLettersComeFromAnyPageAndWindowSize)
{
    for (int side : {64, 900}) { // a small window loads coarser atlas pages, but the same glyph pages
        window->Resize(side, side);
        TextLayout text;
        text.SetStyle({.size = 250, .wrap = false});
        text.SetText("ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789");
        std::vector<GlyphQuad> glyphs = text.Place({0, 0, 10000, 300}, 1);
        // The last glyph must be on a later page than the first one, or the test wouldn't cover
        // more than one glyph page.
        ASSERT_GT(glyphs.back().page, 0);
        for (const GlyphQuad& glyph : {glyphs[8], glyphs.back()}) { // the letter I and the digit 9
            list.Clear();
            GlyphQuad alone = glyph;
            // Each glyph is stretched over the same 64 x 64 pixels, whatever its own size and
            // place were.
            alone.place = {0, 0, 64, 64};
            list.AddGlyphs({}, {}, {&alone, 1});
            renderer.BeginFrame();
            renderer.Draw(View::Pixels(float(side), float(side)), list);
            Bitmap seen = renderer.Read({0, 0, 64, 64});
            const int lit = int(std::count(seen.Pixels().begin(), seen.Pixels().end(), Pixel(255, 255, 255)));
            // Of 4096 pixels, an empty glyph would light none and a solid square all of them. A
            // letter must lie clearly between the two.
            EXPECT_GT(lit, 1000) << side;
            EXPECT_LT(lit, 3900) << side;
        }
    }
}

TEST_F(Pictures, GoThroughMaterialsAndEffects)
{
    Material miss(Shader::Find("Silhouette"), "miss"), other(Shader::Find("Silhouette")), grey(Shader::Find("Grey"));
    // Both materials use the same shader and differ only in their name, which doesn't count here.
    EXPECT_TRUE(miss.Matches(other));
    EXPECT_FALSE(miss.Matches(grey));
    EXPECT_FALSE(miss.HasProperty("_Unknown"));
    // Setting a property that the shader doesn't have is ignored, so reading it gives 0 instead of
    // 3.
    miss.SetFloat("_Unknown", 3);
    EXPECT_EQ(miss.GetFloat("_Unknown"), 0);
    miss.SetColor("_Color", {0, 0, 1, 1});

    list.Add({.material = &miss}, *corners, {4, 0, 0, 4, 32, 32});
    Bitmap seen = Draw();
    // The shader replaces the picture's colour but keeps its alpha. Red becomes blue, and
    // half-transparent white becomes half-transparent blue, which is 128 on black.
    EXPECT_EQ(seen.At(24, 40), Blue);
    EXPECT_EQ(seen.At(40, 24), Pixel(0, 0, 128));

    list.Clear();
    list.Add({}, *corners, {4, 0, 0, 4, 32, 32});
    renderer.BeginFrame();
    View view = View::Pixels(64, 64);
    view.effect = &grey;
    renderer.Draw(view, list);
    // The effect applies to the view as a whole. Pure red counts for 0.3 of the brightness, about
    // 76.5, so the rounding may go either way.
    EXPECT_NEAR(renderer.Read().At(24, 40).g, 0.3 * 255, 1);
}

TEST_F(Pictures, AreDrawnIntoTextures)
{
    auto target = Texture::Drawn(32, 16);
    View view = View::Pixels(32, 16);
    view.target = target;
    view.clear = Color{0, 0, 0, 0};
    list.Add({}, *corners, {1, 0, 0, 1, 4, 4});
    renderer.Draw(view, list);
    Bitmap seen = renderer.Read(*target);
    EXPECT_EQ(seen.At(1, 6), Red);
    // The pixel must keep its full white and its own alpha, although it was drawn over transparent
    // black. Mixing the two colours would have darkened it.
    EXPECT_EQ(seen.At(6, 1), Pixel(255, 255, 255, 128));
    EXPECT_EQ(seen.At(20, 12), Pixel(0, 0, 0, 0));

    list.Clear();
    list.AddStretched({}, *MakeSprite(target), {}, {0, 0, 32, 16});
    EXPECT_EQ(Draw().At(1, 6), Red);
}

TEST_F(Pictures, MoveWhenWorkersBringFrames)
{
    const auto film = Texture::Moving(64, 64);
    // The bytes of a texel follow the texture format, so blue is either in the lowest byte or in
    // the third.
    const uint32_t blue = Texture::HasBlueFirst() ? 0xff0000ff : 0xffff0000;
    std::vector<uint32_t> frame;
    const auto show = [&](uint32_t below, uint32_t above) {
        frame.resize(64 * 64);
        // The inner call returns the place where it stopped, and the outer one goes on from there.
        // The first 32 rows are the lower half of the picture.
        std::fill_n(std::fill_n(frame.begin(), 64 * 32, below), 64 * 32, above);
        // The frame is handed over on another thread, but the join keeps the calls in order.
        std::jthread([&] { film->ShowNext(frame); }).join();
    };
    list.AddStretched({}, *MakeSprite(film), {}, {0, 0, 64, 64});
    EXPECT_EQ(Draw().At(5, 5), Pixel(0, 0, 0)) << "a film must be black before its first frame";
    show(blue, 0xff00ff00);
    const Bitmap first = Draw();
    EXPECT_EQ(first.At(5, 5), Blue);
    EXPECT_EQ(first.At(5, 60), Green);
    // Nothing is drawn between this white frame and the next one, so white must never be seen.
    show(0xffffffff, 0xffffffff);
    show(0xff00ff00, blue);
    EXPECT_FALSE(frame.empty()) << "the memory of a frame that was never shown must be reused";
    EXPECT_EQ(Draw().At(5, 5), Green);
    EXPECT_EQ(Draw().At(5, 60), Blue) << "a frame must stay until the next one comes";
}

TEST(Texture, DamagedBytesGiveAPlaceholderAndLeaveLoadedOnesAlone)
{
    Bitmap image(3, 2, Red);
    // One blue pixel in a corner shows whether loading has mirrored the picture or turned it over.
    image.At(2, 0) = Blue;
    std::vector<std::byte> png = image.EncodePng();
    Texture texture{Bitmap(1, 1)};
    ASSERT_TRUE(texture.Load(png));
    EXPECT_EQ(texture.Pixels().At(2, 0), Blue);
    EXPECT_EQ(texture.Pixels().At(2, 1), Red);

    png.resize(png.size() / 2);
    EXPECT_FALSE(texture.Load(png));
    EXPECT_FALSE(texture.Load({}));
    // The failed attempts must leave the earlier picture in place, with its width of 3.
    EXPECT_EQ(texture.Width(), 3);
    EXPECT_GT(Texture::FromBytes(png)->Width(), 8);
}

TEST(PictureSize, IsReadBeforeMemoryIsReserved)
{
    auto bytes = [](std::string_view text) { return std::as_bytes(std::span(text)); };
    using namespace std::string_view_literals;
    // The formats store their sizes differently. The PNG bytes 01 02 mean 256 + 2 = 258, the GIF
    // has its low byte first, and this WebP holds each side less one, so hexadecimal 63, which is
    // 99, means 100. Unknown or empty input gives 0 x 0.
    struct Case {
        std::string_view file;
        int width, height;
    } cases[] = {
        {"\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0\x01\x02\0\0\0\x05"sv, 258, 5},
        {"\xff\xd8\xff\xe0\0\x04\x01\x01\xff\xc0\0\x11\x08\0\x07\x01\0\x03"sv, 256, 7},
        {"GIF89a\x0a\0\x01\x01"sv, 10, 257},
        {"RIFF\0\0\0\0WEBPVP8X\x0a\0\0\0\0\0\0\0\x63\0\0\xc7\0\0"sv, 100, 200},
        {"<svg viewBox='0 0 9 9'/>"sv, 0, 0},
        {""sv, 0, 0},
    };
    for (const Case& c : cases) {
        PictureSize size = ReadPictureSize(bytes(c.file));
        EXPECT_EQ(size.width, c.width) << c.file;
        EXPECT_EQ(size.height, c.height) << c.file;
    }
    // These bytes end right after the claimed size. The refusal must therefore rest on the header
    // alone, before any pixels are looked for.
    Result<Bitmap> bomb = Bitmap::Decode(bytes("\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0\xff\xff\0\0\xff\xff"sv));
    ASSERT_FALSE(bomb);
    EXPECT_EQ(bomb.Message(), "a picture of 65535 x 65535 pixels is too large");

    const Bitmap image(20, 30, {200, 100, 50});
    EXPECT_EQ(ReadPictureSize(image.EncodeJpeg()).height, 30);
    EXPECT_EQ(Bitmap::Decode(image.EncodeJpeg())->Width(), 20);
}

TEST(PictureMemory, HoldsSoMuchAndNoMore)
{
    test::LogLines log;
    const std::vector<std::byte> png = Bitmap(100, 50, Red).EncodePng();
    // At four bytes a pixel, each picture takes 100 x 50 x 4 = 20,000 bytes. Two fit, and a third
    // would need 60,000.
    PictureMemory room(50'000);
    std::shared_ptr<Texture> first = room.Load(png, "first"), second = room.Load(png, "second");
    EXPECT_TRUE(first && second);
    EXPECT_FALSE(room.Load(png, "third"));
    EXPECT_THAT(log.Take(), testing::StartsWith("picture third: no room for 100 x 50 pixels"));
    // Dropping the last reference to the texture gives its room back.
    first = nullptr;
    EXPECT_TRUE(room.Load(png, "third"));

    // The picture is halved until it fits into 40 pixels: 100 x 50, then 50 x 25, then 25 x 12,
    // rounded down. The texture also has to outlive the PictureMemory, which is gone after this
    // statement.
    const auto small = PictureMemory(6'400, 40).Load(png, "icon");
    ASSERT_TRUE(small);
    EXPECT_EQ(std::pair(small->Width(), small->Height()), std::pair(25, 12));
    EXPECT_EQ(small->Pixels().At(24, 11), Red);
    EXPECT_FALSE(DecodeSmall(Bitmap(5000, 1).EncodePng(), 40)) << "a picture of 5000 x 1 pixels is no icon";
}

TEST(PictureFile, WhateverIsMissingOrTooMuchDecodingEnds)
{
    using namespace std::literals;
    auto decode = [](std::string_view file) { return Bitmap::Decode(std::as_bytes(std::span(file))); };
    Bitmap image(16, 16, Red);
    // The diagonal gets a different alpha in each pixel. The first one is fully transparent but
    // has some blue, which must survive as well.
    for (int i = 0; i < 16; ++i)
        image.At(i, i) = {uint8_t(i * 9), uint8_t(i * i), 3, uint8_t(i * 16)};
    const std::vector<std::byte> png = image.EncodePng();
    const std::string_view whole(reinterpret_cast<const char*>(png.data()), png.size());
    EXPECT_EQ(decode(whole)->Pixels(), image.Pixels());
    // The end mark of a PNG takes 12 bytes. Any cut before it loses data and must be refused,
    // while a cut exactly there is accepted below.
    for (size_t length = 0; length < whole.size() - 12; ++length)
        EXPECT_FALSE(decode(whole.substr(0, length))) << length;
    EXPECT_TRUE(decode(whole.substr(0, whole.size() - 12))) << "a file without its end mark must still load";

    // A GIF of 4 x 4 pixels, whose first frame claims to have 65535 x 65535.
    Result<Bitmap> gif = decode("GIF89a\x04\0\x04\0\0\0\0,\0\0\0\0\xff\xff\xff\xff\0\x02\x02\x44\x01\0;"sv);
    ASSERT_FALSE(gif);
    EXPECT_EQ(gif.Message(), "a picture of 65535 x 65535 pixels is too large");
    EXPECT_FALSE(decode("GIF89a\x04\0\x04\0\0\0\0!\xf9\x09"sv)) << "the file ends inside an extension block";

    // The header describes a tiny picture, but a thousand scans follow it. Decoding must give up
    // with a message instead of working through them all.
    std::string scans = "\xff\xd8\xff\xc2\0\x0b\x08\x10\0\x10\0\x01\x01\x11\0"s;
    for (int i = 0; i < 1000; ++i)
        scans += "\xff\xda\0\x08\x01\x01\0\0\0\0"sv;
    EXPECT_EQ(decode(scans).Message(), "a JPEG with too many scans");
}
