/// Lets players tap an object of the scene. The object needs a box collider, which also keeps the tap from hitting
/// notes behind it.
///
///     Bell
///         +BoxCollider2D  size=[1 1]
///         +OnTapSprite  onTap=[Bells:GameCounter.Count(1)]
#pragma once

#include "engine/object/Event.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/ui/Pointer.h"

namespace rvx {

class Touching;

class OnTapSprite : public engine::Component, public engine::IPointerDown, public engine::IPointerUp {
public:
    void Describe(engine::Describer&);

    engine::Event<> onTap, onTapUp;
    /// Its functions OnTapSpriteDown and OnTapSpriteUp are called with this component.
    engine::Ref<engine::Object> messageObject;
    bool isPreventTouchNoteBehide = true;
    bool ignoreWhenPauseGame = true;
    bool ignoreWhenGameOver = true;
    /// Interface elements in front of the object take the tap, and sliding off the object doesn't end the tap.
    bool isUseMouse = false;
    bool isPressed = false;

    void PressSprite();
    void ReleaseSprite();

    void OnStarted() override;
    void OnFrame() override;
    void OnPointerDown(const engine::PointerEvent&) override;
    void OnPointerUp(const engine::PointerEvent&) override;

private:
    using Block = void (Touching::*)(engine::Ref<engine::BoxCollider2D>);

    bool IsUnder(engine::Vec2 screenPoint);
    bool IsIgnored() const;
    void Answer(engine::Event<>& event, std::string_view message, Block block);

    int pressedFinger = -1;
    engine::Ref<engine::Camera> cachedMainCamera, cachedMapCamera;
};

} // namespace rvx
