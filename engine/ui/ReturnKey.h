/// The return key presses the bright button of a window like a finger, also while a line is typed there. It must be the
/// only one, and a finger could reach it: what lies behind another window isn't meant.
///
///     Window
///         +Image  sprite=ui/panel/base
///         +ReturnKey  look=ui/button/primary
#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/object/Component.h"

namespace engine {

class Button;

class ReturnKey : public Component {
public:
    void Describe(Describer&);

    SpriteRef look; ///< of the bright button

    void OnCreated() override;

private:
    static void FollowKey();
    Ref<Button> BrightButton() const;
};

} // namespace engine
