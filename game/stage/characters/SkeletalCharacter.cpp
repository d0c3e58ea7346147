/*
 * Plays a singer made of bones: poses start through animator triggers, while tint and opacity go
 * to the skeleton. OnCreated has to run first, because it guarantees the color that OnStarted and
 * the pose methods dereference. Skeleton and mesh may both be missing; tint, opacity or sorting
 * order then have no effect. While a named animation plays, notes, misses and dances are ignored.
 * The tint of a miss stays until the next note starts, the next dance or a new colour.
 */
#include "game/stage/characters/SkeletalCharacter.h"

#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "game/data/GameConfig.h"

namespace rvx {

using namespace engine;

DESCRIBE(SkeletalCharacter)
{
    OPEN_CLASS()
    BASES(Character)
    RUNTIME(skeletonComponent, meshRenderer)
}

void SkeletalCharacter::OnCreated()
{
    if (!color)
        color = std::make_shared<RVXColor>();
    meshRenderer = Get<SpriteMesh>();
}

void SkeletalCharacter::OnStarted()
{
    skeletonComponent = Get<SkeletonComponent>();
    if (skeletonComponent)
        skeleton = skeletonComponent->skeleton;
    // Can only hide the mesh: one that was already invisible stays so whatever the setting says.
    if (meshRenderer)
        meshRenderer->visible &= GameConfig::IS_SHOW_CHARACTER > 0;
    Tint(color->ToColor());
}

void SkeletalCharacter::TriggerPose(const char* action, int lane)
{
    // The lane is mapped here, on each attempt, so callers pass it unmapped. If lanes aren't
    // swapped, lane 6 tries "Sing6" and then, through the call below, "Sing2". The masked lane is
    // at most 3, so there is no third attempt, and a figure without either trigger keeps its pose.
    const std::string name = action + std::to_string(MapSwapLane(lane));
    if (HasParameter(name))
        animator->SetTrigger(name);
    else if (lane > 3)
        TriggerPose(action, lane & 3);
}

void SkeletalCharacter::Sing(int lane)
{
    if (isPlayingNamedAnimation)
        return;
    LogInfo("Call Sing :: {}", lane);
    TriggerPose("Sing", lane);
    Tint(color->ToColor());
}

void SkeletalCharacter::SingLongStart(int lane)
{
    if (isPlayingNamedAnimation)
        return;
    ResetHoldTriggers();
    TriggerPose("SingLongStart", lane);
    Tint(color->ToColor());
}

void SkeletalCharacter::SingLongEnd(int lane)
{
    if (isPlayingNamedAnimation)
        return;
    ResetHoldTriggers();
    TriggerPose("SingLongEnd", lane);
}

void SkeletalCharacter::MissNote(int lane)
{
    if (isPlayingNamedAnimation)
        return;
    // Unlike the sung poses, a miss doesn't fall back to lanes 0 to 3. Lane 6 without a trigger of
    // its own shows only the tint.
    if (const std::string name = "MissNote" + std::to_string(MapSwapLane(lane)); HasParameter(name))
        animator->SetTrigger(name);
    Tint(colorChangeWhenMiss);
}

void SkeletalCharacter::Idle(int bpm)
{
    if (isPlayingNamedAnimation)
        return;
    if (HasParameter("Idle"))
        animator->SetTrigger("Idle");
    // Speed and tint are updated even if the figure has no Idle trigger.
    UpdateIdleSpeed(float(bpm));
    Tint(color->ToColor());
}

// Replaces the opacity too, so a value from SetAlpha lasts only until the next tint.
void SkeletalCharacter::Tint(const Color& tint)
{
    if (skeleton)
        skeleton->color = tint;
}

void SkeletalCharacter::SetColor(std::shared_ptr<RVXColor> newColor)
{
    if (!newColor)
        return;
    color = std::move(newColor);
    Tint(color->ToColor());
}

void SkeletalCharacter::SetAlpha(float alpha)
{
    if (skeleton)
        skeleton->color.a = alpha;
}

void SkeletalCharacter::SetSortingOrder(int order)
{
    if (meshRenderer)
        meshRenderer->sortingOrder = order;
}

Vec3 SkeletalCharacter::GetCenterPosition() const
{
    if (!meshRenderer)
        return GetTransform().Position();
    const Vec2 center = meshRenderer->WorldBounds().Center();
    return {center.x, center.y, GetTransform().Position().z};
}

Vec3 SkeletalCharacter::GetBottomPosition() const
{
    // Without a mesh the bottom is the centre, which is then the object's own position.
    const float half = meshRenderer ? meshRenderer->WorldBounds().height / 2 : 0;
    return GetCenterPosition() - Vec3{0, half, 0};
}

} // namespace rvx
