/// A card in the player's hand. It counts as used until StartPreparePhase puts a singer on it.
#pragma once

#include "engine/ui/Image.h"
#include "game/modes/loops/LoopCharacter.h"

namespace rvx {

class MusicBattleCharacterDeckUI : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Image> icon;
    engine::Ref<LoopCharacter> character;
    bool isUsed = true;

    void SetCharacter(engine::Ref<LoopCharacter> newCharacter);
    void UpdateIconState();
    void OnClick();
};

} // namespace rvx
