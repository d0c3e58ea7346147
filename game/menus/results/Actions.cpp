// What the player can do after a song.

#include "engine/base/Numbers.h"
#include "game/core/SetShown.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/LevelController.h"
#include "game/levels/SongOwnership.h"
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
    const LevelController& levels = *LevelController::ins;
    const bool isWin = DataTransaction::Instance().IsWin();
    const bool isTest = levels.Rules().kind == ModeKind::SingerTest;
    if (levels.Rules().kind == ModeKind::Songs || (isTest && !levels.Rules().Has(GameModeRules::SellsNoSongs))) {
        SetupFreePlayButtons(isWin);
    } else {
        const bool isPractice = levels.IsPracticeMode();
        btnHome->SetActive(true);
        btnReplay->SetActive(isPractice || isTest || !isWin);
        btnUnlockAndReplay->SetActive(false);
        OfferNextSong(isPractice && !levels.practisedFor ? levels.GetNextSong() : nullptr, isPractice || isWin);
    }
    if (btnReplayPractice)
        btnReplayPractice->SetActive(!isWin && GameConfig::PRACTICE_MODE_ENABLE >= 1 && levels.CanPracticeSong());
    const bool leadsOn = btnNext->IsActive() || btnUnlockAndNext->IsActive() || btnUnlockByCoinAndNext->IsActive();
    SetShown(calmReplay, leadsOn);
    SetShown(brightReplay, !leadsOn);
}

void RVXGameResult::SetupFreePlayButtons(bool isWin)
{
    const LevelController& levels = *LevelController::ins;
    btnHome->SetActive(true);
    SongRef song = levels.GetCurrentSong();
    const bool isOpen = !song || IsSongOpen(levels.gameMode, *song);
    btnReplay->SetActive(isOpen);
    btnUnlockAndReplay->SetActive(!isOpen);
    if (!isOpen)
        txtNumAdsRemainCurrentSong->SetText("x" + std::to_string(RemainingAdsToUnlock(levels.gameMode, *song)));
    const bool canGoOn = isWin && !levels.isCustomSong;
    OfferNextSong(canGoOn ? levels.GetNextSong() : nullptr, canGoOn);
}

/// The way on, or what opens the song that lies there.
void RVXGameResult::OfferNextSong(const SongRef& next, bool canGoOn)
{
    const GameMode mode = LevelController::ins->gameMode;
    const bool isLocked = next && !IsSongOpen(mode, *next);
    auto opensBy = [&](SongUnlockType way) {
        return isLocked && (next->unlockType == SongUnlockType::ALL || next->unlockType == way);
    };
    btnNext->SetActive(canGoOn && !isLocked);
    btnUnlockAndNext->SetActive(opensBy(SongUnlockType::BY_ADS));
    btnUnlockByCoinAndNext->SetActive(GameConfig::IS_COIN_SYSTEM_ENABLED >= 1 && opensBy(SongUnlockType::BY_COIN));
    if (!isLocked)
        return;
    txtNumAdsRemainNextSong->SetText("x" + std::to_string(RemainingAdsToUnlock(mode, *next)));
    txtOpenNextSong->SetText(Format(Translated("Open {0}"), next->songName));
    txtNumCoinNeedNextSong->SetText(std::to_string(next->GetCoinUnlockPrice()));
    txtBuyNextSong->SetText(Format(Translated("Buy {0}"), next->songName));
}

// Presses. The first one that leads out of here wins.

bool RVXGameResult::CanAct() const
{
    return GameResultSceneController::ins && GameResultSceneController::ins->CanLeave() && !adForSong.IsWaiting();
}

void RVXGameResult::AfterNotice(SongRef song, void (RVXGameResult::*action)())
{
    if (!CanAct())
        return;
    auto act = [panel = Ref<RVXGameResult>(this), action] {
        if (panel && panel->CanAct())
            ((*panel).*action)();
    };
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

void RVXGameResult::OnClickBtnNext() { AfterNotice(LevelController::ins->GetNextSong(), &RVXGameResult::GoNext); }
void RVXGameResult::GoNext() { GameResultSceneController::ins->OnBtnNextClick(); }

void RVXGameResult::OnClickBtnReplay()
{
    AfterNotice(LevelController::ins->GetCurrentSong(), &RVXGameResult::StartReplay);
}

void RVXGameResult::OnClickBtnReplayPractice()
{
    if (!CanAct())
        return;
    LevelController::ins->StartPractice();
    StartReplay();
}

void RVXGameResult::StartReplay()
{
    if (!GameResultSceneController::ins->BeginLeaving())
        return;
    Start(this, ReplayCor());
    GameResultSceneController::ins->isReplayPress = true;
}

Routine RVXGameResult::ReplayCor()
{
    SceneLoadingIcon::Instance()->StartLoading();
    GameResultSceneController::ins->StartLoadNextLevel();
    co_await Seconds(SceneLoadingIcon::Instance()->AnimTime());
    GameResultSceneController::ins->ReplayLevel();
}

// Opening songs

void RVXGameResult::OnClickBtnUnlockAndNext()
{
    AfterNotice(LevelController::ins->GetNextSong(), &RVXGameResult::UnlockNextSongByAds);
}

void RVXGameResult::OnClickBtnUnlockAndReplay()
{
    AfterNotice(LevelController::ins->GetCurrentSong(), &RVXGameResult::UnlockCurrentSongByAds);
}

/// It stands where NEXT was after the songs before, and some press there without looking.
void RVXGameResult::OnClickButtonUnlockByCoinAndNext()
{
    const SongRef next = LevelController::ins->GetNextSong();
    if (!next || !CanAct())
        return;
    const int price = next->GetCoinUnlockPrice();
    if (PlayerDataPrefs::GetPlayerCoin() < price)
        return TellPlayer("Not enough coin!");
    CommonPopup::ins()->Ask(next->songName, Format(Translated("Buy this song for {0} coins?"), price), this,
                            [this, next] { AfterNotice(next, &RVXGameResult::UnlockNextSongByCoin); });
}

void RVXGameResult::UnlockNextSongByAds()
{
    adForSong.Watch(this, LevelController::ins->GetNextSong(), [this] { GoToNext(); });
}

void RVXGameResult::UnlockCurrentSongByAds()
{
    adForSong.Watch(this, LevelController::ins->GetCurrentSong(), [this] { StartReplay(); });
}

void RVXGameResult::UnlockNextSongByCoin()
{
    SongRef next = LevelController::ins->GetNextSong();
    if (!next)
        return;
    const GameMode mode = LevelController::ins->gameMode;
    auto give = [&] {
        UnlockSong(mode, *next);
        TellPlayer("Unlocked successfully");
    };
    if (BuyForCoins(next->GetCoinUnlockPrice(), IsSongOpen(mode, *next), give))
        GoToNext();
}

/// The song is open by now, also for a player who doesn't wait until it is there.
void RVXGameResult::GoToNext()
{
    SetupButtons();
    GameResultSceneController::ins->NextLevel();
}

} // namespace rvx
