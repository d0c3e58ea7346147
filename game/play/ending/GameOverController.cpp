/*
 * Runs the screen after a lost song up to the player's choice. OnEnabled sets up the buttons,
 * blocks them and starts the singer's movement, unless the stage has its own animation. From then
 * on OnFrame releases the buttons once the player has rested, and lets a press end the movement
 * early. Both choices pass through Confirm, which first gives a stage animation time to finish;
 * one then accepts the offer to continue, the other records the loss.
 */
#include "game/play/ending/GameOverController.h"

#include "engine/base/Numbers.h"
#include "engine/input/Input.h"
#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/ui/ArrowKeys.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "game/core/DelayedAction.h"
#include "game/core/SetShown.h"
#include "game/core/language/ShowTranslated.h"
#include "game/play/GameController.h"
#include "game/play/ending/LostPlay.h"
#include "game/play/ending/PreGameOverController.h"
#include "game/play/hud/MusicTimeBar.h"
#include "game/play/hud/ReplayGame.h"
#include "game/sound/AudioManager2.h"
#include "game/stage/MapData.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(GameOverController)
{
    FIELDS(listGameOverObject, animator, charSprite, btnNext, nextText, freeNext, paidNext, btnDone, backByNext)
    FIELDS(calmReplay, brightReplay, progress, progressText)
    RUNTIME(charPosStart)
    CALLABLE(OnClickNextBtn, OnClickDoneBtn)
}

DESCRIBE(GameOverSubstate)
{
    FIELDS(deathAnim, deathSound, loopSound, endSound)
    OPEN(firstDeath, coolStartDeath, endBullshit)
    OPEN_CLASS()
}

static Ref<MapData> Stage() { return GameController::THIS ? GameController::THIS->mapData : Ref<MapData>(); }

bool GameOverController::HasStageAnimation()
{
    const Ref<MapData> stage = Stage();
    return stage && stage->animCustomGameOver;
}

/// Shows the singer who has lost, with the picture from the health bar.
static void ShowLoser(const Ref<Image>& picture, const Ref<Character>& singer)
{
    if (!picture || !singer)
        return;
    // Falls back to the normal icons if the singer has none for a loss. If both lists are empty,
    // the picture stays as it is.
    const Character::SpriteList& looks =
        singer->iconDieAnimated.empty() ? singer->iconAnimated : singer->iconDieAnimated;
    if (!looks.empty())
        picture->SetSprite(looks.front());
}

void GameOverController::ShowProgress()
{
    if (!progress || !progressText)
        return;
    const Ref<GameController> play = GameController::THIS;
    // Without a play the percentage is -1, which hides the bar. Otherwise 42 moves the bar to 0.42
    // and shows "42%".
    const int percent = play ? MusicTimeBar::ReachedPercent(play->musicController) : -1;
    progress->GetObject().SetActive(percent >= 0);
    progress->ShowValue(float(percent) / 100);
    progressText->SetText(Format("{0}%", percent));
}

void GameOverController::TellWhatNextDoes()
{
    const bool goesOn = LostPlay::HasRevivalLeft();
    if (nextText)
        ShowTranslated(nextText, goesOn ? "CONTINUE" : "RESULT");
    // An advertisement can only be the price of going on. With no revival left, the button leads
    // to the result and has its free look.
    const bool costsAd = goesOn && ReplayGame::CostsAd();
    SetShown(freeNext, !costsAd);
    SetShown(paidNext, costsAd);
    SetShown(calmReplay, !costsAd);
    SetShown(brightReplay, costsAd);
    SetShown(btnDone, goesOn);
    if (backByNext)
        backByNext->SetEnabled(!goesOn);
}

