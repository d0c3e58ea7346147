/*
 * Checks the panel that shows earned coins and offers to multiply them for an advertisement, and
 * the coins that fly across the screen. The fixture wires the panel by hand from labels, a button
 * object and a slider, and starts the player with 7 coins, so that a payment shows up as a
 * difference from 7. SetInfo gives the base amount, the slider position picks the factor when
 * OnBoostCoin is called, and the payment follows once the advertisement is closed. The panel's
 * callback leaves a note, which lets a test see how often a boost was reported.
 */
#include "engine/base/Settings.h"
#include "engine/ui/Slider.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/progress/rewards/CoinAnimationController.h"
#include "game/progress/rewards/CoinRewardInfo.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/game/ads/OfferAds.h"
#include "tests/game/ui/UiTest.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

class Coins : public UiTest {
protected:
    Coins()
    {
        Ref<Object> object = CreateObject("Panel");
        panel = object->Add<CoinRewardInfo>();
        panel->coinText = CreateObject("coins", object)->Add<Label>();
        panel->boostCoinText = CreateObject("factor", object)->Add<Label>();
        panel->boostCoinText2 = CreateObject("factor", object)->Add<Label>();
        panel->boostCoinButton = CreateObject("boost", object);
        panel->boostCoinSlider = CreateObject("slider", object)->Add<Slider>();
        panel->OnBoostCoinCallback.Add([] { Notes().push_back("boosted"); });
        PlayerDataPrefs::SetPlayerCoin(7);
    }
    ~Coins() override
    {
        // Advertisements are ended while the scene still exists, before LeaveScene takes it down.
        EndAds();
        LeaveScene();
    }

    TestFolder folder;
    Ref<CoinRewardInfo> panel;
};

} // namespace

TEST_F(Coins, TheSweepRunsOverAllFactorsAndStaysInTheTable)
{
    panel->SetInfo(25, 1);
    std::set<std::string> seen;
    // The text is sampled after every frame, and the set keeps one copy of each factor, so a wrong
    // factor at any sampled position would show up as an extra entry.
    for (int i = 0; i < 200; ++i) {
        Frames();
        seen.insert(panel->boostCoinText->Text());
    }
    EXPECT_EQ(seen, (std::set<std::string>{"x2", "x3", "x4", "x5"}));
    panel->lastSliderValue = 1; // the end, where the slider turns back
    panel->OnBoostCoin();
    // The boosted number holds only what is added: 25 more on top of 25, which is the factor x2.
    EXPECT_EQ(panel->numCoinBoosted, 25);

    // The switch is off just while SetInfo runs and is set back at once, because it is global and
    // later tests need it on.
    GameConfig::GET_MORE_COIN_BY_ADS_ENABLE = 0;
    panel->SetInfo(25, 1);
    GameConfig::GET_MORE_COIN_BY_ADS_ENABLE = 1;
    EXPECT_FALSE(panel->boostCoinButton->IsActive());
    EXPECT_EQ(panel->coinText->Text(), "25");
}

TEST_F(Coins, AnAdvertisementPaysOnceHoweverOftenTheButtonIsPressed)
{
    OfferAds(true);
    panel->SetInfo(40, 1);
    // Halfway along the slider the factor is x5: 40 coins become 200, of which 160 are new.
    panel->lastSliderValue = 6.5f / 13;
    panel->OnBoostCoin();
    // The slider is moved while the advertisement is open. The second press must neither pay again
    // nor replace the factor x5 by the one at the start of the slider.
    panel->lastSliderValue = 0;
    panel->OnBoostCoin();
    CloseAd();
    panel->OnBoostCoin();
    Frames(10);
    EXPECT_FALSE(FindFirst<LocalAdCard>());
    EXPECT_EQ(TakeNotes(), "boosted");
    EXPECT_EQ(panel->coinText->Text(), "200");
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 7 + 160);
    EXPECT_FALSE(StoredSettings().IsDirty()) << "must be stored at once, or a killed program loses the coins";
    panel->SetInfo(20, 1);
    EXPECT_EQ(panel->coinText->Text(), "60");
    EXPECT_FALSE(panel->boostCoinButton->IsActive());
}

