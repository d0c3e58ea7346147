/// Lets the return key press the element that the arrow keys have marked, or else the bright button of a screen or
/// dialog, as a finger would. This also works while a line is being typed there. The bright button must be the only one
/// outside of lists, and a finger must be able to reach it, so that a button behind a dialog isn't pressed. A button
/// with the picture of a price must be marked first, so that players don't pay by accident. The space bar does the same
/// if nothing else uses it: the player isn't typing, it doesn't act as a finger, and no component has hidden its press.
/// One component for the whole program sets the sprite of bright buttons and the pictures of prices:
///
///     Keys
///         +ReturnKey  look=ui/button/primary  prices=[ui/item/coin]
#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/object/Component.h"

#include <vector>

namespace engine {

class Button;
class Control;

class ReturnKey : public Component {
public:
    void Describe(Describer&);

    SpriteRef look;                              ///< the sprite of bright buttons
    std::vector<SpriteRef> prices;               ///< pictures on buttons that cost something
    static inline bool isTypedElsewhere = false; ///< true while the player types into something else than an InputField

    /// Returns the button that is pressed if no element is marked, or null.
    Ref<Button> BrightButton() const;
    bool HasPrice(const Control& control) const;

    /// Called when something else has used a press, such as a conversation. The next presses may be meant for it, too,
    /// so they press nothing for two seconds, or until another key goes down. A press that would have had no effect
    /// anyway, for example during a scene change, starts the two seconds again.
    void Pause();

    void OnCreated() override;
    void OnFrame() override;

private:
    void Press(int key);

    double pausedUntil = 0; ///< in real time
};

} // namespace engine
