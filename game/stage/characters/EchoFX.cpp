#include "game/stage/characters/EchoFX.h"

#include "engine/base/Log.h"
#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "engine/object/Running.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"

namespace rvx {

using namespace engine;

DESCRIBE(EchoFX)
{
    OPEN_CLASS()
    BASES(ISingerTrail)
    FIELDS(timeBtwSpawns, timeExist, colorChange, subject, scaleTarget, timeScale, material, relativePositionTarget)
    FIELDS(timeMove, echoes)
}

/// Rejects a subject that contains an EchoFX, because each echo would leave echoes of its own without end.
void EchoFX::OnStarted()
{
    if (!subject || !subject->GetInChildren<EchoFX>(true))
        return;
    LogError("{} leaves no trail: its subject {} leaves one itself", GetObject().Path(), subject->Path());
    subject = {};
}

void EchoFX::OnFrame()
{
    spawnTimer += Time::Delta();
    if (spawnTimer <= timeBtwSpawns)
        return;
    SpawnEcho();
    spawnTimer = 0;
}

void EchoFX::OnDestroyed()
{
    for (const ObjectRef& echo : echoes)
        if (echo)
            Destroy(echo);
}

/// Returns false if too many echoes exist. A downloaded stage may have thousands of trails with thousands of parts.
static bool MayMakeEcho()
{
    constexpr size_t Most = 100;
    size_t made = 0;
    ForEachRunning<EchoFX>([&made](const EchoFX& trail) { made += trail.echoes.size(); });
    return made < Most;
}

/// Returns an unused echo. The first one is copied from the subject; the pool then makes further copies of it.
EchoFX::ObjectRef EchoFX::GetEchoObject()
{
    if (!subject || !subject->Get<SpriteRenderer>())
        return {};
    const bool mayMake = MayMakeEcho();
    ObjectRef echo = echoPool.Spawn(mayMake);
    if (echo || !mayMake)
        return echo;
    echo = Instantiate(subject, subject->Parent());
    echo->Get<SpriteRenderer>()->sortingOrder = subject->Get<SpriteRenderer>()->sortingOrder - 1;
    echoPool.MarkInUse(echo);
    echoes.push_back(echo);
    return echo;
}

void EchoFX::SpawnEcho()
{
    const ObjectRef echo = GetEchoObject();
    if (!echo)
        return;
    const Transform& source = subject->transform;
    echo->transform.SetLocalScale(source.LocalScale());
    echo->transform.SetRotation(source.Rotation());
    echo->transform.SetLocalPosition(source.LocalPosition());

    const Ref<SpriteRenderer> picture = echo->Get<SpriteRenderer>(), original = subject->Get<SpriteRenderer>();
    picture->color = colorChange;
    picture->sprite = original->sprite;
    picture->material = material ? material : original->material;
    StartTweens(echo);
}

void EchoFX::StartTweens(ObjectRef echo)
{
    for (float* time : {&timeMove, &timeScale})
        if (*time == Unset)
            *time = timeExist;
    const Vec3 start = subject->transform.LocalPosition();
    Move(echo, {start.x + relativePositionTarget.x, start.y + relativePositionTarget.y, 0}, timeMove);
    if (scaleTarget != Unset)
        Scale(echo, scaleTarget, timeScale);
    const Ref<SpriteRenderer> picture = echo->Get<SpriteRenderer>();
    Change(this, picture->color.a, 0, timeExist, [picture](float alpha) {
        if (picture)
            picture->SetAlpha(alpha);
    }).OnComplete([this, echo] {
        if (!echo)
            return;
        KillTweens(echo); // otherwise they would move the echo when it is used again
        echoPool.Release(echo, false);
    });
}

} // namespace rvx
