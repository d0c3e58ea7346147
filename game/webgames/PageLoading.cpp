/*
 * Keeps the loading screen up to date while a web page loads, and gives up after a standstill.
 */
#include "game/webgames/PageLoading.h"

#include "engine/base/Numbers.h"
#include "engine/object/Time.h"
#include "game/core/language/TextTranslator.h"
#include "game/ui/loading/SceneLoading.h"

namespace rvx {

using namespace engine;

static constexpr double LongestStandstill = 30; ///< seconds without progress

Routine UntilPageLoaded(Ref<WebView> page)
{
    float progress = 0;
    double since = Time::RealNow();
    // The page is checked in each round, because it can be destroyed while the routine waits.
    while (page && page->IsLoading() && Time::RealNow() - since < LongestStandstill) {
        if (std::exchange(progress, page->Progress()) != progress)
            since = Time::RealNow();
        // The cast cuts off decimals: 0.996 is shown as 99%.
        SceneLoading::Instance()->ShowCustomLoadingText(
            Format("{0} {1}%", Translated("Loading..."), int(progress * 100)));
        co_await NextFixedStep();
    }
}

} // namespace rvx
