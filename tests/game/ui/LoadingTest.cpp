/*
 * Takes three loading overlays through starting, waiting and closing. They are shared instances
 * that outlive a change of scene, so a test has to close what it opened before the next one
 * begins. The checks look at moments during a fade as well as after it, because a new start may
 * interrupt a closing overlay. Several closings happen with the time scale at 0, where only
 * movement in real time can finish.
 */
#include "engine/object/Time.h"
#include "game/ui/loading/AlphaLoading.h"
#include "game/ui/loading/SceneLoading.h"
#include "game/ui/loading/SceneLoadingIcon.h"
#include "tests/game/ui/UiTest.h"

#include <algorithm>

using namespace engine;
using namespace rvx;
using namespace test;

class LoadingTest : public UiTest {};

TEST_F(LoadingTest, PercentageStopsAt99UntilTheEnd)
{
    SceneLoading& overlay = *SceneLoading::Instance();
    overlay.EndLoading(); // the first screen ends a loading that was never started
    Seconds(0.5);
    overlay.StartLoading();
    EXPECT_EQ(overlay.loadingText->Text(), "0%");
    // The percentage rises by itself and can't know when the work is done, so it waits at 99.
    Seconds(8);
    EXPECT_EQ(overlay.content->transform.LocalScale().x, 1) << "the overlay must be visible";
    EXPECT_EQ(overlay.loadingText->Text(), "99%");
    LeaveScene();
    EXPECT_TRUE(overlay.content->IsActive());
    overlay.EndLoading();
    // The overlay shows 100% for a moment and is still there after one frame.
    Frames();
    EXPECT_EQ(overlay.loadingText->Text(), "100%");
    EXPECT_TRUE(overlay.bg->IsActive());
    Seconds(0.25);
    EXPECT_FALSE(overlay.bg->IsActive() || overlay.content->IsActive());

    // The player pauses at the very end. The overlay must close all the same, because it covers the menu.
    overlay.StartLoading();
    overlay.EndLoading();
    Frames();
    Time::SetScale(0);
    Seconds(1.3);
    EXPECT_FALSE(overlay.bg->IsActive());
    Time::SetScale(1);

    overlay.StartLoading();
    overlay.EndLoading();
    overlay.StartLoading(); // the latest call wins
    Seconds(0.5);
    EXPECT_TRUE(overlay.bg->IsActive());
    EXPECT_EQ(overlay.content->transform.LocalScale().x, 1);
    // Closes the overlay for the next test, which uses the same instance.
    overlay.EndLoading();
    Seconds(0.3);
}

TEST_F(LoadingTest, SkipOfAScreenThatIsGoneEndsTheWait)
{
    SceneLoading& overlay = *SceneLoading::Instance();
    int skipped = 0;
    overlay.StartLoading();
    // The action belongs to an object of the scene, so it is lost together with the scene.
    overlay.ShowCustomLoadingTextWithSkipButton("Loading", {CreateObject("Home"), [&] { ++skipped; }}, false);
    overlay.OnClickSkip();
    Seconds(0.5);
    EXPECT_EQ(skipped, 1);
    EXPECT_TRUE(overlay.content->IsActive()); // the screen decides when the overlay closes

    // "Home" is destroyed here, so there is no screen left that could close the overlay.
    LeaveScene();
    overlay.StartLoading();
    // A new start hides the button again. It comes back after ten seconds, for waits that take too
    // long.
    EXPECT_FALSE(overlay.btnSkip->IsActive());
    Seconds(10.1);
    EXPECT_TRUE(overlay.btnSkip->IsActive());
    overlay.OnClickSkip();
    Seconds(0.5);
    // The lost action doesn't run a second time. The overlay closes by itself instead, or the
    // player would be stuck.
    EXPECT_EQ(skipped, 1);
    EXPECT_FALSE(overlay.content->IsActive());
}

TEST_F(LoadingTest, FadingOverlayClosesOnEveryWay)
{
    AlphaLoading::Instance()->StartLoading(0.5f);
    Seconds(1);
    EXPECT_EQ(AlphaLoading::Instance()->bg->Alpha(), 1);

    // The overlay stays if another loading begins while it fades out.
    AlphaLoading::Instance()->EndLoading(0.5f);
    // 0.3 s of the 0.5 s have passed, so the overlay is half transparent and about to be
    // destroyed.
    Seconds(0.3);
    Ref<AlphaLoading> second = AlphaLoading::Instance();
    second->StartLoading(0.5f);
    EXPECT_EQ(second->loadingText->Text(), "0%");
    // Longer than the rest of the old fade, so a destruction that wasn't cancelled would show.
    Seconds(1);
    EXPECT_TRUE(second);
    EXPECT_EQ(second->bg->Alpha(), 1);

    // The overlay also disappears during a pause, where it would cover the pause menu.
    second->EndLoading(0.5f);
    Time::SetScale(0);
    Seconds(0.6);
    // A Ref turns false when its object is destroyed, which is how this test sees that the overlay
    // is gone.
    EXPECT_FALSE(second);

    Ref<AlphaLoading> paused = AlphaLoading::Instance();
    paused->EndLoading(0.5f);
    // An overlay that was never started has nothing to fade and goes at once, without a frame.
    EXPECT_FALSE(paused);
    Time::SetScale(1);

    Ref<AlphaLoading> forgotten = AlphaLoading::Instance();
    // Without a call of EndLoading the overlay gives up after this time. The 2.7 s below leave
    // room for these 2 s and a fade of 0.5 s.
    forgotten->maxTimeDestroy = 2;
    forgotten->StartLoading(0.5f);
    Seconds(2.7);
    EXPECT_FALSE(forgotten);
}

TEST_F(LoadingTest, IconsComeGoAndArePoppedByTaps)
{
    SceneLoadingIcon& overlay = *SceneLoadingIcon::Instance();
    // Counts the icons that are active and fully grown. Those that are still growing or shrinking
    // have another scale and are left out.
    auto countShown = [&] {
        return std::ranges::count_if(overlay.loadingImage, [](const Ref<Image>& icon) {
            return icon->GetObject().IsActive() && icon->GetTransform().LocalScale().x == 1;
        });
    };
    overlay.StartLoading();
    EXPECT_TRUE(overlay.bg->IsActive());
    LeaveScene();
    Seconds(1);
    EXPECT_EQ(countShown(), 8);
    overlay.OnClick();
    Seconds(0.3);
    // One tap pops one icon, and within 0.3 s no other has taken its place.
    EXPECT_EQ(countShown(), 7);
    overlay.EndLoading();
    Seconds(1);
    EXPECT_FALSE(overlay.bg->IsActive() || overlay.content->IsActive());
}
