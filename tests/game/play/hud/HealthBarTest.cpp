/*
 * Tests the health bar: how health begins, falls to a floor, grows, and is shown by text, icons,
 * slider and animation. Each test gets a bar that was reset with the stage, and the play's
 * healthBar points to it. Health itself changes at once, while slider and fill follow over half a
 * second, so tests of the picture let frames pass first. Unless a test changes it, the maximum is
 * 30 and the start 15.
 */
#include "game/play/hud/HealthBar.h"

#include "engine/motion/Tween.h"
#include "game/data/GameConfig.h"
#include "game/levels/ComingPlay.h"
#include "game/play/flow/PlayState.h"
#include "game/play/hud/HealthBarAnimation.h"
#include "tests/game/play/hud/HudTest.h"

using namespace engine;
using namespace rvx;
using namespace test;

class HealthBarTest : public HudTest {
protected:
    HealthBarTest()
    {
        StartPlay();
        bar = Make("play/hud/HealthBar")->Get<HealthBar>();
        play->healthBar = bar;
        // Counts each report of a death, so that tests can tell one death from two.
        bar->onDie.Add([this] { ++deaths; });
        Frames();
        bar->Reset(play->mapData);
    }
    Ref<HealthBar> bar;
    int deaths = 0;
};

TEST_F(HealthBarTest, BeginsHalfFull)
{
    EXPECT_EQ(bar->MAX_HEALTH, 30);
    EXPECT_EQ(bar->currentHealth, 15);
    EXPECT_EQ(bar->txtHealth->Text(), "15");

    // The stage's own maximum replaces the usual 30 at the next Reset.
    play->mapData->maxHealth = 50;
    bar->Reset(play->mapData);
    EXPECT_EQ(bar->MAX_HEALTH, 50);

    ComingPlay::ins->boosts = {BoostItemType::Health};
    play->maxHealth = 80;
    bar->Reset(play->mapData);
    // The boost multiplies the maximum of the play, 80, and the stage's 50 no longer counts.
    // Health still begins at half.
    EXPECT_EQ(bar->MAX_HEALTH, 80 * GameConfig::BOOST_HEALTH_RATE);
    EXPECT_EQ(bar->currentHealth, bar->MAX_HEALTH / 2);
}

TEST_F(HealthBarTest, LossesStopAtTheirFloor)
{
    struct {
        float health, amount;
        // The floor for this loss. From 25 a loss of 100 stops at 10; health already below the
        // floor only loses its fraction, 7.6 becoming 7. From 0.5 that leaves 0, which is a death.
        // A floor of -1 lets health go below 0, and a negative amount heals up to the maximum.
        int minRemain;
        float left;
        int deaths;
    } const cases[] = {
        {25, 100, 10, 10, 0}, {7.6f, 100, 10, 7, 0}, {0.5f, 3, 10, 0, 1},  {5, 9, 0, 0, 1},
        {5, 20, -1, -1, 1},   {5, -3, 10, 8, 0},     {29, -30, 10, 30, 0}, {15, 0.1f, 0, 14.9f, 0},
    };
    for (const auto& c : cases) {
        deaths = 0;
        // Set directly, so that no call of the bar reacts to the starting value before Decrease
        // does.
        bar->currentHealth = c.health;
        bar->Decrease(c.amount, c.minRemain);
        EXPECT_FLOAT_EQ(bar->currentHealth, c.left) << c.health << " - " << c.amount;
        EXPECT_EQ(deaths, c.deaths) << c.health << " - " << c.amount;
    }
    // The last case left 14.9, and the text rounds down.
    EXPECT_EQ(bar->txtHealth->Text(), "14");
    bar->Decrease(999);
    EXPECT_EQ(bar->txtHealth->Text(), "0");
    EXPECT_EQ(deaths, 1);
    // Health is 0 already, so setting it to 0 again must not report a second death.
    bar->SetPlayerHealth(0);
    EXPECT_EQ(deaths, 1);
    bar->Decrease(20, -1);
    bar->UpdateBar(false);
    EXPECT_EQ(bar->txtHealth->Text(), "0") << "health below 0 must be shown as 0";
}

TEST_F(HealthBarTest, GainsAreMultiplied)
{
    bar->healthIncreaseRatio = 2;
    bar->RefillHealth(5); // 5 % of 30 is 1.5, rounded down to 1
    // The rounded gain of 1 is doubled by the ratio: 15 + 2 = 17.
    EXPECT_EQ(bar->currentHealth, 17);
    bar->Increase(100);
    EXPECT_EQ(bar->currentHealth, 30);
    int before = play->healthChanges;
    bar->SetMaxHealth(20);
    EXPECT_EQ(bar->currentHealth, 20);
    // The smaller maximum cuts health from 30 to 20, but this must not be reported to the play as
    // a change of health.
    EXPECT_EQ(play->healthChanges, before);
}

