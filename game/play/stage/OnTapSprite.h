/// Lets a thing in the scene be tapped. It needs a box collider beside it, which also keeps the tap from the notes
/// behind it.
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
    engine::Ref<engine::Object> messageObject; ///< its OnTapSpriteDown and OnTapSpriteUp are called with this
    bool isPreventTouchNoteBehide = true;
    bool ignoreWhenPauseGame = true;
    bool ignoreWhenGameOver = true;
    bool isUseMouse = false; ///< elements of the interface before it keep the tap; sliding off doesn't end it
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
