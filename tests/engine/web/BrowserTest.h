/// Base of tests that show web pages with the real browser. Wait runs frames in real time.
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

    /// Runs frames until isDone returns true. Returns false if that takes longer than `seconds`.
    static bool Wait(const std::function<bool()>& isDone, double seconds = 20);
    /// Runs a script in the page. Returns its value, "error: ..." or "no answer".
    static std::string Run(engine::Ref<engine::WebView> view, const std::string& script);
    /// Touches a point that is counted from the top left of the page. The window must have the usual size of these
    /// tests.
    static void Touch(int source, engine::TouchPhase phase, float x, float y);
    static void Tap(float x, float y);
    /// Returns the ids of the browser's processes whose command line contains the word.
    std::vector<int> Helpers(std::string_view word = "");

    TestFolder folder;
    std::unique_ptr<engine::Display> display =
        std::move(*engine::Display::Open({.width = 540, .height = 960, .offscreen = true}));

private:
    std::set<int> sessions; ///< process sessions of the browser
};

} // namespace test
