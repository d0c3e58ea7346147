/*
 * Checks the way from an animation file to pictures on the screen. Small functions write the file
 * as text, from single pictures up to whole layers. Flatten reads that text and runs the
 * preprocessor, which turns nested symbols into a flat list of nodes with a sprite for each frame,
 * and Shown prints this list as one letter per frame. Later tests check matrices and colour
 * effects alone, and then a MainAnimation that cuts its sprites from a texture of 4 by 4 pixels.
 */
#include "engine/graphics/Texture.h"
#include "engine/view/SpriteRenderer.h"
#include "game/stage/atlas/AtlasImage.h"
#include "game/stage/atlas/AtlasMaths.h"
#include "tests/engine/object/Probe.h"

#include <fmt/format.h>

using namespace engine;
using namespace rvx::Animate;

namespace {

// Functions that write an animation file with short keys, part by part

std::string Picture(const std::string& name) { return "{\"ASI\":{\"N\":\"" + name + "\"}}"; }

std::string Instance(const std::string& name, const std::string& more)
{
    // The matrix is the identity, so the instance stays where it is. A comma precedes the
    // additional keys, so they must not be empty.
    return "{\"SI\":{\"SN\":\"" + name + "\",\"IN\":\"\",\"M3D\":[1,0,0,0,0,1,0,0,0,0,1,0,0,0,0,1]," + more + "}}";
}

std::string Keyframe(int index, int duration, const std::string& elements)
{
    return fmt::format("{{\"I\":{},\"DU\":{},\"E\":[{}]}}", index, duration, elements);
}

std::string LayerOf(const std::string& name, const std::string& frames, const std::string& more = "")
{
    // Here the additional keys may be empty, but otherwise they must end with a comma of their
    // own.
    return "{\"LN\":\"" + name + "\"," + more + "\"FR\":[" + frames + "]}";
}

/// Returns a file with these layers and a symbol "walk", which shows the sprites a, b, c and d for one frame each.
std::string File(const std::string& layers, const std::string& moreSymbols = "")
{
    std::string walk;
    for (int i = 0; i < 4; ++i)
        walk += (i ? "," : "") + Keyframe(i, 1, Picture(std::string(1, char('a' + i))));
    // Additional symbols follow "walk" in the same list, so their text must begin with a comma.
    return "{\"AN\":{\"SN\":\"Hero\",\"TL\":{\"L\":[" + layers + "]}},\"SD\":{\"S\":[{\"SN\":\"walk\",\"TL\":{\"L\":[" +
           LayerOf("", walk) + "]}}" + moreSymbols + "]},\"MD\":{\"FRT\":24}}";
}

Result<FlatAnimation> Flatten(const std::string& file)
{
    const Result<ParsedAnimation> parsed = ReadAnimation(file);
    // A file that cannot be read passes its message on, so a test sees problems from both stages
    // in the same way.
    return parsed ? AnimationPreprocessor::Run(*parsed) : Error{parsed.Message()};
}

/// Returns a letter for each frame: the sprite that it shows, or "." if there is none.
std::string Shown(const FlatAnimation& flat, int frames)
{
    std::string text(size_t(frames), '.');
    // If several nodes show a sprite in the same frame, the later one in the order wins. Frames
    // past the requested number are ignored.
    for (const AtlasAnimationData* node : flat.order)
        for (const auto& [frame, sprite] : node->spriteByFrame)
            if (frame < frames)
                text[size_t(frame)] = sprite[0];
    return text;
}

} // namespace

TEST(AtlasFigure, SymbolsRunOnTheFramesAroundThem)
{
    struct Case {
        const char* how;
        int duration;
        const char* shown;
    };
    // The walk has 4 frames. Over 10 frames a movie clip repeats it: abcdabcdab. The first frame
    // is counted from 1, so a loop that starts at 3 begins with c. "PO" plays once and then shows
    // nothing, "SF" holds one frame, and an unknown mode shows nothing.
    for (const Case& c : {Case{R"("ST":"MC")", 10, "abcdabcdab.."},
                          {R"("ST":"G","LP":"LP","FF":3)", 6, "cdabcd......"},
                          {R"("ST":"G","LP":"PO","FF":1)", 10, "abcd........"},
                          {R"("ST":"G","LP":"SF","FF":2)", 5, "bbbbb......."},
                          {R"("ST":"G","LP":"?","FF":2)", 5, "............"}}) {
        const auto flat = Flatten(File(LayerOf("", Keyframe(0, c.duration, Instance("walk", c.how)))));
        ASSERT_TRUE(flat) << flat.Message();
        EXPECT_EQ(Shown(*flat, 12), c.shown) << c.how;
    }
}

