#include "game/play/hud/ReplayGame.h"

#include "engine/object/Describe.h"
#include "game/ads/AdOnScreen.h"
#include "game/ads/AdsManager.h"
#include "game/core/language/ShowTranslated.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/LevelController.h"
#include "game/play/GameController.h"
#include "game/play/hud/GameUI.h"
#include "game/play/music/MusicController.h"
#include "game/ui/loading/AlphaLoading.h"

namespace rvx {

using namespace engine;

DESCRIBE(ReplayGame)
{
    FIELDS(txtCountDown, btnRevival, btnFreeRevival, offer)
    CALLABLE(ShowAdsRewardToRevival, FreeRevival, Skip)
}

static constexpr float LoadingFade = 0.5f;
static constexpr int TimeToAnswer = 3; ///< seconds

static bool IsAtStart()
{
    return GameController::THIS->musicController->GetCurrentTimePlay() <=
           float(GameConfig::TIME_PLAY_SONG_FREE_REVIVAL);
}

bool ReplayGame::IsFree()
{
    const bool isNewPlayer = !PlayerDataPrefs::isFreeRevivalOffered &&
                             PlayerDataPrefs::GetNumberTimePlayGame() <= GameConfig::TIME_PLAY_GAME_FREE_REVIVAL;
    return isNewPlayer || IsAtStart();
}

void ReplayGame::OnEnabled()
{
    isAnswered = isTimeHeld = false;
    StartCountDown();
    if (btnRevival && btnFreeRevival) {
        const bool isFree = IsFree() && LevelController::ins->gameMode != GameMode::Food;
        btnFreeRevival->SetActive(isFree);
        btnRevival->SetActive(!isFree);
        const bool isGift = isFree || LevelController::ins->IsPracticeMode();
        if (offer)
            ShowTranslated(offer, isGift ? "Here is a new heart for you!" : "Watch an ad to continue the song");
    }
}

void ReplayGame::StartCountDown()
{
    if (txtCountDown)
        txtCountDown->StartRun(TimeToAnswer, [this](bool completed) { OnCountDownEnd(completed); });
}

void ReplayGame::OnPaused(bool isPaused)
{
    isAway = isPaused;
    OnFrame(); // a minimised program has no further frame
}

/// An advertisement that came over another one would be skipped in its place, and the song lost.
void ReplayGame::OnFrame()
{
    const bool mustWait = isAway || IsAdOnScreen();
    if (isAnswered || mustWait == std::exchange(isTimeHeld, mustWait))
        return;
    if (!mustWait)
        StartCountDown();
    else if (txtCountDown)
        txtCountDown->Stop();
}

/// Also ends the countdown: an advertisement may already be on the screen.
bool ReplayGame::TakeAnswer()
{
    if (txtCountDown)
        txtCountDown->Stop();
    return !std::exchange(isAnswered, true);
}

void ReplayGame::OnCountDownEnd(bool)
{
    ShowAdsRewardToRevival();
    GetObject().SetActive(false);
}

void ReplayGame::FreeRevival()
{
    if (!TakeAnswer())
        return;
    GetObject().SetActive(false);
    GameController::THIS->Revival(IsAtStart());
}

void ReplayGame::Skip()
{
    if (!TakeAnswer())
        return;
    GetObject().SetActive(false);
    GameController::THIS->gameOver();
}

static void Revive()
{
    GameController::THIS->Revival(false);
    AlphaLoading::Instance()->EndLoading(LoadingFade);
}

static void GiveUp()
{
    GameController::THIS->gameOver();
    AlphaLoading::Instance()->EndLoading(LoadingFade);
}

void ReplayGame::ShowAdsRewardToRevival()
{
    if (!TakeAnswer())
        return;
    const bool isPractice = LevelController::ins->IsPracticeMode();
    auto offerAgain = [] { GameController::THIS->gameUI->OfferRevivalAgain(); };
    if (!AdsManager::ins)
        return isPractice ? Revive() : offerAgain();
    // Who practises goes on in any case.
    if (isPractice)
        AdsManager::ins->ShowAdsAndLoading(true,
                                           [](bool isShown) {
                                               if (!isShown)
                                                   Revive();
                                           },
                                           {this, Revive});
    else
        AdsManager::ins->ShowRewardedInterstitialAd({this, Revive}, {this, offerAgain}, {this, GiveUp});
}

} // namespace rvx
