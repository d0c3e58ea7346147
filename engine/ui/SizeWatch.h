/// Tells when an element is to be drawn with another size, or on a screen of another size, than when it was last told;
/// so also before it is drawn for the first time, and when it comes back after a change. All is laid out and cameras
/// fit the screen by then. Whoever has measured something measures again:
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