TEST_F(Coins, WhoHasWatchedIsPaidAlsoWhenThePanelIsGone)
{
    OfferAds(true);
    panel->SetInfo(10, 1);
    // No frame has passed, so the slider is still at its start, where the factor is x2. That adds
    // 10 to the 7 coins, even though the panel is destroyed before the advertisement closes.
    panel->OnBoostCoin();
    Frames(5);
    DestroyNow(&panel->GetObject());
    CloseAd();
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 17);
}

TEST_F(Coins, WithoutAnAdvertisementOneMayTryAgain)
{
    // The first round has no advertisement manager at all, the second has one with nothing to
    // offer. Both must leave the purse at 7.
    for (bool hasManager : {false, true}) {
        if (hasManager)
            OfferAds(false);
        panel->SetInfo(10, 1);
        Frames(30);
        panel->OnBoostCoin();
        EXPECT_EQ(panel->boostCoinSlider->Value(), 0);
        Frames(30);
        EXPECT_GT(panel->boostCoinSlider->Value(), 0) << "the slider must move again after a failed try";
        EXPECT_TRUE(panel->boostCoinButton->IsActive());
        EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 7);
    }
}

TEST_F(Coins, ItemsFillTheSlotsThatAreThere)
{
    for (int i = 0; i < 2; ++i) {
        Ref<Object> slot = CreateObject("slot", &panel->GetObject());
        // The three lists run in parallel: the same index must mean the same slot in each of them.
        panel->listItemReward.push_back(slot);
        panel->listItemRewardIcon.push_back(slot->Add<Image>());
        panel->listItemRewardNum.push_back(CreateObject("number", slot)->Add<Label>());
    }
    panel->buttonGacha = CreateObject("draw", &panel->GetObject());
    auto star = std::make_shared<ItemMaster>();
    auto item = [&](int count) { return std::make_shared<GachaItemData>(star, count); };
    panel->SetItemRewardInfo({item(3)});
    EXPECT_EQ(panel->listItemRewardNum[0]->Text(), "x3");
    EXPECT_FALSE(panel->listItemReward[1]->IsActive());
    // Three items meet two slots, so the third must be dropped without reaching past the lists.
    panel->SetItemRewardInfo({item(1), item(2), item(3)});
    EXPECT_EQ(panel->listItemRewardNum[1]->Text(), "x2");
    EXPECT_TRUE(panel->buttonGacha->IsActive());
    panel->SetItemRewardInfo({});
    EXPECT_FALSE(panel->listItemReward[0]->IsActive() || panel->buttonGacha->IsActive());
}

TEST_F(Coins, FlyOneByOneAndAreUsedAgain)
{
    Ref<CoinAnimationController> flight = CreateObject("Flight")->Add<CoinAnimationController>();
    flight->coinPrefab = CreateObject("coin");
    flight->coinPrefab->SetActive(false);
    flight->fromPosition = CreateObject("from");
    flight->toPosition = CreateObject("to");
    flight->toPosition->transform.SetPosition({0, 10, 0});
    auto inFlight = [&] {
        int count = 0;
        // Counts active children only, since a coin that waits for its next use remains a child of
        // the flight.
        for (size_t i = 0; i < flight->GetObject().ChildCount(); ++i)
            count += flight->GetObject().Child(i)->IsActive();
        return count;
    };
    flight->PlayAnimation(0);
    flight->PlayAnimation(-3);
    EXPECT_EQ(inFlight(), 0);
    flight->PlayAnimation(20);
    EXPECT_EQ(inFlight(), 1);
    Seconds(1);
    EXPECT_GE(inFlight(), 5);
    flight->toPosition->transform.SetPosition({}); // doesn't change the way of coins that are already flying
    float highest = 0;
    for (int i = 0; i < 90; ++i) {
        Frames();
        for (size_t child = 0; child < flight->GetObject().ChildCount(); ++child)
            highest = std::max(highest, flight->GetObject().Child(child)->transform.Position().y);
    }
    // The target went back to the origin before this was measured, so a height of 10 proves that
    // coins in the air kept their old target.
    EXPECT_FLOAT_EQ(highest, 10);
    EXPECT_EQ(inFlight(), 0);
    EXPECT_LE(flight->GetObject().ChildCount(), 7u);
}
