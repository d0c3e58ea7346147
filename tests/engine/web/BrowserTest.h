/// For tests of web pages: a screen, real time, and the real browser.
#pragma once

#include "engine/input/Input.h"
#include "engine/view/Display.h"
#include "engine/web/WebView.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/object/Probe.h"

#include <functional>
#include <set>

namespace test {

class BrowserTest : public WorldTest {
protected:
    /// Waits until the browser and all that it has started are gone.
    ~BrowserTest() override;

    /// Runs frames until it holds. False after so many seconds.
    static bool Wait(const std::function<bool()>& isDone, double seconds = 20);
    /// Its value, or "error: ...".
    static std::string Run(engine::Ref<engine::WebView> view, const std::string& script);
    /// From the top left of the page, in the test's usual window.
    static void Touch(int source, engine::TouchPhase phase, float x, float y);
    static void Tap(float x, float y);
    /// The browser's processes whose command has this word.
    std::vector<int> Helpers(std::string_view word = "");

    TestFolder folder;
    std::unique_ptr<engine::Display> display =
        std::move(*engine::Display::Open({.width = 540, .height = 960, .offscreen = true}));

private:
    std::set<int> sessions; ///< in which they run
};

} // namespace test
