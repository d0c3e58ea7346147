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

TEST_F(AdTrack, AFullRowIsWorthTheNextReward)
{
    WatchAd();
    WatchAd();
    EXPECT_EQ(shown, 2);
    Ask();
    EXPECT_EQ(Lit(), 1) << "the last one lights up while one looks";
    Popup()->Hide();
    EXPECT_TRUE(IsOpen()) << "the reward is on its way";
    EXPECT_EQ(shown, 2);
    Frames(120, 1 / 60.0);
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 50);
    EXPECT_EQ(Lit(), 0);
    Popup()->Hide();
    EXPECT_EQ(shown, 3);
    WatchAd();

    // The last one of a day closes by itself, and from then on nothing is in the way.
    Ask();
    Frames(150, 1 / 60.0);
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(shown, 5);
    EXPECT_EQ(PlayerDataPrefs::GetGachaItemCount("match"), 10);
    Ask();
    EXPECT_EQ(shown, 6);
    StartProgram();
    Ask();
    EXPECT_FALSE(IsOpen());

    SetWallClock(UtcNow() + TimeSpan::FromDays(1));
    Ask();
    EXPECT_FALSE(IsOpen()) << "a new day begins at the next start";
    StartProgram();
    Ask();
    EXPECT_TRUE(IsOpen());
    EXPECT_EQ(Lit(), 0);
    SetWallClock({});
}

/// By default, and with values that make no sense.
TEST_F(AdTrack, StaysOutOfTheWayWhenItIsOff)
{
    for (auto [inRow, perDay] : {std::pair(5, 0), std::pair(0, 2), std::pair(-3, 2)}) {
        GameConfig::NUM_AD_ACCUMULATE_PER_REWARD = inRow;
        GameConfig::NUM_REWARD_OF_AD_ACCUMULATE_PER_DAY = perDay;
        shown = 0;
        for (int i = 0; i < 7; ++i)
            Ask();
        EXPECT_EQ(shown, 7);
        EXPECT_FALSE(IsOpen());
    }
}

TEST_F(AdTrack, TwoThatWaitBothGoOn)
{
    Ask();
    Ask();
    EXPECT_EQ(shown, 0);
    Popup()->Hide();
    EXPECT_EQ(shown, 2);
}