TEST_F(HealthBarTest, AHiddenBarGainsAsMuch)
{
    const int usual = std::exchange(GameConfig::HEALTH_INCREASE_AMOUNT, 3);
    Ref<Object> hidden = Make("play/hud/HealthBar");
    hidden->SetActive(false);
    play->healthBar = bar = hidden->Get<HealthBar>();
    bar->Reset(play->mapData);
    // Put back before Increase is called, so the gain of 3 for 1 can only come from what Reset
    // took over: 15 + 3 = 18.
    GameConfig::HEALTH_INCREASE_AMOUNT = usual;
    bar->Increase(1);
    EXPECT_EQ(bar->currentHealth, 18);
    bar->ChangeHealthIncreaseRatio(2); // as a stage may
    hidden->SetActive(true);
    Frames();
    // The bar has its first frames only now; they must not overwrite the ratio that was set while
    // it was hidden.
    EXPECT_EQ(bar->healthIncreaseRatio, 2);
}

TEST_F(HealthBarTest, SingersShowHowItGoes)
{
    const Character &pip = *play->mapData->myPlayer, &bram = *play->mapData->opPlayer;
    struct {
        // The limits are a quarter and three quarters of 30, and both belong to the outer range:
        // 7.5 already shows the losing icon and 22.5 the winning one. The opponent's icons mirror
        // this.
        float health;
        SpriteRef mine, theirs;
    } const cases[] = {
        {7.5f, pip.iconDie, bram.iconFull},
        {7.6f, pip.icon, bram.icon},
        {22.4f, pip.icon, bram.icon},
        {22.5f, pip.iconFull, bram.iconDie},
    };
    for (const auto& c : cases) {
        bar->SetPlayerHealth(c.health);
        EXPECT_EQ(bar->myIcon->sprite, c.mine) << c.health;
        EXPECT_EQ(bar->opIcon->sprite, c.theirs) << c.health;
    }
}

TEST_F(HealthBarTest, TheBarFollowsInHalfASecond)
{
    bar->SetPlayerHealth(6);
    // Half a second and one frame more. 6 of 30 puts the slider at 0.2, and the fill shows the
    // rest, 0.8.
    Frames(31);
    EXPECT_FLOAT_EQ(bar->iconSlider->Value(), 0.2f);
    EXPECT_FLOAT_EQ(bar->fillImage->fillAmount, 0.8f);

    Ref<Object> alarm = bar->GetObject().Find("Heart/Alarm");
    EXPECT_FALSE(alarm->IsActive());
    // Health is low all along, but the alarm waits for the song to run.
    play->state.Begin();
    Frames(2);
    EXPECT_TRUE(alarm->IsActive());
    EXPECT_LT(bar->myIcon->GetTransform().LocalRotation().z, -10);
}

TEST_F(HealthBarTest, WhatABarLacksIsLeftOut)
{
    // Has none of the parts a bar normally refers to, so each call has to do without them.
    Ref<HealthBar> bare = CreateObject("Bare")->Add<HealthBar>();
    Frames();
    bare->Copy(bar);
    bare->SetMaxHealth(0);
    bare->Increase(1);
    bare->Decrease(5);
    EXPECT_EQ(bare->currentHealth, 0);
    bar->SetMaxHealth(0);
    Frames(40);
    // A maximum of 0 must give 0 and not the result of 0 / 0.
    EXPECT_EQ(bar->iconSlider->Value(), 0);
}

TEST_F(HealthBarTest, AnimationsFollowTheHealthOneWayOrBoth)
{
    struct Case {
        bool rises, falls;
        // The expected value after each of the four steps below. With falls only, 0.5 ignores the
        // rise to 0.8, follows to 0.3 and ignores 0.6.
        float shown[4];
    };
    for (const Case& c : {Case{true, true, {0.5f, 0.8f, 0.3f, 0.6f}},
                          {false, true, {0.5f, 0.5f, 0.3f, 0.3f}},
                          {true, false, {0.5f, 0.8f, 0.8f, 0.8f}},
                          {false, false, {0.5f, 0.5f, 0.5f, 0.5f}}}) {
        play->state.Begin();
        // Comes with a bar of its own, yet has to follow the slider of the bar under test.
        Ref<HealthBarAnimation> animation = Make("play/hud/HealthBar")->Get<HealthBarAnimation>();
        animation->runWhenIncrease = c.rises;
        animation->runWhenDescrease = c.falls;
        const float health[] = {0.5f, 0.8f, 0.3f, 0.6f};
        for (int i = 0; i < 4; ++i) {
            if (i == 2)
                play->state.StartAnew(); // in the kitchen mode, health grows between two songs
            // A motion of the slider that is still running would overwrite the value set in the
            // next line.
            KillTweens(bar->iconSlider);
            bar->iconSlider->SetValue(health[i]);
            Frames();
            EXPECT_FLOAT_EQ(animation->shownValue, c.shown[i]) << c.rises << c.falls << i;
        }
        EXPECT_FLOAT_EQ(animation->animator->CurrentState().time, c.shown[3]);
    }
}
