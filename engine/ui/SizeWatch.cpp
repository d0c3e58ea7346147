/*
 * Finds the running elements for which their own size or the screen's differs from the one last
 * told, calls their listeners, and then arranges the interface again if there were any.
 */
#include "engine/ui/SizeWatch.h"

#include "engine/object/Describe.h"
#include "engine/object/Running.h"
#include "engine/ui/Canvas.h"
#include "engine/view/Screen.h"

namespace engine {

DESCRIBE(SizeWatch) { NEEDS_RECT() }

Event<>& SizeWatch::Of(Object& element) { return element.GetOrAdd<SizeWatch>()->onResized; }

void SizeWatch::TellAll()
{
    std::vector<Ref<SizeWatch>> resized; // collected first, because listeners may show and hide elements
    ForEachRunning<SizeWatch>([&](SizeWatch& watch) {
        const Vec2 size = watch.GetTransform().Size(), screen = Screen::Size();
        if (size == watch.toldSize && screen == watch.toldScreen)
            return;
        // Stored before the listeners run, so a size that they change counts as new at the next
        // call.
        watch.toldSize = size;
        watch.toldScreen = screen;
        resized.push_back(&watch);
    });
    for (const Ref<SizeWatch>& watch : resized)
        if (watch)
            watch->onResized();
    if (!resized.empty())
        Canvas::LayoutNow();
}

} // namespace engine
