/*
 * Turns touches or pointer events on an object into a press and a release. OnFrame watches the
 * touches itself, unless isUseMouse leaves that to OnPointerDown and OnPointerUp. Both ways end in
 * PressSprite and ReleaseSprite, which drop the tap in a pause or after a game over, if so set,
 * and otherwise hand it to Answer. OnStarted must run first, because IsUnder needs the cameras
 * found there.
 */
#include "game/play/stage/OnTapSprite.h"

#include "engine/input/Haptics.h"
#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/object/NamedCall.h"
#include "engine/object/World.h"
#include "engine/view/Camera.h"
#include "game/core/FrameOrder.h"
#include "game/data/DebugLog.h"
#include "game/data/SettingController.h"
#include "game/play/GameController.h"
#include "game/play/GameStatic.h"
#include "game/play/judging/Touching.h"
#include "game/ui/controls/ButtonController.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(OnTapSprite)
{
    OPEN_CLASS()
    BASES(IPointerDown, IPointerUp)
    FIELDS(onTap, onTapUp, messageObject, isPreventTouchNoteBehide, ignoreWhenPauseGame, ignoreWhenGameOver, isUseMouse)
    RUNTIME(isPressed)
    ORDER(FrameOrder::TappableSprites)
}

void OnTapSprite::OnStarted()
{
    cachedMainCamera = Camera::Main();
    if (const Ref<Object> map = FindObject("MapCamera"))
        cachedMapCamera = map->Get<Camera>();
    // A button on the same object is clicked as one more listener of onTap.
    if (const Ref<ButtonController> button = Get<ButtonController>())
        onTap.Add(button, [button] { button->Click(); });
}

bool OnTapSprite::IsUnder(Vec2 screenPoint)
{
    const Ref<Camera> camera = cachedMapCamera && GetObject().layer == "Map" ? cachedMapCamera : cachedMainCamera;
    // Looks through all colliders at this point, so another one in front of the object doesn't
    // block the tap.
    return camera && std::ranges::any_of(CollidersAt(screenPoint, *camera), [this](const ColliderHit& hit) {
               return &hit.collider->GetObject() == &GetObject();
           });
}

/// Handles one finger at a time, until that finger is lifted or slides off.
void OnTapSprite::OnFrame()
{
    if (isUseMouse)
        return;
    if (isPressed) {
        const Touch* touch = Input::Get().Find(pressedFinger);
        // A finger that is no longer listed counts as lifted, so a press can't get stuck.
        const bool isHeld = touch && touch->phase != TouchPhase::Ended && touch->phase != TouchPhase::Cancelled;
        if (isHeld && IsUnder(touch->position))
            return;
        // Cleared even if ReleaseSprite then ignores the tap, so that the next finger can press.
        isPressed = false;
        return ReleaseSprite();
    }
    for (const Touch& touch : Input::Get().Touches())
        if (touch.phase == TouchPhase::Began && touch.key == 0 && IsUnder(touch.position)) {
            isPressed = true;
            pressedFinger = touch.finger;
            return PressSprite();
        }
}

void OnTapSprite::OnPointerDown(const PointerEvent&)
{
    if (isUseMouse)
        PressSprite();
}

void OnTapSprite::OnPointerUp(const PointerEvent&)
{
    if (isUseMouse)
        ReleaseSprite();
}

static Ref<GameController> Play() { return GameStatic::ins ? GameStatic::ins->gameController : nullptr; }

bool OnTapSprite::IsIgnored() const
{
    const Ref<GameController> play = Play();
    // Without a play there is neither a pause nor a game over, so nothing is ignored.
    return play &&
           ((ignoreWhenPauseGame && play->IsPaused()) || (ignoreWhenGameOver && play->State() == GameState::GAME_OVER));
}

void OnTapSprite::PressSprite()
{
    if (IsIgnored())
        return;
    DebugLog::Log("OnMouseDown :: {}", Name());
    Answer(onTap, "OnTapSpriteDown", &Touching::PushObjectPreventTouchDown);
    if (SettingController::isVibration)
        Haptics::MediumImpact();
}

void OnTapSprite::ReleaseSprite()
{
    // Checked again here, so a press that is lifted during a pause may have run onTap without
    // onTapUp.
    if (IsIgnored())
        return;
    DebugLog::Log("OnMouseUp :: {}", Name());
    Answer(onTapUp, "OnTapSpriteUp", &Touching::PushObjectPreventTouchUp);
}

// Runs the listeners first, then the named function, then passes the collider to the play's
// touching. Only the last step needs a play and a box collider.
void OnTapSprite::Answer(Event<>& event, std::string_view message, Block block)
{
    event();
    if (messageObject)
        CallByName(*messageObject, message, Ref<Managed>(this));
    const Ref<BoxCollider2D> collider = Get<BoxCollider2D>();
    if (const Ref<GameController> play = Play(); play && isPreventTouchNoteBehide && collider)
        (play->touching.*block)(collider);
}

} // namespace rvx
