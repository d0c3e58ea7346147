/*
 * Changes the look of scene objects on request: plays an animator's state by clip name, turns an
 * object as a text describes, or picks a sprite at random. A text is read completely before the
 * running turn is stopped, so a faulty one leaves that turn alone. Random choices rule out an
 * empty list first, and the delayed one goes on in a routine.
 */
#include "game/play/triggers/BoundMotions.h"

#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/base/Random.h"
#include "engine/base/Unicode.h"
#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"

namespace rvx {

using namespace engine;

DESCRIBE(AnimationController)
{
    OPEN_CLASS()
    FIELDS(animationClips)
    OPEN(PlayAnimation, PlayRandomAnimation)
}

DESCRIBE(GameObjectAnimation)
{
    OPEN_CLASS()
    OPEN(SetLogicTrigger, RotateObject, RotateObjectByValue)
}

DESCRIBE(RandomEnableSprite)
{
    OPEN_CLASS()
    FIELDS(sprites, timeDelays, spriteRenderer)
    OPEN(RandomEnableSpriteInstant, RandomEnableSpriteWithDelay)
}

void AnimationController::PlayAnimation(ClipRef clip)
{
    if (animator && clip)
        animator->Play(clip->name);
}

void AnimationController::PlayRandomAnimation()
{
    if (!animationClips.empty())
        PlayAnimation(animationClips[SharedRandom().Index(animationClips.size())]);
}

namespace {

struct Turning {
    Vec3 angles; ///< degrees
    float seconds = 0;
    int loops = 0;
};

// "0,0,360:2:-1" gives the angles 0, 0 and 360, 2 seconds and -1 loops. Too few parts or angles,
// or a number that can't be parsed, give nothing; surplus ones are ignored.
std::optional<Turning> ReadTurning(const std::string& text)
{
    const std::vector<std::string> parts = Split(text, ":");
    // Too few parts leave this list empty, so the next check also guards parts[1] and parts[2].
    const std::vector<std::string> angles = parts.size() < 3 ? std::vector<std::string>() : Split(parts[0], ",");
    if (angles.size() < 3)
        return {};
    const std::optional<float> x = ParseFloat(angles[0]), y = ParseFloat(angles[1]), z = ParseFloat(angles[2]);
    const std::optional<float> seconds = ParseFloat(parts[1]);
    const std::optional<int> loops = ParseInt(parts[2]);
    if (!x || !y || !z || !seconds || !loops)
        return {};
    return Turning{{*x, *y, *z}, *seconds, *loops};
}

} // namespace

void GameObjectAnimation::RotateObject(const std::string& anglesSecondsLoops) { Turn(anglesSecondsLoops, false); }

void GameObjectAnimation::RotateObjectByValue(const std::string& anglesSecondsLoops) { Turn(anglesSecondsLoops, true); }

void GameObjectAnimation::Turn(const std::string& anglesSecondsLoops, bool isRelative)
{
    const std::optional<Turning> turning = ReadTurning(anglesSecondsLoops);
    if (!turning)
        return LogError("{} can't turn by \"{}\": angles, seconds and loops were expected", Name(), anglesSecondsLoops);
    // Stops the earlier turn before the rotation is read, or an endless one would go on beside the
    // new one. If it stops at 30 degrees, a relative turn by 90 aims at 120.
    KillTweens(&GetObject());
    Tween turn = isRelative ? Rotate(this, GetTransform().Rotation() + turning->angles, turning->seconds)
                            : RotateWorld(this, turning->angles, turning->seconds);
    turn.Loops(turning->loops).OnCycle([this] {
        // Looked up after each cycle, so a trigger that is set during a turn is used from then on.
        if (logicTrigger)
            logicTrigger->Trigger();
    });
}

bool RandomEnableSprite::HasSprites() const
{
    if (sprites.empty())
        LogWarning("{} has no sprites to choose from", Name());
    return !sprites.empty();
}

void RandomEnableSprite::RandomEnableSpriteInstant()
{
    if (HasSprites() && spriteRenderer)
        spriteRenderer->sprite = sprites[SharedRandom().Index(sprites.size())];
}

void RandomEnableSprite::RandomEnableSpriteWithDelay()
{
    if (!HasSprites() || !spriteRenderer)
        return;
    const size_t chosen = SharedRandom().Index(sprites.size());
    // With three sprites and the delays 0.5 and 1, the third sprite gets 0.
    const float delay = chosen < timeDelays.size() ? timeDelays[chosen] : 0;
    Start(this, EnableSpriteAfterDelay(spriteRenderer, sprites[chosen], delay));
}

// Static and with parameters by value, so the routine keeps its own target and sprite, whatever
// happens to the component's fields during the wait.
Routine RandomEnableSprite::EnableSpriteAfterDelay(Ref<SpriteRenderer> target, SpriteRef sprite, float delay)
{
    target->sprite = nullptr;
    co_await Seconds(delay);
    if (target)
        target->sprite = sprite;
}

} // namespace rvx