void GameOverController::OnEnabled()
{
    const Ref<MapData> stage = Stage();
    TellWhatNextDoes();
    // Counts the opening of the screen as a press, so the buttons stay blocked for the first half
    // second unless one is marked.
    shownAt = lastPress = Time::RealNow();
    TakePresses(false);
    if (HasStageAnimation()) {
        for (const Ref<Object>& object : listGameOverObject)
            if (object)
                object->SetActive(false);
    } else if (charSprite) {
        ShowProgress();
        if (Ref<PreGameOverController> failure = PreGameOverController::Instance())
            failure->BrightenStage(); // the shade of this screen is dark enough, and the stage stays recognisable
        if (stage)
            ShowLoser(charSprite->Get<Image>(), stage->myPlayer);
        if (stage && progress && progress->handle)
            ShowLoser(progress->handle->Get<Image>(), stage->myPlayer);
        // charPosStart has to be set before the screen is enabled, because the movement starts
        // from there.
        charSprite->transform.SetPosition(charPosStart);
        // Keeps the buttons invisible until ShowNextButton lets them grow at the end of the
        // movement.
        if (btnNext)
            btnNext->transform.SetLocalScale({});
        Move(charSprite, {}, 1).OnComplete([this] { ShowNextButton(); });
        // Has to follow Move, because Hurry can only end a movement that has already been started.
        if (const Ref<PreGameOverController> failure = PreGameOverController::Instance(); failure && failure->isHurried)
            Hurry();
    }
    if (stage)
        stage->DisableAllInGameTextAnimation();
}

/// Ends the movement of the singer. The buttons still take some time to grow, so that a press that was meant for the
/// last notes doesn't hit one of them.
void GameOverController::Hurry() { KillTweens(charSprite, true); }

void GameOverController::TakePresses(bool areMeant)
{
    if (btnNext)
        for (const Ref<Button>& choice : btnNext->AllInChildren<Button>(true))
            choice->SetInteractable(areMeant);
}

/// Ignores presses that are still meant for notes. Buttons only react if the player hasn't pressed anything for half a
/// second, or has marked a button with the arrow keys. After two seconds they always react, because the player may be
/// pressing a button again and again.
void GameOverController::WatchPresses()
{
    constexpr double Rest = 0.5, LongestWait = 2; // seconds
    // Shown at 10 with a press at 10.2, the buttons react from 10.7. With a press at 11.8 the
    // limit is 12 and not 12.3.
    const bool isRested = ArrowKeys::Marked() || Time::RealNow() >= std::min(lastPress + Rest, shownAt + LongestWait);
    if (Input::Get().SomethingWentDown()) {
        // The new press is judged by the time before it, so lastPress may only change afterwards.
        // The other way round, each press would block itself.
        TakePresses(isRested);
        lastPress = Time::RealNow();
    } else if (isRested && Input::Get().Touches().empty()) {
        // Waits until no finger is down, because lifting a finger that was held for a note could
        // otherwise count as a click.
        TakePresses(true);
    }
}

void GameOverController::OnFrame()
{
    WatchPresses();
    if (charSprite && Input::Get().SomethingWentDown())
        Hurry();
}

void GameOverController::ShowNextButton()
{
    if (btnNext)
        Scale(btnNext, 1, 0.5f);
}

void GameOverController::OnClickNextBtn() { Confirm(&GameOverController::OnConfirmAnimationDone); }
void GameOverController::OnClickDoneBtn() { Confirm(&GameOverController::GiveUp); }

// Without a stage animation the choice takes effect at once. Otherwise the trigger gets one second
// to play, and the animation is hidden before the choice is carried out.
void GameOverController::Confirm(void (GameOverController::*then)())
{
    if (!HasStageAnimation())
        return (this->*then)();
    if (animator)
        animator->SetTrigger("Confirm");
    Start(this, DelayedAction::Run(1, [this, then] {
              GameController::THIS->mapData->animCustomGameOver->GetObject().SetActive(false);
              (this->*then)();
          }));
}

// Opens the offer to continue and accepts it right away, because the player has already chosen
// here. The popup has to be requested first, so that the search can find it.
void GameOverController::OnConfirmAnimationDone()
{
    GetObject().SetActive(false);
    GameController::THIS->CheckAndShowRevivalPopup();
    if (const Ref<ReplayGame> offer = FindFirst<ReplayGame>())
        offer->Accept();
}

// Hides this screen before gameOver records the score and moves on to the result screen.
void GameOverController::GiveUp()
{
    GetObject().SetActive(false);
    GameController::THIS->gameOver();
}

void GameOverSubstate::firstDeath() { AudioManager2::Instance().PlaySFX(deathSound, ""); }
void GameOverSubstate::coolStartDeath() { AudioManager2::Instance().PlayBGMusicTemp(loopSound, true); }
void GameOverSubstate::endBullshit() { AudioManager2::Instance().PlayBGMusicTemp(endSound, true); }

} // namespace rvx
