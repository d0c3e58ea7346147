/// A place on the battlefield: holds one singer, plays its loops, and shows its health and what it suffers.
#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "game/modes/loops/LoopCharacter.h"

namespace rvx {

class BattleCharacterSlot : public engine::Component {
public:
    using SingerRef = engine::Ref<LoopCharacter>;

    void Describe(engine::Describer&);

    int slotIndex = 0; ///< in its side's list
    SingerRef character;
    engine::Ref<engine::AudioSource> audioSource; ///< from the clock
    int offsetLayer = 0;                          ///< in drawing
    engine::Vec3 offsetPosition;                  ///< of its feet
    engine::Event<> onAttackEvent, onDieEvent;
    engine::Ref<engine::Slider> healthSlider;
    engine::Ref<engine::Label> damageReceivedText;
    bool isMyPlayer = false;
    engine::Ref<engine::Object> attackEffect;

    bool HasLiving() const { return character && !character->musicBattleCharacter->IsDead(); }

    /// Templates are copied. One that stands in the scene comes itself, unless another slot has it.
    void SetCharacter(SingerRef source);
    void DestroyCharacter();
    void PlayMusic(int loopIndex, float timeLoop);
    void PlayAttackEffect(engine::Vec3 target);
    void PlayDamageReceived(int damage);
    void HideDamageText();
    void OnClickSlot() {}

private:
    bool StandsElsewhere(SingerRef singer) const;
    void Enter();
};

} // namespace rvx
