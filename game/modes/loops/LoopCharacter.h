/// A singer with its own layer of music, which repeats in each loop, and with movements in time with it. The layers of
/// all singers fit together.
#pragma once

#include "game/modes/loops/MusicBattleCharacter.h"
#include "game/stage/characters/AnimationData.h"
#include "game/stage/characters/Character.h"

#include <optional>

namespace rvx {

struct MusicLoopData {
    void Describe(engine::Describer&);

    std::vector<engine::AudioClipRef> musicLoops; ///< played in turn, one in each loop
    float timeLoop = 0;                           ///< length of each loop in seconds; 0: unknown
};

class LoopCharacter : public Character {
public:
    using Steps = std::vector<AnimationData>;

    void Describe(engine::Describer&);

    std::shared_ptr<MusicLoopData> musicLoop; ///< null if the singer is silent
    float animationSpeed = 1;
    /// For odd and for even loops; if the second is empty, the first is used for all.
    Steps animationDatas, animationDatas2;
    engine::Ref<LoopCharacter> swapCharacter; ///< the same singer in its other version, light or dark
    bool isTurnOnHorror = false, isTurnOffHorror = false;
    bool isGlitch = false;    ///< this is the dark version
    bool dontDestroy = false; ///< belongs to the scene, so it is only hidden when another singer takes its place
    engine::Ref<MusicBattleCharacter> musicBattleCharacter;
    bool isRight = true;                      ///< drawn facing right
    engine::Ref<engine::Object> effectAttack; ///< shown where its attack lands
    engine::Vec3 customScale{1, 1, 1};

    void Init() { AddNameTag(); }
    void AddNameTag();
    void SetAnimationSpeed(float speed);
    void PlayAnimationLoop(int loopNumber);
    virtual void SetMute(bool mute); ///< changes only how the singer looks
    virtual engine::Routine AnimationLoopRoutine(int loopNumber);

    void OnStarted() override;

private:
    std::optional<AnimationData> lastAnimationData; ///< the last step that was played, if its loop isn't finished
    engine::RoutineRef animationLoopHandle;
};

} // namespace rvx
