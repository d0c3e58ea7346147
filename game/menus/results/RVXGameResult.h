/// The result panel of a song. Shows the numbers of hit notes, the rating and the coins, and offers what to do next.
/// Reads the results of the play from DataTransaction. If no play has ended yet, fills in examples there.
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
    LabelRef txtResult; ///< one line is added on each beat of the result music
    LabelRef txtScore, txtSongName, gameResultText;
    engine::Ref<NumberRunning> accuracyNumberRunning;
    ObjectRef gNewHighScore;
    ObjectRef sumOfRun; ///< shown if the score contains earlier songs of the run
    // The rating (one of these is shown), and whether the song was won
    ObjectRef groupLose, groupWin, groupPerfect, groupExcellent, groupGreat, groupGood, groupShit;
    engine::AudioClipRef bgmNormal, bgmPerfect, bgmShit;
    // Coins
    engine::Ref<CoinRewardInfo> coinRewardInfo;
    engine::Ref<CoinAnimationController> coinAnimationController;
    // Buttons that lead on
    ObjectRef btnHome, btnNext, btnUnlockAndNext, btnReplay, btnUnlockAndReplay, btnUnlockByCoinAndNext;
    ObjectRef btnReplayPractice;
    /// The two looks of `btnReplay`. It is bright if no button leads to a next song.
    ObjectRef calmReplay, brightReplay;
    LabelRef txtNumAdsRemainCurrentSong, txtNumAdsRemainNextSong, txtNumCoinNeedNextSong;
    LabelRef txtNext, txtOpenNextSong, txtBuyNextSong; ///< labels of the buttons that lead to the next song
    ObjectRef buttonLeaderboard, buttonLeaderboardPP;
    // Recommended songs
    ObjectRef container; ///< hidden if there are none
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
    void OnStarted() override; ///< sets up what isn't revealed line by line
    bool IsStillShowing() const override
    {
        return !isPlayed && reveal && !reveal->IsDone() && GetObject().IsActiveInTree();
    }

protected:
    virtual engine::Routine PlayResult(); ///< reveals the results line by line
    virtual void SetupButtons();
    void ShowCoins();

    bool isPlayed = false; ///< everything was revealed

private:
    // Opening.cpp
    void AnnounceCoins();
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
    /// Does what the NEXT button does. After the last song of a week, shows the panel of the finished week.
    void GoNext();
    void PlayUnlockedSong(); ///< plays the next song after the player has paid for it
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
