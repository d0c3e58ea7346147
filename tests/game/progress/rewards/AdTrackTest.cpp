/*
 * Checks the reward track that comes before advertisements: two watched advertisements fill a row,
 * and two rows a day can be paid. The fixture sets these limits and an empty purse before it
 * starts the controller, and StartProgram can be called again to act out a restart. Ask hands over
 * a callback that counts the showing, and this callback waits while the popup is open. The tests
 * therefore read the lamps first, hide the popup, and then look at what was shown and paid.
 */
#include "engine/base/BuildFolders.h"
#include "engine/scene/Resources.h"
#include "game/core/GameClock.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/progress/rewards/AdAccumulateRewardController.h"
#include "game/progress/rewards/AdAccumulateRewardPopup.h"
#include "tests/game/levels/TestLevels.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

class AdTrack : public LevelTest {
protected:
    AdTrack()
    {
        Resources::SetFolder(ContentFolder());
        Make({"a:w0"});
        Set(GameConfig::NUM_AD_ACCUMULATE_PER_REWARD, 2);
        Set(GameConfig::NUM_REWARD_OF_AD_ACCUMULATE_PER_DAY, 2);
        PlayerDataPrefs::SetPlayerCoin(0);
        StartProgram();
    }
    void StartProgram()
    {
        // The old controller and its popup must go first, or FindFirst could return the popup of
        // the earlier run.
        if (track)
            DestroyNow(&track->GetObject());
        if (Popup())
            DestroyNow(&Popup()->GetObject());
        track = CreateObject("Track")->Add<AdAccumulateRewardController>();
        Frames();
    }
    Ref<AdAccumulateRewardPopup> Popup() const { return FindFirst<AdAccumulateRewardPopup>(); }
    bool IsOpen() const { return Popup() && Popup()->container->IsActive(); }
    int Lit() const
    {
        int lit = 0;
        for (const Ref<CheckBoxAnimation>& lamp : Popup()->checkBoxAnimations)
            lit += lamp->GetObject().IsActive() && lamp->isEnable;
        return lit;
    }
    void Ask()
    {
        // The callback plays the part of the advertisement, so it reports one as watched at the
        // moment it runs.
        track->OnWatchAd([this] {
            ++shown;
            track->CountNumberTimeWatchAd();
        });
    }
    void WatchAd()
    {
        Ask();
        Frames(1, 0.01);
        if (IsOpen())
            Popup()->Hide();
    }

    Ref<AdAccumulateRewardController> track;
    int shown = 0;
};

} // namespace

TEST_F(AdTrack, AFullRowPaysAtOnce)
{
    WatchAd();
    Ask();
    EXPECT_EQ(Lit(), 1);
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 0);
    Popup()->Hide();
    EXPECT_EQ(shown, 2);
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 50);
    ReopenStoredSettings(); // as if the program was killed now
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 50);
    Ask();
    EXPECT_EQ(Lit(), 0);
    Popup()->Hide();
    WatchAd();
    EXPECT_EQ(PlayerDataPrefs::GetGachaItemCount("match"), 10);

    // That was the last reward of the day, so no dialog comes before advertisements any more.
    for (int i = 0; i < 3; ++i) {
        Ask();
        EXPECT_FALSE(IsOpen());
    }
    // Two for the first reward, two for the second and three without a dialog make 7.
    EXPECT_EQ(shown, 7);
    EXPECT_EQ(PlayerDataPrefs::GetGachaItemCount("match"), 10);
    SetWallClock(UtcNow() + TimeSpan::FromDays(1));
    Ask();
    EXPECT_FALSE(IsOpen()) << "a new day must only begin at the next start of the program";
    StartProgram();
    Ask();
    EXPECT_TRUE(IsOpen());
    EXPECT_EQ(Lit(), 0);
    SetWallClock({});
}

/// Tests the default values and values that make no sense.
TEST_F(AdTrack, StaysOutOfTheWayWhenItIsOff)
{
    for (auto [inRow, perDay] : {std::pair(5, 0), std::pair(0, 2), std::pair(-3, 2)}) {
        GameConfig::NUM_AD_ACCUMULATE_PER_REWARD = inRow;
        GameConfig::NUM_REWARD_OF_AD_ACCUMULATE_PER_DAY = perDay;
        // One controller serves the three pairs, so the count has to start again for each.
        shown = 0;
        for (int i = 0; i < 7; ++i)
            Ask();
        EXPECT_EQ(shown, 7);
        EXPECT_FALSE(IsOpen());
    }
}

TEST_F(AdTrack, TwoThatWaitBothGoOn)
{
    // Both callbacks wait behind the same popup, and a single Hide must release the two of them.
    Ask();
    Ask();
    EXPECT_EQ(shown, 0);
    Popup()->Hide();
    EXPECT_EQ(shown, 2);
}
