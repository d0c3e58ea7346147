/*
 * Checks how boosts are bought, chosen and used up, with the real bar and its store popup. A tap
 * on an item marks a boost as chosen in the static BoostEffectState; TakeChosen hands the choice
 * to the coming play, BeginPlay and UseUp run as the music starts, and the rates then tell what
 * the play gets. The stored count falls when a boost is really used, not at the tap, so most tests
 * compare what is left with what is stored. As this state is static, the fixture resets it before
 * and after a test.
 */
#include "engine/base/BuildFolders.h"
#include "engine/scene/Resources.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/menus/boosts/BoostItemUI.h"
#include "game/menus/boosts/BuyItemStorePopup.h"
#include "game/progress/BoostEffectState.h"
#include "tests/game/ads/OfferAds.h"
#include "tests/game/levels/TestLevels.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

class Boosts : public LevelTest {
protected:
    // Sets the price to 20 and the purse to 100 coins, on which the sums in the tests rest. The
    // state is reset before the bar is made, so no item starts out as chosen.
    Boosts()
    {
        Resources::SetFolder(ContentFolder());
        Make({"a:w0"});
        Set(GameConfig::NUM_COIN_PER_ITEM, 20);
        PlayerDataPrefs::SetPlayerCoin(100);
        BoostEffectState::ResetBoosts();
        bar = Instantiate(Resources::Template("menu/boosts/Bar"))->Get<BoostItemUI>();
        // The bar gets two frames to set itself up before its store is looked up.
        Frames(2);
        store = bar->GetObject().Find("Store")->Get<BuyItemStorePopup>();
    }
    // Ends the ads and clears the chosen boosts, which are static and would otherwise still be
    // chosen in the next test.
    ~Boosts() override
    {
        EndAds();
        BoostEffectState::ResetBoosts();
    }

    // Throws instead of returning null, so a type that the bar lacks ends the test with a message.
    BoostItem& Item(BoostItemType type)
    {
        for (const Ref<BoostItem>& item : bar->boostItems)
            if (item->boostType == type)
                return *item;
        throw std::logic_error("no such boost");
    }
    // What the player sees as left: the stored count less a boost that is chosen but not used up
    // yet. With 3 stored and one chosen it is 2.
    static int Count(BoostItemType type) { return BoostEffectState::CountLeft(type); }
    /// Starts a play as the list of songs does, and its music.
    static void StartFromList(GameMode mode)
    {
        ModeChoice::ins->gameMode = mode;
        ComingPlay::ins->boosts.clear();
        BoostEffectState::TakeChosen();
        StartMusic();
    }
    // Without TakeChosen before it, this stands for a replay or for a play started from another
    // screen. The second UseUp must not take another boost.
    static void StartMusic()
    {
        BoostEffectState::BeginPlay();
        BoostEffectState::UseUp();
        BoostEffectState::UseUp(); // as when the song goes on after a pause
    }

    Ref<BoostItemUI> bar;
    Ref<BuyItemStorePopup> store;
};

} // namespace

TEST_F(Boosts, ATapSpendsOneAndNoMore)
{
    PlayerDataPrefs::SetBoostItemCount(BoostItemType::Health, 3);
    Item(BoostItemType::Health).OnBtnClick();
    // The second tap finds the boost chosen already and takes nothing: 3 less 1 is 2, not 1.
    Item(BoostItemType::Health).OnBtnClick();
    EXPECT_EQ(Count(BoostItemType::Health), 2);
    EXPECT_TRUE(BoostEffectState::isHealthBoost);

    // The tap has not touched the stored count, so dropping the choice brings back all 3.
    BoostEffectState::ResetBoosts(); // as if the program was closed before the song
    EXPECT_EQ(Count(BoostItemType::Health), 3);
    Item(BoostItemType::Health).OnBtnClick();
    StartFromList(GameMode::FreePlay);
    EXPECT_EQ(BoostEffectState::GetHealthRate(), GameConfig::BOOST_HEALTH_RATE);
    EXPECT_FALSE(BoostEffectState::isHealthBoost) << "must be chosen anew for the next play";
    EXPECT_EQ(Count(BoostItemType::Health), 2);
    StartMusic(); // as when the song is replayed
    EXPECT_EQ(BoostEffectState::GetHealthRate(), 1);
    EXPECT_EQ(Count(BoostItemType::Health), 2);
}

