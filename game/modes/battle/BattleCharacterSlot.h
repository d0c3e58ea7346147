/// A place on the battlefield. Holds one singer, plays its loops, and shows its health and the damage it takes.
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

    int slotIndex = 0; ///< index in the list of its side
    SingerRef character;
    engine::Ref<engine::AudioSource> audioSource; ///< added by MusicBattleController
    int offsetLayer = 0;                          ///< added to the singer's sorting order
    engine::Vec3 offsetPosition;                  ///< of the singer's feet, relative to this place
    engine::Event<> onAttackEvent, onDieEvent;    ///< never raised
    engine::Ref<engine::Slider> healthSlider;
    engine::Ref<engine::Label> damageReceivedText;
    bool isMyPlayer = false;
    engine::Ref<engine::Object> attackEffect;

    bool HasLiving() const { return character && !character->musicBattleCharacter->IsDead(); }

    /// Puts a singer on this place. Templates are copied. A singer from the scene is used itself, unless it stands on
    /// another place.
    void SetCharacter(SingerRef source);
    void DestroyCharacter();
    void PlayMusic(int loopIndex, float timeLoop);
    void PlayAttackEffect(engine::Vec3 target);
    void PlayDamageReceived(int damage);
    void HideDamageText();
    void OnClickSlot() {} ///< does nothing, because places are filled in turn

private:
    bool StandsElsewhere(SingerRef singer) const;
    void Enter();
};

} // namespace rvx
