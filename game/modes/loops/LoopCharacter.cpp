#include "game/modes/loops/LoopCharacter.h"

#include "engine/object/Describe.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(MusicLoopData) { FIELDS(musicLoops, timeLoop) }

DESCRIBE(LoopCharacter)
{
    BASES(Character)
    FIELDS(musicLoop, animationDatas, animationDatas2, swapCharacter, isTurnOnHorror, isTurnOffHorror, isGlitch)
    FIELDS(musicBattleCharacter, isRight, effectAttack, customScale)
    RUNTIME(animationSpeed, dontDestroy)
}

void LoopCharacter::OnStarted()
{
    AddNameTag();
    if (musicBattleCharacter)
        return;
    musicBattleCharacter = GetObject().Add<MusicBattleCharacter>();
    musicBattleCharacter->RandomParam();
}

void LoopCharacter::AddNameTag()
{
    if (std::ranges::find(tags, GetObject().name) == tags.end())
        tags.push_back(GetObject().name);
}

void LoopCharacter::SetAnimationSpeed(float speed)
{
    animationSpeed = speed;
    if (animator)
        animator->speed = speed;
}

void LoopCharacter::SetMute(bool mute)
{
    Color look = color ? color->ToColor() : Color{1, 1, 1, 1};
    look.a = mute ? 0.5f : 1;
    SetColor(look);
}

void LoopCharacter::PlayAnimationLoop(int loopNumber)
{
    Stop(animationLoopHandle);
    animationLoopHandle = Start(this, AnimationLoopRoutine(loopNumber));
}

/// Plays the steps of a loop. The time between two steps depends on the current speed. If the loop before was stopped
/// early, the first step is timed from the last one that was played.
Routine LoopCharacter::AnimationLoopRoutine(int loopNumber)
{
    const Steps steps = loopNumber % 2 == 0 && !animationDatas2.empty() ? animationDatas2 : animationDatas;
    for (const AnimationData& step : steps) {
        const float wait = (step.time - (lastAnimationData ? lastAnimationData->time : 0)) / animationSpeed;
        if (wait > 0)
            co_await Seconds(wait);
        PlayAnimationByName(step.animationName);
        lastAnimationData = step;
    }
    lastAnimationData.reset();
}

} // namespace rvx