TEST_F(Boosts, StayChosenInPlaysWhoseScreenDoesNotShowThem)
{
    for (BoostItemType type : {BoostItemType::Health, BoostItemType::Speed}) {
        PlayerDataPrefs::SetBoostItemCount(type, 1);
        Item(type).OnBtnClick();
    }
    // A speed other than 1 is needed here, as a boost that leaves the speed at x1.0 is not used
    // up.
    BoostEffectState::speedBoostRate = 1.5f;
    SongRun::ins->StartGame(GameMode::StoryMode, "a", false);
    // Neither the story play nor the practice calls TakeChosen, so the rates stay at 1 and nothing
    // is spent. The choice waits for the play from the list below, which then takes both.
    for (bool isPractice : {false, true}) {
        if (isPractice)
            SongRun::ins->StartPractice(); // after the song was lost
        StartMusic();
        EXPECT_EQ(BoostEffectState::GetHealthRate(), 1);
        EXPECT_EQ(BoostEffectState::GetSpeedRate(), 1);
        EXPECT_EQ(PlayerDataPrefs::GetBoostItemCount(BoostItemType::Speed), 1);
    }
    StartFromList(GameMode::FreePlay);
    EXPECT_EQ(BoostEffectState::GetHealthRate(), GameConfig::BOOST_HEALTH_RATE);
    EXPECT_EQ(BoostEffectState::GetSpeedRate(), 1.5f);
    EXPECT_EQ(PlayerDataPrefs::GetBoostItemCount(BoostItemType::Speed), 0);
}

TEST_F(Boosts, WhatChangesNothingIsKept)
{
    for (BoostItemType type : {BoostItemType::Health, BoostItemType::Speed}) {
        PlayerDataPrefs::SetBoostItemCount(type, 1);
        Item(type).OnBtnClick(); // the slider for the speed stays at x1.0
    }
    StartFromList(GameMode::TwoJivler); // hearts can't be lost in this mode
    // In this mode health would help, but a play by the bot must not use it up. Both boosts stay
    // chosen and stored for a play of the player's own.
    ComingPlay::ins->isBotPlay = true;
    StartFromList(GameMode::FreePlay);
    for (BoostItemType type : {BoostItemType::Health, BoostItemType::Speed}) {
        EXPECT_TRUE(BoostEffectState::IsChosen(type));
        EXPECT_EQ(PlayerDataPrefs::GetBoostItemCount(type), 1);
    }
}

TEST_F(Boosts, OnlyWhatHelpsInAModeIsSold)
{
    using enum GameMode;
    // The names follow the order of the items in the bar, so a changed order fails the test too.
    // Health and ghost taps drop out where they have no effect.
    for (auto [mode, sold] : {std::pair(FreePlay, "Health GhostTap DuzorAvoz Speed "),
                              {TwoJivler, "Speed "},
                              {PracticeFreePlay, "Speed "},
                              {FreePlayShottingGame, "Health DuzorAvoz Speed "}}) {
        ModeChoice::ins->gameMode = mode;
        std::string offered;
        for (const Ref<BoostItem>& item : bar->boostItems)
            if (BoostEffectState::HelpsInMode(item->boostType)) {
                offered += std::string(NameOf(item->boostType)) + " ";
                EXPECT_NE(item->Description(), "");
            }
        EXPECT_EQ(offered, sold) << NameOf(mode);
    }
}

TEST_F(Boosts, WhoHasNoneCanBuySomeOnce)
{
    // With none in stock, a tap opens the store instead of choosing the boost.
    Item(BoostItemType::GhostTap).OnBtnClick();
    ASSERT_TRUE(store->GetObject().IsActive());
    // The amount starts at 1 and can't go lower, so two increases make 3, at 20 coins each 60. Had
    // it gone down to 0, the text would say 40.
    store->OnDecrease();
    store->OnInCrease();
    store->OnInCrease();
    EXPECT_EQ(store->numCoinItemTextLeft->Text(), "60");
    // The player pays the price that was shown: 100 less 60 leaves 40, while the new price would
    // leave 10. The second press must not buy again.
    GameConfig::NUM_COIN_PER_ITEM = 30; // the price changes while the old one is shown
    store->OnBuyByCoin();
    store->OnBuyByCoin();
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 40);
    EXPECT_EQ(Count(BoostItemType::GhostTap), 2) << "of the three boosts, one is in use at once";
    EXPECT_TRUE(BoostEffectState::isGhostTapBoost);
    EXPECT_FALSE(store->GetObject().IsActive());
}

