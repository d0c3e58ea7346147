/// Marks the button that leads back from a dialog or a screen: Escape presses it. If there are several, Escape presses
/// the foremost one. It presses none if the screen is covered by something without such a button, or by something that
/// has just appeared.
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

    Event<> pressed; ///< for an element that isn't a button
    /// True if the player would lose something for ever by pressing this button. Escape then presses neither this
    /// button nor one behind it.
    bool isForGood = false;

    void OnCreated() override;

private:
    static void FollowKey();
};

} // namespace engine
