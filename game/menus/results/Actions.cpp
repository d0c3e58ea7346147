// The buttons of the result screen.

#include "engine/base/Numbers.h"
#include "game/core/SetShown.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongOwnership.h"
#include "game/levels/SongRun.h"
#include "game/menus/results/GameResultSceneController.h"
#include "game/menus/results/RVXGameResult.h"
#include "game/progress/Purchases.h"
#include "game/progress/SongUnlocking.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/dialogs/ToastManager.h"
#include "game/ui/loading/SceneLoadingIcon.h"

namespace rvx {

using namespace engine;

// Buttons

void RVXGameResult::SetupButtons()
{
    const bool isWin = DataTransaction::Instance().IsWin();
    ModeChoice& modeChoice = *ModeChoice::ins;
    const bool isTest = modeChoice.Rules().kind == ModeKind::SingerTest;
    // Modes of songs, and singer tests whose rules don't include SellsNoSongs, can have a locked
    // current song and use the free play buttons. The other modes never offer to unlock the
    // current song.
    if (modeChoice.Rules().kind == ModeKind::Songs ||
        (isTest && !modeChoice.Rules().Has(GameModeRules::SellsNoSongs))) {
        SetupFreePlayButtons(isWin);
    } else {
        const bool isPractice = modeChoice.IsPracticeMode();
        btnHome->SetActive(true);
        // Here replay is hidden only after a win that was neither practice nor a test.
        btnReplay->SetActive(isPractice || isTest || !isWin);
        btnUnlockAndReplay->SetActive(false);
        // Only a practice with no practisedFor looks up the next song. In the other cases null is
        // passed, which counts as not locked, so at most the plain NEXT button appears.
        OfferNextSong(isPractice && !ComingPlay::ins->practisedFor ? SongCatalog::ins->GetNextSong() : nullptr,
                      isPractice || isWin);
    }
    if (btnReplayPractice)
        btnReplayPractice->SetActive(!isWin && GameConfig::PRACTICE_MODE_ENABLE >= 1 &&
                                     SongRun::ins->CanPracticeSong());
    // Read after the buttons have been set above, since their state decides which of the two
    // replay looks is shown. If some button leads on to a next song, replay gets the calm look.
    const bool leadsOn = btnNext->IsActive() || btnUnlockAndNext->IsActive() || btnUnlockByCoinAndNext->IsActive();
    SetShown(calmReplay, leadsOn);
    SetShown(brightReplay, !leadsOn);
}

void RVXGameResult::SetupFreePlayButtons(bool isWin)
{
    btnHome->SetActive(true);
    SongRef song = SongCatalog::ins->GetCurrentSong();
    // Without a current song there is nothing to unlock, so replay stays available.
    const bool isOpen = !song || IsSongOpen(ModeChoice::ins->gameMode, *song);
    btnReplay->SetActive(isOpen);
    btnUnlockAndReplay->SetActive(!isOpen);
    if (!isOpen)
        txtNumAdsRemainCurrentSong->SetText("x" +
                                            std::to_string(RemainingAdsToUnlock(ModeChoice::ins->gameMode, *song)));
    // A custom song or a lost run offers no way on, not even the buttons that unlock the next
    // song.
    const bool canGoOn = isWin && !ComingPlay::ins->isCustomSong;
    OfferNextSong(canGoOn ? SongCatalog::ins->GetNextSong() : nullptr, canGoOn);
}

/// Shows the NEXT button or, if the next song is locked, the buttons that unlock it.
void RVXGameResult::OfferNextSong(const SongRef& next, bool canGoOn)
{
    const GameMode mode = ModeChoice::ins->gameMode;
    const bool isLocked = next && !IsSongOpen(mode, *next);
    // A song of type ALL opens both ways. One of type BY_ADS gets only the ad button, and one of
    // type BY_COIN only the coin button, which also needs the coin system to be enabled.
    auto opensBy = [&](SongUnlockType way) {
        return isLocked && (next->unlockType == SongUnlockType::ALL || next->unlockType == way);
    };
    btnNext->SetActive(canGoOn && !isLocked);
    // Other kinds of songs are named, so that nobody expects notes there.
    const bool isSung = !next || next->gameType == SongGameType::RVX;
    txtNext->SetText(isSung ? Translated("NEXT") : Format(Translated("Open {0}"), next->songName));
    btnUnlockAndNext->SetActive(opensBy(SongUnlockType::BY_ADS));
    btnUnlockByCoinAndNext->SetActive(GameConfig::IS_COIN_SYSTEM_ENABLED >= 1 && opensBy(SongUnlockType::BY_COIN));
    // The texts below read `next`, which is certain to exist only when the song is locked.
    if (!isLocked)
        return;
    txtNumAdsRemainNextSong->SetText("x" + std::to_string(RemainingAdsToUnlock(mode, *next)));
    txtOpenNextSong->SetText(Format(Translated("Open {0}"), next->songName));
    txtNumCoinNeedNextSong->SetText(std::to_string(next->GetCoinUnlockPrice()));
    txtBuyNextSong->SetText(Format(Translated("Buy {0}"), next->songName));
}

// Clicks. After the first one that leaves this scene, further ones are ignored.

bool RVXGameResult::CanAct() const
{
    // The order matters: the scene controller is checked for existence before it is asked. While
    // an ad for a song is pending, the buttons do nothing.
    return GameResultSceneController::ins && GameResultSceneController::ins->CanLeave() && !adForSong.IsWaiting();
}

void RVXGameResult::AfterNotice(SongRef song, void (RVXGameResult::*action)())
{
    if (!CanAct())
        return;
    // The notice may call this later, when the panel is gone or another click has begun to leave.
    // So the panel is held by a Ref and CanAct is asked a second time, just before the action.
    auto act = [panel = Ref<RVXGameResult>(this), action] {
        if (panel && panel->CanAct())
            ((*panel).*action)();
    };
    // If nothing provides the notice, the action runs at once.
    if (Ref<INewVersionNotice> notice = INewVersionNotice::current)
        notice->CheckAndShowNewGameVersionPopup(song, GameConfig::NEW_VERSION_GAME_URL, act);
    else
        act();
}

void RVXGameResult::OnClickBtnHome()
{
    if (CanAct())
        GameResultSceneController::ins->OnBtnHomeClick();
}

void RVXGameResult::OnClickBtnNext() { AfterNotice(SongCatalog::ins->GetNextSong(), &RVXGameResult::GoNext); }
void RVXGameResult::GoNext() { GameResultSceneController::ins->OnBtnNextClick(); }

void RVXGameResult::OnClickBtnReplay() { AfterNotice(SongCatalog::ins->GetCurrentSong(), &RVXGameResult::StartReplay); }

void RVXGameResult::OnClickBtnReplayPractice()
{
    // Checked before StartPractice, so that an ignored click doesn't switch the run to practice.
    if (!CanAct())
        return;
    SongRun::ins->StartPractice();
    StartReplay();
}

void RVXGameResult::StartReplay()
{
    // Claims the exit from the scene. If it is already taken, no second routine starts.
    if (!GameResultSceneController::ins->BeginLeaving())
        return;
    Start(this, ReplayCor());
    GameResultSceneController::ins->isReplayPress = true;
}

Routine RVXGameResult::ReplayCor()
{
    SceneLoadingIcon::Instance()->StartLoading();
    GameResultSceneController::ins->StartLoadNextLevel();
    // Gives the loading icon the length of its animation before the level is replaced.
    co_await Seconds(SceneLoadingIcon::Instance()->AnimTime());
    GameResultSceneController::ins->ReplayLevel();
}

// Unlocking songs

void RVXGameResult::OnClickBtnUnlockAndNext()
{
    AfterNotice(SongCatalog::ins->GetNextSong(), &RVXGameResult::UnlockNextSongByAds);
}

void RVXGameResult::OnClickBtnUnlockAndReplay()
{
    // The current song is the one to unlock here, and the ad leads to a replay instead of the next
    // level.
    AfterNotice(SongCatalog::ins->GetCurrentSong(), &RVXGameResult::UnlockCurrentSongByAds);
}

/// Asks before buying, because this button is where the NEXT button was after earlier songs, and some players click
/// there without looking.
void RVXGameResult::OnClickButtonUnlockByCoinAndNext()
{
    const SongRef next = SongCatalog::ins->GetNextSong();
    if (!next || !CanAct())
        return;
    // The notice comes after the player has agreed to the price, and AfterNotice checks again
    // whether the panel can act, since time has passed while the question was open.
    AskToBuy(next->songName, "Buy this song for {0} coins?", next->GetCoinUnlockPrice(), this,
             [this, next] { AfterNotice(next, &RVXGameResult::UnlockNextSongByCoin); });
}

void RVXGameResult::UnlockNextSongByAds()
{
    // PlayUnlockedSong runs after each watched ad, also when the song needs more of them. That is
    // why it sets up the buttons again, which refreshes the number of ads left.
    adForSong.Watch(this, SongCatalog::ins->GetNextSong(), [this] { PlayUnlockedSong(); });
}

void RVXGameResult::UnlockCurrentSongByAds()
{
    adForSong.Watch(this, SongCatalog::ins->GetCurrentSong(), [this] { StartReplay(); });
}

void RVXGameResult::UnlockNextSongByCoin()
{
    // The next song is looked up again instead of being taken from the question, so it may be
    // missing and is checked here too.
    SongRef next = SongCatalog::ins->GetNextSong();
    if (!next)
        return;
    const GameMode mode = ModeChoice::ins->gameMode;
    // `give` refers to local variables, so it is valid only during the call to BuyForCoins. That
    // call is also told whether the song is already open.
    auto give = [&] {
        UnlockSong(mode, *next);
        TellPlayer("Unlocked successfully");
    };
    // Goes on to the song only if the purchase reports success; otherwise the player stays on this
    // screen.
    if (BuyForCoins(next->GetCoinUnlockPrice(), IsSongOpen(mode, *next), give))
        PlayUnlockedSong();
}

/// Updates the buttons first, because the song may be unlocked now and the player may cancel its download.
void RVXGameResult::PlayUnlockedSong()
{
    SetupButtons();
    GameResultSceneController::ins->NextLevel();
}

} // namespace rvx