TEST_F(Boosts, AreNeverBoughtForLessThanNothing)
{
    // Two of these cost 4,000,000,000, more than a 32-bit int holds. Wrapped around, that is
    // -294,967,296, which 100 coins would seem to cover and which would add coins when subtracted.
    GameConfig::NUM_COIN_PER_ITEM = 2'000'000'000; // a wrong value from a server
    Item(BoostItemType::GhostTap).OnBtnClick();
    store->OnInCrease();
    store->OnBuyByCoin();
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 100);
    EXPECT_EQ(Count(BoostItemType::GhostTap), 0);
}

TEST_F(Boosts, CostNoCoinsWhileThereAreNone)
{
    for (const int isOn : {0, 1}) {
        Set(GameConfig::IS_COIN_SYSTEM_ENABLED, isOn);
        Item(BoostItemType::GhostTap).OnBtnClick();
        EXPECT_EQ(store->forCoins->IsActive(), isOn == 1);
        // Closes the store so that the tap in the next round opens it again and reads the changed
        // setting.
        store->GetObject().SetActive(false);
    }
}

TEST_F(Boosts, TooFewCoinsAndMissingAdsChangeNothing)
{
    Item(BoostItemType::DuzorAvoz).OnBtnClick();
    // Five increases make 6 boosts for 120 coins, more than the 100 there are. The purchase is
    // refused and the store stays open.
    for (int i = 0; i < 5; ++i)
        store->OnInCrease();
    store->OnBuyByCoin();
    OfferAds(false);
    store->OnBuyByAds();
    Frames(3);
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 100);
    EXPECT_FALSE(BoostEffectState::isDuzorAvozBoost);
    EXPECT_TRUE(store->GetObject().IsActive());

    OfferAds(true);
    // Two presses before the ad closes must give one reward. An ad brings a single boost, not the
    // 6 selected, and it is in use at once, so 0 are left.
    store->OnBuyByAds();
    store->OnBuyByAds();
    CloseAd();
    EXPECT_TRUE(BoostEffectState::isDuzorAvozBoost);
    EXPECT_EQ(Count(BoostItemType::DuzorAvoz), 0);
}

TEST_F(Boosts, TheSpeedIsChosenInTenths)
{
    PlayerDataPrefs::SetBoostItemCount(BoostItemType::Speed, 1);
    BoostItem& speed = Item(BoostItemType::Speed);
    speed.OnBtnClick();
    ASSERT_TRUE(speed.slider->GetObject().IsActiveInTree());
    // The value is cut down to a tenth, not rounded: 1.57 gives 1.5, where rounding would give
    // 1.6.
    speed.slider->SetValue(1.57f);
    EXPECT_FLOAT_EQ(BoostEffectState::speedBoostRate, 1.5f);
    EXPECT_EQ(speed.txtInfo->Text(), "x1.5");
    // A second tap folds the slider away but keeps the boost chosen, so still none is left of the
    // one in stock.
    speed.OnBtnClick();
    EXPECT_FALSE(speed.slider->GetObject().IsActiveInTree());
    EXPECT_EQ(Count(BoostItemType::Speed), 0);
}

TEST_F(Boosts, DoNothingInAPlayThatKeepsThem)
{
    BoostEffectState::isHealthBoost = BoostEffectState::isSpeedBoost = true;
    BoostEffectState::speedBoostRate = 1.5f;
    // The boosts are taken once, before any mode is set. The rates must therefore look at the mode
    // when they are read, since the loop changes nothing else.
    BoostEffectState::TakeChosen();
    struct {
        GameMode mode;
        float health, speed;
    } const cases[] = {
        {GameMode::FreePlay, GameConfig::BOOST_HEALTH_RATE, 1.5f},
        {GameMode::PracticeFreePlay, 1, 1.5f},
        {GameMode::TwoJivler, 1, 1.5f},
        {GameMode::CharacterTestV2, 1, 1},
    };
    for (const auto& c : cases) {
        ModeChoice::ins->gameMode = c.mode;
        EXPECT_EQ(BoostEffectState::GetHealthRate(), c.health) << NameOf(c.mode);
        EXPECT_EQ(BoostEffectState::GetSpeedRate(), c.speed) << NameOf(c.mode);
    }
}
