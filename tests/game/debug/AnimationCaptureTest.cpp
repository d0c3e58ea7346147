/*
 * Runs the animation capture and the texture scaler on an offscreen display and checks single
 * pixels of the results. The capture works frame by frame, so its camera and figure are set first,
 * then frames run and the PNG files are read back. The scaler gives its result within the call.
 */
#include "game/debug/AnimationCapture.h"

#include "engine/base/Files.h"
#include "engine/view/Display.h"
#include "engine/view/SpriteRenderer.h"
#include "game/core/TextureScaler.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/object/Probe.h"

using namespace engine;
using namespace rvx;

namespace {

class PictureTools : public test::WorldTest {
protected:
    TestFolder folder;
    std::unique_ptr<Display> display = std::move(*Display::Open({.width = 90, .height = 160, .offscreen = true}));
};

} // namespace

TEST_F(PictureTools, AnAnimationBecomesNumberedPicturesOnATransparentGround)
{
    const Ref<Camera> camera = CreateObject("Camera")->Add<Camera>();
    // Alpha 0 is what makes the corner (2, 2) of the saved picture transparent.
    camera->clearColor = {0, 0, 0, 0};
    const Ref<Object> figure = CreateObject("Figure");
    figure->Add<SpriteRenderer>()->sprite = MakeSprite(std::make_shared<Texture>(Bitmap(100, 100, {255, 0, 0})));
    const Ref<AnimationCapture> capture = CreateObject("Capture")->Add<AnimationCapture>();
    capture->captureCamera = camera;
    capture->targetObject = figure;
    test::Frames(15); // captures the first frame and each seventh one after it
    // Frames 0, 7 and 14 are captured, so the index has reached 3 and the last file is frame_0002.
    EXPECT_EQ(capture->frameIndex, 3);
    EXPECT_FALSE(camera->target);
    const std::string first = GetFolders().work + "/AnimationFrames/frame_0000.png";
    const Result<Bitmap> picture = Bitmap::Read(first);
    ASSERT_TRUE(picture) << picture.Message();
    EXPECT_EQ(picture->At(45, 80), Pixel(255, 0, 0));
    EXPECT_EQ(picture->At(2, 2).a, 0);
    EXPECT_TRUE(FileExists(GetFolders().work + "/AnimationFrames/frame_0002.png"));
}

TEST_F(PictureTools, TexturesAreScaledCroppedAndPadded)
{
    Bitmap quarters(2, 2, {255, 0, 0});
    quarters.At(0, 0) = {0, 0, 255};
    const auto source = std::make_shared<Texture>(quarters);
    // Each source pixel becomes 4 wide and 2 high: blue covers x 0 to 3 and y 0 to 1, so (4, 1)
    // and (3, 2) are already red.
    const auto large = TextureScaler::ScaledCopy(source, 8, 4, TextureFilter::Nearest);
    ASSERT_TRUE(large);
    EXPECT_EQ(large->Pixels().At(3, 1), Pixel(0, 0, 255));
    EXPECT_EQ(large->Pixels().At(4, 1), Pixel(255, 0, 0));
    EXPECT_EQ(large->Pixels().At(3, 2), Pixel(255, 0, 0));
    EXPECT_EQ(source->Width(), 2);
    EXPECT_EQ(source->filter, TextureFilter::Nearest);

    // The width grows from 2 to 4 with transparent pixels on the right, and the height is cut to
    // row 0.
    const auto padded = TextureScaler::CropOrPad(*source, 4, 1);
    EXPECT_EQ(padded->Pixels().At(0, 0), Pixel(0, 0, 255));
    EXPECT_EQ(padded->Pixels().At(2, 0).a, 0);

    // A width of 0 is refused with false.
    EXPECT_FALSE(TextureScaler::ScaleInPlace(*source, 0, 4, TextureFilter::Smooth));
    EXPECT_TRUE(TextureScaler::ScaleInPlace(*source, 4, 4, TextureFilter::Nearest));
    EXPECT_EQ(source->Pixels().At(1, 1), Pixel(0, 0, 255));
}
