/// The display of the music battle: the current phase and its remaining time, the numbers of singers left, and the
/// result.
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
    engine::Ref<engine::Image> preparePhaseImage, attackPhaseImage; ///< show the remaining time of the phase
    engine::Ref<engine::Label> numPlayerCharacterAvailableText, numEnemyCharacterAvailableText;
    ObjectRef gameOverPopup, winPopup, losePopup;
    engine::AudioClipRef soundWin, soundLose;

    ObjectRef cards; ///< the cards and the explanation of their signs

    void EnlargeCards(float room); ///< 0: size from the scene, 1: size in a window of 16:9
    void ShowPhase(bool isAttack, float seconds);
    void UpdateNumPlayerCharacterAvailable(int count);
    void UpdateNumEnemyCharacterAvailable(int count);
    void ShowGameOverPopup(bool playerWon);
    void OnClickButtonHome();
};

} // namespace rvx
