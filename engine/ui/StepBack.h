/// The way back from a window or a screen: Escape presses it like a finger. Of all that are there the foremost counts,
/// and none while something without a way back covers the screen, or what covers it has only just come.
///
///     Home  from=ui/IconButton
///         +Button  click=[ShopController.GoToHome]
///         +StepBack
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Event.h"

namespace engine {

class StepBack : public Component {
public:
    void Describe(Describer&);

    Event<> pressed;        ///< for an element that is no button
    bool isForGood = false; ///< what it gives up never comes back: Escape doesn't press it, nor anything behind it

    void OnCreated() override;

private:
    static void FollowKey();
};

} // namespace engine
