/// A singer with a layer of music of its own, that comes round in every loop, and with movements in step with it. Any
/// of them fit together.
#pragma once

#include "game/modes/loops/MusicBattleCharacter.h"
#include "game/stage/characters/AnimationData.h"
#include "game/stage/characters/Character.h"

#include <optional>

namespace rvx {

struct MusicLoopData {
    void Describe(engine::Describer&);

    std::vector<engine::AudioClipRef> musicLoops; ///< one for each loop, in turn
    float timeLoop = 0;                           ///< seconds that one takes; 0: not known
};

class LoopCharacter : public Character {
public:
    using Steps = std::vector<AnimationData>;

    void Describe(engine::Describer&);

    std::shared_ptr<MusicLoopData> musicLoop; ///< none: it is silent
    float animationSpeed = 1;
    Steps animationDatas, animationDatas2;    ///< of odd and of even loops; without the second, of all
    engine::Ref<LoopCharacter> swapCharacter; ///< its twin in the other look
    bool isTurnOnHorror = false, isTurnOffHorror = false;
    bool isGlitch = false;    ///< the darker one of two twins
    bool dontDestroy = false; ///< it stands in the scene: whoever replaces it only hides it
    engine::Ref<MusicBattleCharacter> musicBattleCharacter;
    bool isRight = true;                      ///< drawn facing right
    engine::Ref<engine::Object> effectAttack; ///< shown where its attack lands
    engine::Vec3 customScale{1, 1, 1};

    void Init() { AddNameTag(); }
    void AddNameTag();
    void SetAnimationSpeed(float speed);
    void PlayAnimationLoop(int loopNumber);
    virtual void SetMute(bool mute); ///< only how it looks
    virtual engine::Routine AnimationLoopRoutine(int loopNumber);

    void OnStarted() override;

private:
    std::optional<AnimationData> lastAnimationData; ///< the step that was played last, within a loop
    engine::RoutineRef animationLoopHandle;
};

} // namespace rvx