TEST(AtlasFigure, AMovieClipPlaysOnInTheNextKeyframe)
{
    const std::string clip = Instance("walk", R"("ST":"MC")");
    const auto flat = Flatten(File(LayerOf("", Keyframe(0, 6, clip) + "," + Keyframe(6, 3, clip))));
    ASSERT_TRUE(flat) << flat.Message();
    // The second keyframe starts at frame 6, where the clip has reached c. Starting over would
    // give "abcdababc".
    EXPECT_EQ(Shown(*flat, 9), "abcdabcda");
    // A layer without a name still needs a key of its own, built from the name of the animation.
    EXPECT_TRUE(flat->LayerStateObjDICT.contains("HeroBlankLayer"));
}

TEST(AtlasFigure, TheLastElementLiesInFrontAndMasksShowNothingThemselves)
{
    const auto flat = Flatten(File(LayerOf("top", Keyframe(0, 1, Picture("a") + "," + Picture("b"))) + "," +
                                   LayerOf("hole", Keyframe(0, 1, Picture("m")), R"("LT":"Clp",)") + "," +
                                   LayerOf("under", Keyframe(0, 1, Picture("u")), R"("Clipped_by":"hole",)")));
    ASSERT_TRUE(flat) << flat.Message();
    const auto node = [&](const char* name) -> const AtlasAnimationData& { return *flat->LayerStateObjDICT.at(name); };
    // Keys are joined from the animation, layer and sprite names, and a smaller order lies further
    // in front. So b covers a, and both cover the layer below.
    EXPECT_LT(node("Herotopb").sortingOrderByFrame.at(0), node("Herotopa").sortingOrderByFrame.at(0));
    EXPECT_LT(node("Herotopa").sortingOrderByFrame.at(0), node("Herounderu").sortingOrderByFrame.at(0));
    EXPECT_TRUE(node("Heroholem").spriteByFrame.empty());
    EXPECT_EQ(node("Heroholem").maskSpriteByFrame.at(0), "m");
    // The link to the mask is kept at the layer's node, while the sprite below it carries just a
    // mark.
    EXPECT_EQ(node("Herounder").clipper, &node("Herohole"));
    EXPECT_TRUE(node("Herounderu").isUnderMask);
}

TEST(AtlasFigure, ColoursMultiplyDownTheTree)
{
    const std::string half = R"("ST":"MC","color":{"M":"CBRT","BRT":-0.5})";
    const std::string inner =
        ",{\"SN\":\"in\",\"TL\":{\"L\":[" + LayerOf("", Keyframe(0, 1, Instance("walk", half))) + "]}}";
    const auto flat = Flatten(File(LayerOf("", Keyframe(0, 1, Instance("in", half))), inner));
    ASSERT_TRUE(flat) << flat.Message();
    const AtlasAnimationData* leaf = nullptr;
    // Nodes for layers and symbols have no sprites of their own, so this ends with the last node
    // that shows one.
    for (const AtlasAnimationData* node : flat->order)
        leaf = node->spriteByFrame.empty() ? leaf : node;
    ASSERT_TRUE(leaf);
    // Brightness -0.5 leaves a factor of 0.5. The outer and the inner instance both apply it,
    // which gives 0.25, and alpha stays 1.
    EXPECT_EQ(leaf->colourByFrame.at(0).multiplier, (Color{0.25f, 0.25f, 0.25f, 1}));
}

