/// The display of the music battle: whose moment it is and how long, who is left, and how it ended.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace rvx {

class MusicBattleGameUI : public engine::Component {
public:
    using ObjectRef = engine::Ref<engine::Object>;

    void Describe(engine::Describer&);

    ObjectRef preparePhaseStatus, attackPhaseStatus;
    engine::Ref<engine::Image> preparePhaseImage, attackPhaseImage; ///< drain while the phase runs
    engine::Ref<engine::Label> numPlayerCharacterAvailableText, numEnemyCharacterAvailableText;
    ObjectRef gameOverPopup, winPopup, losePopup;
    engine::AudioClipRef soundWin, soundLose;

    ObjectRef cards; ///< with what their signs mean

    void EnlargeCards(float room); ///< 0: as they are laid out, 1: as in a window of 16:9
    void ShowPhase(bool isAttack, float seconds);
    void UpdateNumPlayerCharacterAvailable(int count);
    void UpdateNumEnemyCharacterAvailable(int count);
    void ShowGameOverPopup(bool playerWon);
    void OnClickButtonHome();
};

} // namespace rvx
