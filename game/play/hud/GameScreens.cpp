// The screens that open during a play or after it: pause, revival, game over and result.
#include "engine/object/Time.h"
#include "engine/ui/Interface.h"
#include "game/ads/AdOnScreen.h"
#include "game/ads/AdsManager.h"
#include "game/core/SetShown.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ModeChoice.h"
#include "game/play/GameController.h"
#include "game/play/ending/GameOverController.h"
#include "game/play/flow/Pausing.h"
#include "game/play/hud/GameUI.h"
#include "game/play/hud/ReplayGame.h"
#include "game/sound/AudioManager2.h"
#include "game/stage/MapData.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/loading/AlphaLoading.h"

namespace rvx {

using namespace engine;

static constexpr float LoadingFade = 0.5f;

// Pause

void GameUI::OnPauseButtonClick(ObjectRef panel)
{
    const Ref<GameController> play = GameController::THIS;
    if (!play->pausing.TakeLastPresses() || play->IsOver())
        return;
    panel->SetActive(true);
    play->pausing.PausePlayAndTime();
    if (AdsManager::ins)
        AdsManager::ins->showBannerView(false);
}

void GameUI::OnPauseScreenPlayButtonClick(ObjectRef panel)
{
    Ref<GameController> play = GameController::THIS;
    Time::SetScale(play->gameSpeed);
    panel->SetActive(false);
    AudioManager2::Instance().StopBGM();
    auto resume = [play] {
        if (play)
            play->ResumeGame();
    };
    if (!AdsManager::ins)
        return resume();
    AdsManager::ins->ShowAdsAndLoading(true,
                                       [resume](bool isShown) {
                                           if (!isShown)
                                               resume();
                                       },
                                       {play, resume});
    AdsManager::ins->hideBannerView(false);
}

void GameUI::OnPauseScreenExitButtonClick()
{
    Time::SetScale(1);
    PlayerDataPrefs::isFirstRunTutorial = false;
    GameController::THIS->GoToHome();
}

/// Pauses the song when the player changes to another program. Does this again if the program hangs while the player is
/// away, because the song may have been continued in the meantime.
void GameUI::OnPaused(bool isPaused)
{
    isAway = isPaused;
    if (isPaused)
        hasPaused = false;
    OnFrame(); // no further frame runs if the program is minimised
}

bool GameUI::IsHidden() const { return isAway || IsAdOnScreen(); }

/// If the player can't see the play, pauses it as soon as possible; it may still be loading. Does this only once,
/// because a player who continues the song is there, even if the window seems hidden. If the player has left through a
/// banner, its dialog is shown instead of the pause menu.
void GameUI::OnFrame()
{
    if (GameController::THIS && isInParts != HasRoomForParts())
        UpdateScoreInfo();
    const bool isHidden = IsHidden();
    hasPaused = hasPaused && isHidden;
    if (!isHidden || hasPaused || !CanBePaused())
        return;
    hasPaused = true;
    const bool isAsked = isAway && IBannerClickReward::current && IBannerClickReward::current->HoldPlay();
    if (!isAsked)
        buttonPause->Get<Button>()->Click();
}

/// Returns true while notes move, and before that as soon as the player can press the pause button.
bool GameUI::CanBePaused() const
{
    const Ref<GameController> play = GameController::THIS;
    if (!play || !buttonPause)
        return false;
    return play->isPlaying() || (play->isPreparing() && buttonPause->IsActiveInTree() &&
                                 !Interface::Get().IsCovered(*buttonPause->Get<Button>()));
}

// Revival

void GameUI::ShowReplayScreen()
{
    if (ModeChoice::ins->IsPracticeMode())
        return SetShown(gReplayScreen, true);
    if (ReplayGame::IsFree()) {
        SetShown(gReplayScreen, true); // before the flag is set, because the screen checks it when it opens
        PlayerDataPrefs::isFreeRevivalOffered = true;
        return;
    }
    const bool hasAd = AdsManager::ins && AdsManager::ins->IsRewardedInterstitialAdReady();
    SetShown(hasAd && GameConfig::REPLAY_DIALOG_TYPE == 0 ? gReplayAutoScreen : gReplayScreen, true);
}

void GameUI::ShowAdsRewardToRevival()
{
    if (!AdsManager::ins)
        return ShowNoAds();
    AdsManager::ins->ShowRewardedAd({this, [this] { OnRevivalAdRewarded(); }}, {this, [this] { ShowNoAds(); }},
                                    {this,
                                     [] {
                                         GameController::THIS->gameOver();
                                         AlphaLoading::Instance()->EndLoading(LoadingFade);
                                     }},
                                    true);
}

void GameUI::OnRevivalAdRewarded()
{
    SetShown(gReplayAutoScreen, false);
    SetShown(gReplayScreen, false);
    GameController::THIS->Revival(false);
    AlphaLoading::Instance()->EndLoading(LoadingFade);
}

void GameUI::OfferRevivalAgain()
{
    SetShown(gReplayAutoScreen, false);
    SetShown(gReplayScreen, true);
    ShowNoAds();
}

void GameUI::ShowNoAds()
{
    if (Ref<CommonPopup> popup = CommonPopup::ins()) {
        const TextTranslator& texts = TextTranslator::Instance();
        popup->Show(
            texts.GetCurrentLanguageText("text_3009", "Error"),
            texts.GetCurrentLanguageText("text_3001", "No ads or network is not available, please try again later"),
            texts.GetCurrentLanguageText("text_3014", "OK"), [] { CommonPopup::ins()->Hide(); });
    }
    AlphaLoading::Instance()->EndLoading(LoadingFade);
}

// Game over

void GameUI::ShowGameOverScreen(Ref<Animator> animCustomGameOver)
{
    GameController& play = *GameController::THIS;
    if (!gGameOver)
        return play.CheckAndShowRevivalPopup();
    if (Ref<GameOverController> screen = gGameOver->Get<GameOverController>()) {
        if (animCustomGameOver) {
            screen->animator = animCustomGameOver;
            animCustomGameOver->GetObject().SetActive(true);
        } else if (play.mapData && play.mapData->myPlayer) {
            screen->charPosStart = play.mapData->myPlayer->GetTransform().Position();
        }
    }
    SetShown(gReplayAutoScreen, false);
    SetShown(gReplayScreen, false);
    gGameOver->SetActive(true);
    HideNotes();
    for (const ObjectRef& object : listStartGame)
        if (!textInfo || object.Get() != &textInfo->GetObject())
            SetShown(object, false);
}

void GameUI::OnBtnReplayClick() { LeaveGameOver(true); }
void GameUI::OnBtnHomeClick() { LeaveGameOver(false); }

/// Only the first press counts.
void GameUI::LeaveGameOver(bool isReplay)
{
    if (!leaving || leaving->IsDone())
        leaving = Start(this, ConfirmAndLeave(isReplay));
}

Routine GameUI::ConfirmAndLeave(bool isReplay)
{
    AudioManager2::Instance().StopBGM();
    AudioManager2::Instance().PlaySFX("gameOverEnd");
    Ref<GameOverController> screen = gGameOver ? gGameOver->Get<GameOverController>() : nullptr;
    if (screen && screen->animator)
        screen->animator->SetTrigger("Confirm");
    if (isReplay)
        GameController::THIS->StartLoadNextLevel();
    co_await Seconds(GameConfig::ANIM_TIME);
    if (isReplay)
        GameController::THIS->ReplayLevel();
    else
        GameController::THIS->GoToHome();
}

// The song is over

void GameUI::ShowResultScreen()
{
    SetShown(gGameResult, true);
    HideSkipButton();
    HideStartGame();
    SetShown(GameController::THIS->tTapArea, false);
    SetShown(GameController::THIS->tTapArea2, false);
}

void GameUI::ShowWeekClearScreen()
{
    SetShown(gWeekClear, true);
    SetShown(gGameResult, false);
    if (AdsManager::ins)
        AdsManager::ins->ShowAdsAndLoading(false);
}

} // namespace rvx
