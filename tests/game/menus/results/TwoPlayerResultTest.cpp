/*
 * Checks the result screen of a two-player match by staging a finished match and loading the
 * scene. OpenResult starts a run, plays the hits into a match, decides it and hands it over
 * through the shared transaction, where the scene picks it up. The tests then step frames to watch
 * the cards appear in turn, and answer an advertisement with failure or success. The last test
 * loads the scene with no match stored.
 */
#include "game/levels/SongRun.h"
#include "game/menus/results/TwoJivlerGameResult.h"
#include "tests/game/menus/results/ResultTest.h"

using namespace engine;
using namespace rvx;
using namespace ::test;

class TwoPlayerResult : public ResultTest {
protected:
    /// Opens the result of two players. Their song costs three advertisements.
    TwoJivlerGameResult& OpenResult(int firstHits, int secondHits)
    {
        Set(GameConfig::NUMBER_ADS_TO_UNLOCK_SONG, 3);
        Make({"strut:one"});
        SongRun::ins->StartGame(GameMode::TwoJivler, "strut", false);
        // Both counters get the same settings, so only the number of hits can decide the match.
        auto counter = [](const char* name) {
            return std::make_shared<PlayerScoreCounter>(name, "P", 10, 10, nullptr, 1.0f);
        };
        match = std::make_shared<TwoPlayerMatchResult>(counter("Player 1"), counter("Player 2"));
        for (int i = 0; i < firstHits; ++i)
            match->FirstPlayerHit(1, TouchedState::GOOD);
        for (int i = 0; i < secondHits; ++i)
            match->SecondPlayerHit(1, TouchedState::GOOD);
        // Has to follow the hits, since the outcome is settled from the scores reached so far, and
        // precede the scene, which shows that outcome.
        match->DecideResult();
        Play().twoJivlerGamePlay = match;
        LoadScene("TwoJivlerGameResult");
        Frames(3);
        return *FindFirst<TwoJivlerGameResult>();
    }
    std::shared_ptr<TwoPlayerMatchResult> match;
};

TEST_F(TwoPlayerResult, TellsWhoHasWonThenOneCardAfterTheOther)
{
    TwoJivlerGameResult& result = OpenResult(3, 1);
    EXPECT_EQ(result.gameResult->Text(), "WIN: Player 1");
    EXPECT_FALSE(result.firstPlayerContainer->IsActive());
    // After 36 frames only the first card may be visible. The further second below covers the
    // second card and the buttons.
    Seconds(0.6);
    EXPECT_TRUE(result.firstPlayerContainer->IsActive() && !result.secondPlayerContainer->IsActive());
    // With these counters three GOOD hits of value 1 give 6 points, two for each hit.
    EXPECT_EQ(result.firstPlayerGameInformation->Text(), "Score: 6\nPerfect: 0\nGood: 3\nCool: 0\nBad: 0\nMisses: 0\n");
    Seconds(1);
    EXPECT_TRUE(result.buttonContainer->IsActive());
    // The winner's icon keeps plain white, which leaves its picture untinted, while the loser's
    // must differ.
    EXPECT_EQ(result.firstPlayerIcon->color, (Color{1, 1, 1}));
    EXPECT_NE(result.secondPlayerIcon->color, (Color{1, 1, 1}));
}

TEST_F(TwoPlayerResult, AnAdvertisementPlaysALockedSongOnceMore)
{
    TwoJivlerGameResult& result = OpenResult(1, 1);
    EXPECT_EQ(result.gameResult->Text(), "DRAW");
    EXPECT_TRUE(result.btnUnlockAndReplay->IsActive() && !result.btnReplay->IsActive());

    // The failure comes first, so that the count of 0 proves a failed advertisement is not
    // credited.
    OfferAds(false);
    result.OnClickBtnUnlockAndReplay();
    Frames(5);
    EXPECT_TRUE(Scene().CanLeave()) << "the buttons must work again after a failed advertisement";
    EXPECT_EQ(PlayerDataPrefs::GetSongAdsUnlock(GameMode::TwoJivler, "strut"), 0);

    OfferAds(true);
    result.OnClickBtnUnlockAndReplay();
    CloseAd();
    // One of the three advertisements is now counted, and the song is replayed at once although
    // two are still to come.
    EXPECT_EQ(PlayerDataPrefs::GetSongAdsUnlock(GameMode::TwoJivler, "strut"), 1);
    EXPECT_FALSE(Scene().CanLeave());
    EXPECT_EQ(Scene().loadingSceneName, "GameTwoJivler");
}

TEST_F(TwoPlayerResult, WithoutAMatchItLeadsAway)
{
    // Songs exist but no match is set, and the base constructor has already dropped whatever an
    // earlier test stored.
    Make({"strut:one"});
    LoadScene("TwoJivlerGameResult");
    Frames(3);
    EXPECT_FALSE(Scene().CanLeave());
}
