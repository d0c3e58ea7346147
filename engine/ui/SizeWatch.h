/// Calls its listeners before an element is drawn, if the size of the element or of the screen has changed since the
/// last call. So they are also called before the element is drawn for the first time, and when it is shown again after
/// a change. All elements are arranged by then, and cameras fit the screen. Use it to update values that depend on a
/// measured size:
///
///     SizeWatch::Of(*view).Add(this, [this] { PlaceTimeline(); });
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Event.h"

namespace engine {

class SizeWatch : public Component {
public:
    void Describe(Describer&);

    static Event<>& Of(Object& element);
    static void TellAll();

private:
    Event<> onResized;
    Vec2 toldSize, toldScreen;
};

} // namespace engine
