/// The result of a song: counts what was hit, rates it, shows the coins, and offers what to do next. It reads the play
/// from DataTransaction and changes nothing of it.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/object/Routine.h"
#include "engine/ui/Label.h"
#include "game/menus/freeplay/SongUI.h"
#include "game/menus/results/AdForSong.h"
#include "game/menus/results/NumberRunning.h"
#include "game/menus/results/ResultPorts.h"
#include "game/progress/rewards/CoinAnimationController.h"
#include "game/progress/rewards/CoinRewardInfo.h"
#include "game/progress/rewards/ResultReveal.h"

namespace rvx {

class RVXGameResult : public engine::Component, public IResultReveal {
public:
    using ObjectRef = engine::Ref<engine::Object>;
    using LabelRef = engine::Ref<engine::Label>;

    void Describe(engine::Describer&);

    // Figures
    LabelRef txtResult; ///< grows by a line on each beat of the result's music
    LabelRef txtScore, txtSongName, gameResultText;
    engine::Ref<NumberRunning> accuracyNumberRunning;
    ObjectRef gNewHighScore;
    ObjectRef sumOfRun; ///< says that the points are not only those of this song
    // One of the ratings, and whether it was won
    ObjectRef groupLose, groupWin, groupPerfect, groupExcellent, groupGreat, groupGood, groupShit;
    engine::AudioClipRef bgmNormal, bgmPerfect, bgmShit;
    // Coins
    engine::Ref<CoinRewardInfo> coinRewardInfo;
    engine::Ref<CoinAnimationController> coinAnimationController;
    // What to do next
    ObjectRef btnHome, btnNext, btnUnlockAndNext, btnReplay, btnUnlockAndReplay, btnUnlockByCoinAndNext;
    ObjectRef btnReplayPractice;
    ObjectRef calmReplay, brightReplay; ///< the looks of `btnReplay`: it is the bright button where no way leads on
    LabelRef txtNumAdsRemainCurrentSong, txtNumAdsRemainNextSong, txtNumCoinNeedNextSong;
    LabelRef txtNext, txtOpenNextSong, txtBuyNextSong; ///< what the buttons that lead there do
    ObjectRef buttonLeaderboard, buttonLeaderboardPP;
    // Songs to play next
    ObjectRef container; ///< hidden while there are none
    engine::Ref<SongUI> songPrefab, landscapeSongPrefab, shootingSongPrefab;
    engine::Ref<IPromotionBanner> banner;

    void OnClickBtnHome();
    virtual void OnClickBtnNext();
    virtual void OnClickBtnReplay();
    virtual void OnClickBtnReplayPractice();
    virtual void OnClickBtnUnlockAndNext();
    void OnClickBtnUnlockAndReplay();
    virtual void OnClickButtonUnlockByCoinAndNext();
    void OnClickSongLeaderboard();
    void OnClickPPRanking();

    void OnEnabled() override;
    void OnStarted() override; ///< fills what needs no reveal
    bool IsTelling() const override { return !isPlayed && reveal && !reveal->IsDone() && GetObject().IsActiveInTree(); }

protected:
    virtual engine::Routine PlayResult(); ///< the reveal
    virtual void SetupButtons();
    void ShowCoins();

    bool isPlayed = false; ///< the reveal has come to its end

private:
    // Opening.cpp
    void ShowBanner();
    void AskForReview();
    void PostModeScore();
    void SetupLeaderboards();
    void OnAccuracyRunFinished();
    void ShowResultGroup();

    // Reveal.cpp
    void ShowFigures();
    void PlayCoinBonusAnimation();
    void PlayBoostedCoinAnimation();
    void ShowRecommendSongs(const Song& played);
    void AddText(std::string_view text);

    // Actions.cpp
    void SetupFreePlayButtons(bool isWin);
    void OfferNextSong(const SongRef& next, bool canGoOn);
    void AfterNotice(SongRef song, void (RVXGameResult::*action)());
    void GoNext();   ///< as the button does, at the end of a week to its own screen
    void GoToNext(); ///< to a song that was just opened
    void StartReplay();
    engine::Routine ReplayCor();
    void UnlockNextSongByAds();
    void UnlockCurrentSongByAds();
    void UnlockNextSongByCoin();
    bool CanAct() const;

    engine::RoutineRef reveal;
    bool isRecommendListBuilt = false;
    AdForSong adForSong;
};

} // namespace rvx