TEST(AtlasFigure, DamagedFilesEndWithAReason)
{
    const std::string clip = R"("ST":"MC")";
    const std::string own =
        ",{\"SN\":\"me\",\"TL\":{\"L\":[" + LayerOf("", Keyframe(0, 1, Instance("me", clip))) + "]}}";
    const std::string empty = ",{\"SN\":\"no\",\"TL\":{\"L\":[" + LayerOf("", Keyframe(0, 0, "")) + "]}}";
    struct Case {
        const char* what;
        std::string file, problem;
    };
    // An empty problem means that the file must be accepted. That holds for the last two, where a
    // symbol contains itself or has no frames to repeat: both must come to an end without an
    // error.
    for (const Case& c :
         {Case{"not JSON", "{", "line 1"},
          {"another file", "{\"frames\":{}}", "no animation"},
          {"an unknown symbol", File(LayerOf("", Keyframe(0, 1, Instance("x", clip)))), "no symbol \"x\""},
          {"a mask that comes later", File(LayerOf("", "", R"("Clipped_by":"m",)")), "masked"},
          {"no end", File(LayerOf("", Keyframe(0, 2'000'000'000, Instance("walk", clip)))), "sensible length"},
          {"too much", File(LayerOf("", Keyframe(0, 99'999, Instance("walk", clip)))), "too many"},
          {"a short matrix", File(LayerOf("", Keyframe(0, 1, R"({"SI":{"SN":"walk","M3D":[1]}})"))), "16 numbers"},
          {"itself within itself", File(LayerOf("", Keyframe(0, 5, Instance("me", clip))), own), ""},
          {"a symbol without frames", File(LayerOf("", Keyframe(0, 5, Instance("no", clip))), empty), ""}}) {
        const auto flat = Flatten(c.file);
        EXPECT_EQ(bool(flat), c.problem.empty()) << c.what;
        EXPECT_TRUE(flat || flat.Message().find(c.problem) != std::string::npos) << c.what << ": " << flat.Message();
    }
}

TEST(AtlasFigure, MatricesBecomePlacesAnglesAndSizes)
{
    const float c = std::cos(2 * Pi / 3), s = std::sin(2 * Pi / 3);
    // The axes are stored as rows and the position in the last row. The turn of 120 degrees comes
    // back as 60 degrees with a width of -1, so angle and size are only right together.
    const decomposedMat turned = ComputeDecomposedMat({{{c, s}, {-s, c}, {0, 0, 1}, {10, 20, 0, 1}}}, "arm");
    EXPECT_EQ(turned.Position, Vec3(10, 20, 0));
    EXPECT_NEAR(turned.Rotation.z, Pi / 3, 1e-4f);
    EXPECT_NEAR(turned.Scaling.x, -1, 1e-4f);
    // The first axis has no length and therefore no direction. The result must be a width of 0 and
    // no turn, not a division by zero.
    const decomposedMat flat = ComputeDecomposedMat({{{}, {0, 1}, {0, 0, 1}, {0, 0, 0, 1}}}, "flat");
    EXPECT_EQ(flat.Scaling, Vec3(0, 1, 1));
    EXPECT_EQ(flat.Rotation, Vec3());
}

TEST(AtlasFigure, EffectsBecomeFactorsAndOffsets)
{
    const auto tint = TintToAdvanced("#fF0000", 0.5f);
    ASSERT_TRUE(tint);
    // Half of the red tint: the picture keeps a factor of 0.5, and 0.5 is added to red. Alpha is
    // not changed.
    EXPECT_EQ(*tint, (ColorTransformPair{{0.5f, 0.5f, 0.5f, 1}, {0.5f, 0, 0, 0}}));
    EXPECT_FALSE(TintToAdvanced("#ff00", 1));
    EXPECT_FALSE(TintToAdvanced("#ff00zz", 1));
    // Brightening scales down to 0.75 and adds 0.25, which moves colours towards white. Darkening
    // has the same factor but adds nothing.
    EXPECT_EQ(BrightnessToAdvanced(0.25f), (ColorTransformPair{{0.75f, 0.75f, 0.75f, 1}, {0.25f, 0.25f, 0.25f, 0}}));
    EXPECT_EQ(BrightnessToAdvanced(-0.25f), (ColorTransformPair{{0.75f, 0.75f, 0.75f, 1}, {0, 0, 0, 0}}));
}

namespace {

class AtlasPlayer : public test::WorldTest {
protected:
    static MainAnimation::TextRef Text(std::string text)
    {
        return std::make_shared<TextAsset>(TextAsset{"file", std::move(text)});
    }
    // The default map has one plain sprite, one that was turned when it was packed, and one at 9,
    // 9, beyond the texture.
    bool Init(const char* map = R"({"ATLAS":{"SPRITES":[{"SPRITE":{"name":"a","x":0,"y":0,"w":2,"h":1}},
        {"SPRITE":{"name":"b","x":0,"y":1,"w":1,"h":3,"rotated":true}},{"SPRITE":{"name":"c","x":9,"y":9,"w":1,"h":1}}]}})")
    {
        const std::string file = File(LayerOf("", Keyframe(0, 4, Instance("walk", R"("ST":"MC")"))));
        return player->Init(Text(file), Text(map), std::make_shared<Texture>(Bitmap(4, 4)), {});
    }

    Ref<MainAnimation> player = CreateObject("Figure")->Add<MainAnimation>();
};

} // namespace

TEST_F(AtlasPlayer, CutsItsSpritesFromTheTextureAndPreviewsThem)
{
    ASSERT_TRUE(Init());
    EXPECT_EQ(player->spriteTable.size(), 2u) << "the third sprite is outside the texture";
    // The source counts from the bottom edge: in a texture 4 pixels high, a sprite of height 1 at
    // the top starts at 4 - 0 - 1 = 3.
    EXPECT_EQ(player->spriteTable.at("a").sprite->source, (Rect{0, 3, 2, 1}))
        << "positions must be counted from the top left corner";
    // The end lies far behind the 4 frames of the animation, yet the player must return to 0 after
    // frame 3.
    player->endFrame = 99;
    std::string seen;
    for (int i = 0; i < 5; ++i) {
        seen += std::to_string(player->currentFrame);
        player->UpdateTimeline(0);
    }
    EXPECT_EQ(seen, "01230");
    const auto displays = FindAll<SpriteRenderer>();
    EXPECT_EQ(displays.size(), 4u);
    player->HideAllGameObjects();
    for (const auto& display : displays)
        EXPECT_FALSE(display->visible);
    EXPECT_FALSE(Init()) << "must be initialised only once";
    DestroyNow(&player->GetObject());
    test::Frames(2);
    // The renderers belong to the player's figure and must disappear with it.
    EXPECT_TRUE(FindAll<SpriteRenderer>(true).empty());
}

TEST_F(AtlasPlayer, ShowsPicturesUprightHoweverTheyWerePacked)
{
    ASSERT_TRUE(Init());
    const Ref<AtlasImage> image = player->GetObject().Add<AtlasImage>();
    DrawList list;
    Painter painter{list, {}};
    image->Draw(painter);
    EXPECT_TRUE(list.Quads().empty()) << "must show nothing before the first frame";
    // The fraction is cut off, so 1.9 still shows frame 1, which is "b".
    image->frame = 1.9f;
    image->Draw(painter);
    ASSERT_EQ(list.Quads().size(), 1u);
    // "b" is three pixels wide and was turned when it was packed: the upper left corner in the texture is the lower
    // left corner of the picture.
    const auto& corners = list.Quads()[0].corner;
    // The smallest u - v finds the corner with the lowest u and the highest v, the upper left one
    // in the texture. The picture hangs down from y = 0, so its lower edge is at -1.
    const auto& found = *std::ranges::min_element(corners, {}, [](const auto& each) { return each.u - each.v; });
    EXPECT_FLOAT_EQ(found.x, 0);
    EXPECT_FLOAT_EQ(found.y, -1);
    float right = 0;
    for (const auto& corner : corners)
        right = std::max(right, corner.x);
    EXPECT_FLOAT_EQ(right, 3);
}

TEST_F(AtlasPlayer, ASpriteMapThatDoesNotFitIsRefused)
{
    // The animation itself is the one that works in the other tests, so the refusal comes from the
    // map, whose two entries share a name and have no position.
    EXPECT_FALSE(
        Init(R"({"ATLAS":{"SPRITES":[{"SPRITE":{"name":"a","w":1,"h":1}},{"SPRITE":{"name":"a","w":1,"h":1}}]}})"));
    EXPECT_TRUE(player->HasFailed());
}
