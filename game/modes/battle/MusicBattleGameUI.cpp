/*
 * Shows the state of the music battle as its controller reports it: the phase at the start of each
 * one, the numbers when singers are placed, and the result at the end. It keeps no battle state of
 * its own. The home button asks the controller whether the battle is still under way.
 */
#include "game/modes/battle/MusicBattleGameUI.h"

#include "engine/object/Describe.h"
#include "engine/ui/InterfaceTweens.h"
#include "game/core/language/TextTranslator.h"
#include "game/modes/battle/MusicBattleGameController.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/dialogs/CommonPopup.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(MusicBattleGameUI)
{
    FIELDS(preparePhaseStatus, attackPhaseStatus, preparePhaseImage, attackPhaseImage)
    FIELDS(numPlayerCharacterAvailableText, numEnemyCharacterAvailableText, gameOverPopup, winPopup, losePopup)
    FIELDS(soundWin, soundLose, cards)
    CALLABLE(OnClickButtonHome)
}

void MusicBattleGameUI::EnlargeCards(float room)
{
    constexpr float Most = 1.65f;
    // Room 0.5 gives 1.325 times the size.
    const float size = Lerp(1, Most, room);
    cards->transform.SetLocalScale({size, size, 1});
}

void MusicBattleGameUI::ShowPhase(bool isAttack, float seconds)
{
    attackPhaseStatus->SetActive(isAttack);
    preparePhaseStatus->SetActive(!isAttack);
    const Ref<Image>& image = isAttack ? attackPhaseImage : preparePhaseImage;
    // A tween left from an earlier phase would otherwise change the same fill amount as the new
    // one.
    KillTweens(image);
    image->fillAmount = 1;
    // Linear, so that the filled part equals the remaining time: 0.75 after 2 of 8 seconds.
    FillTo(image, 0, seconds).Ease(Ease::Linear);
}

// The player's number can fall below 0 when cards are placed automatically; it is shown as 0.
static void ShowCount(const Ref<Label>& label, int count) { label->SetText(std::to_string(std::max(count, 0))); }

void MusicBattleGameUI::UpdateNumPlayerCharacterAvailable(int count)
{
    ShowCount(numPlayerCharacterAvailableText, count);
}

void MusicBattleGameUI::UpdateNumEnemyCharacterAvailable(int count)
{
    ShowCount(numEnemyCharacterAvailableText, count);
}

void MusicBattleGameUI::ShowGameOverPopup(bool playerWon)
{
    gameOverPopup->SetActive(true);
    (playerWon ? winPopup : losePopup)->SetActive(true);
    if (const AudioClipRef& sound = playerWon ? soundWin : soundLose)
        AudioManager2::Instance().PlaySFX(sound, "");
}

void MusicBattleGameUI::OnClickButtonHome()
{
    const Ref<MusicBattleGameController> battle = MusicBattleGameController::instance;
    // Holds its own reference, because the answer to the question may come after this method has
    // returned.
    auto leave = [battle] { battle->LoadScene(SceneNames::SCENE_MODE_SELECT()); };
    if (!battle->IsUnderWay())
        return leave();
    CommonPopup::ins()->AskBeforeLoss(Translated("Leave the battle?"), battle, leave); // the battle pauses meanwhile
}

} // namespace rvx
