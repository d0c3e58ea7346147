/*
 * Offers to continue a lost song, for free or after an advertisement, and accepts one answer for
 * each time it is opened. Buttons and the time limit end in the same methods, which call
 * TakeAnswer first, so a late click or countdown has no second effect. The outcome is a revival,
 * the game over screen or a new offer. OnFrame holds the time limit while the player is away or an
 * advertisement is visible.
 */
#include "game/play/hud/ReplayGame.h"

#include "engine/object/Describe.h"
#include "engine/ui/Button.h"
#include "engine/ui/StepBack.h"
#include "game/ads/AdOnScreen.h"
#include "game/ads/AdsManager.h"
#include "game/core/SetShown.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ModeChoice.h"
#include "game/play/GameController.h"
#include "game/play/hud/GameUI.h"
#include "game/play/music/MusicController.h"
#include "game/ui/loading/AlphaLoading.h"

namespace rvx {

using namespace engine;

DESCRIBE(ReplayGame)
{
    FIELDS(txtCountDown, btnRevival, btnFreeRevival, price)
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
    // A new player gets it anywhere in the song, others only near its start.
    const bool isNewPlayer = !PlayerDataPrefs::isFreeRevivalOffered &&
                             PlayerDataPrefs::GetNumberTimePlayGame() <= GameConfig::TIME_PLAY_GAME_FREE_REVIVAL;
    return isNewPlayer || IsAtStart();
}

// In the Food mode the revival is never free, even for new players.
static bool IsFreeHere() { return ReplayGame::IsFree() && ModeChoice::ins->gameMode != GameMode::Food; }

bool ReplayGame::CostsAd() { return !IsFreeHere() && !ModeChoice::ins->IsPracticeMode(); }

void ReplayGame::OnEnabled()
{
    // The screen is hidden and shown again, so the answer of the last time must be forgotten
    // before the countdown starts.
    isAnswered = isTimeHeld = false;
    StartCountDown();
    if (btnRevival && btnFreeRevival) {
        const bool isFree = IsFreeHere();
        btnFreeRevival->SetActive(isFree);
        btnRevival->SetActive(!isFree);
        SetShown(price, CostsAd());
    }
}

void ReplayGame::Accept()
{
    // Clicks just the first button without a StepBack, so that accepting can't go back by mistake.
    for (const Ref<Button>& button : GetObject().AllInChildren<Button>())
        if (!button->Get<StepBack>())
            return button->Click();
}

void ReplayGame::StartCountDown()
{
    if (txtCountDown)
        txtCountDown->StartRun(TimeToAnswer, [this](bool completed) { OnCountDownEnd(completed); });
}

void ReplayGame::OnPaused(bool isPaused)
{
    isAway = isPaused;
    OnFrame(); // no further frame runs if the program is minimised
}

/// Stops the time limit while the player can't see the screen. Otherwise the revival's advertisement could open above
/// another one. The player would skip it by mistake, and lose the song.
void ReplayGame::OnFrame()
{
    const bool mustWait = isAway || IsAdOnScreen();
    // Acts only when the state changes. When an advertisement opens, isTimeHeld becomes true and
    // the countdown stops. When it closes, the countdown starts again with the full three seconds.
    // After an answer nothing restarts it.
    if (isAnswered || mustWait == std::exchange(isTimeHeld, mustWait))
        return;
    if (!mustWait)
        StartCountDown();
    else if (txtCountDown)
        txtCountDown->Stop();
}

/// Returns true for the first answer. Also stops the time limit, because an advertisement may already be visible.
bool ReplayGame::TakeAnswer()
{
    if (txtCountDown)
        txtCountDown->Stop();
    // The exchange returns the old value, so only the first call gives true.
    return !std::exchange(isAnswered, true);
}

void ReplayGame::OnCountDownEnd(bool)
{
    // Running out of time counts as accepting the advertisement, not as giving up. This happens
    // whatever the argument says.
    ShowAdsRewardToRevival();
    GetObject().SetActive(false);
}

void ReplayGame::FreeRevival()
{
    if (!TakeAnswer())
        return;
    GetObject().SetActive(false);
    // Revival is told whether the song is still at its start, which is checked at the time of the
    // click.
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
    const bool isPractice = ModeChoice::ins->IsPracticeMode();
    auto offerAgain = [] { GameController::THIS->gameUI->OfferRevivalAgain(); };
    // Without an AdsManager, practice mode revives at once, and other modes show the offer again
    // rather than end the song.
    if (!AdsManager::ins)
        return isPractice ? Revive() : offerAgain();
    // In practice mode the song continues in any case.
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
