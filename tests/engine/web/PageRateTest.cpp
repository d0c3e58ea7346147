/*
 * Checks that a shown web page makes the program run more frames than its target rate asks for,
 * while the target itself stays as it was set. The same half second is counted twice, in a fresh
 * application each time: first with a hidden page, then with a shown one.
 */
#include "engine/app/Application.h"
#include "engine/object/Time.h"
#include "engine/web/WebView.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/object/Probe.h"

using namespace engine;

class PageRateTest : public test::WorldTest {
protected:
    /// Runs the program for half a second. Returns the number of its frames.
    static long CountFrames()
    {
        // The routine must be started before Run, because its Quit is what ends the loop.
        const Ref<Object> clock = CreateObject("Clock");
        Start(clock, []() -> Routine {
            co_await SecondsReal(0.5f);
            Application::Current()->Quit();
        }());
        const long before = Time::FrameCount();
        Application::Current()->Run();
        return Time::FrameCount() - before;
    }

    TestFolder folder;
};

TEST_F(PageRateTest, AShownPageKeepsItsPaceBehindASlowGame)
{
    for (const bool isShown : {false, true}) {
        auto application = Application::Start({.display = false, .sound = false, .dataFolder = folder.path});
        ASSERT_TRUE(application) << application.Message();
        (*application)->SetTargetFrameRate(10);
        test::Frames();
        const Ref<WebView> view = CreateObject("Page")->Add<WebView>();
        if (isShown)
            view->Show();
        const long frames = CountFrames();
        // More than 10 frames in half a second means over 20 a second, twice the target.
        EXPECT_EQ(frames > 10, isShown) << frames; // about 30 with a page and 8 without, fewer on a busy machine
        EXPECT_EQ((*application)->TargetFrameRate(), 10);
    }
}
