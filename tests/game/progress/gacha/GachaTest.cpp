/*
 * Checks a machine that draws prizes by weight: what a draw costs, what it gives, and what is left
 * if it is interrupted. The fixture has one machine that takes 5 matches a round. Tests add
 * prizes, place a controller with Enter or also open its popup with Open, start a draw, and let
 * frames pass until the prize is there. The matches are taken at the start, but the prize comes at
 * the end, so an unfinished draw has to outlast a change of scene and even a restart.
 */
#include "engine/base/BuildFolders.h"
#include "engine/base/Random.h"
#include "engine/scene/Resources.h"
#include "game/content/cosmetics/SelectedCosmetics.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/progress/gacha/GachaController.h"
#include "game/progress/gacha/GachaDrawer.h"
#include "game/progress/gacha/GachaMark.h"
#include "game/progress/rewards/RewardSystem.h"
#include "game/ui/SceneNames.h"
#include "tests/game/levels/TestLevels.h"

#include <map>

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

class Gacha : public LevelTest {
protected:
    Gacha()
    {
        Resources::SetFolder(ContentFolder());
        Make({"a:w0"});
        Set(GameConfig::GACHA_SYSTEM_ENABLE, 1);
        collection = std::make_shared<GachaMasterCollection>();
        // The collection refers to the same machine, so prizes that a test adds later are seen by
        // the popup too.
        collection->listGachaMaster = {machine};
        machine->id = "machine";
        machine->itemRequire = std::make_shared<ItemMaster>();
        machine->itemRequire->id = "match";
        machine->numItemPerRound = 5;
        PlayerDataPrefs::SetPlayerCoin(0);
    }

    void Add(std::string id, int coins, float weight)
    {
        // The reference holds until the list grows again, so it must not be kept beyond this call.
        GachaRewardMaster& one = machine->listRewards.emplace_back();
        one.reward = std::make_shared<RewardData>();
        one.reward->id = std::move(id);
        one.reward->rewardType = RewardType::GET_COIN;
        one.reward->num = coins;
        one.weight = weight;
    }
    GachaController& Enter()
    {
        Ref<Object> place = CreateObject("Place");
        // The object stays switched off until the controller has its collection, so the controller
        // doesn't become active without one.
        place->SetActive(false);
        Ref<GachaController> controller = place->Add<GachaController>();
        controller->listGachasCollection = collection;
        place->SetActive(true);
        Frames(2);
        return *controller;
    }
    GachaPopup& Open()
    {
        Enter().OnClickGachaButton();
        Frames(2);
        return *FindFirst<GachaPopup>();
    }

    AssetRef<GachaMaster> machine = std::make_shared<GachaMaster>();
    AssetRef<GachaMasterCollection> collection;
};

} // namespace

TEST_F(Gacha, DrawsByWeight)
{
    // The weights add up to 10, so 10000 draws should give about 6000, 1000 and 3000. The margins
    // are about five standard deviations, for example 150 against 30 for "seldom", so chance alone
    // hardly ever fails this. A weight of 0 must not be drawn at all.
    Add("never", 1, 0);
    Add("often", 1, 6);
    Add("seldom", 1, 1);
    Add("sometimes", 1, 3);
    std::map<std::string, int> drawn;
    for (int i = 0; i < 10000; ++i)
        ++drawn[GachaDrawer::Draw(*machine)->id];
    EXPECT_EQ(drawn["never"], 0);
    EXPECT_NEAR(drawn["often"], 6000, 250);
    EXPECT_NEAR(drawn["seldom"], 1000, 150);
    EXPECT_NEAR(drawn["sometimes"], 3000, 250);
}

TEST_F(Gacha, ALanternAlwaysGivesSomething)
{
    auto looks = std::make_shared<TouchEffectCollection>();
    looks->collection.push_back(CreateLook<TouchEffectResource>("one", nullptr, ""));
    SelectedTouchEffectResource::Instance().SetCollection(looks);
    // The look outweighs the coins a million to one, so the first draw practically always gives
    // the look. Once it is owned, the coins are all that is left to draw.
    Add("look", 1, 1000);
    machine->listRewards[0].reward->rewardType = RewardType::UNLOCK_TOUCH_EFFECT;
    Add("coins", 30, 0.001f);
    PlayerDataPrefs::SetGachaItemCount("match", 10);
    GachaPopup& popup = Open();
    auto isShown = [&popup](std::string_view id) {
        return std::ranges::any_of(popup.listRewardUI, [id](const auto& field) { return field->rewardId == id; });
    };
    EXPECT_TRUE(isShown("look"));
    popup.DrawGacha();
    Frames(60 * 5);
    EXPECT_TRUE(PlayerDataPrefs::IsUnlockFlagSet("toucheffect-", "one"));
    EXPECT_EQ(GachaDrawer::Draw(*machine)->id, "coins") << "must not draw a look that the player owns";
    EXPECT_FALSE(isShown("look")) << "must not promise what can't be won any more";

    // Now the look that is already owned is the one entry left. The draw still takes its matches
    // and gives 50 coins instead. The 30 coins from above don't add to this, because
    // GachaDrawer::Draw just picks a prize and doesn't hand it over.
    machine->listRewards.pop_back();
    popup.DrawGacha();
    Frames(60 * 5);
    EXPECT_EQ(PlayerDataPrefs::GetGachaItemCount("match"), 0);
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 50);
}

TEST_F(Gacha, NothingToDrawCostsNothing)
{
    // The one prize has a weight of 0, so nothing can be drawn and the 5 matches must stay.
    Add("never", 1, 0);
    PlayerDataPrefs::SetGachaItemCount("match", 5);
    Open().DrawGacha();
    EXPECT_EQ(PlayerDataPrefs::GetGachaItemCount("match"), 5);
}

TEST_F(Gacha, WhatCostsNothingCanAlwaysBeDrawn)
{
    Add("coins", 30, 1);
    // No matches are given to the player here: a price of 0 must count as payable, not as a
    // division by zero.
    machine->numItemPerRound = 0;
    Open().DrawGacha();
    Frames(60 * 5);
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 30);
}

TEST_F(Gacha, TheWayThereSaysHowOftenItCanBePaid)
{
    Add("coins", 30, 1);
    World::Get().SwitchScene(SceneNames::SCENE_MODE_SELECT(), [] {});
    Frames(2);
    const Ref<Object> way = CreateObject("Way"), badge = CreateObject("Badge", way);
    const Ref<GachaMark> mark = way->Add<GachaMark>();
    mark->badge = badge;
    mark->rounds = badge->Add<Label>();
    // 4 matches don't pay for a round of 5, so the badge is hidden. 14 pay for two rounds, with 4
    // left over. After a draw 9 remain, which is one round.
    PlayerDataPrefs::SetGachaItemCount("match", 4);
    GachaController& machines = Enter();
    EXPECT_FALSE(badge->IsActive());
    PlayerDataPrefs::SetGachaItemCount("match", 14);
    Frames(2);
    EXPECT_TRUE(badge->IsActive());
    EXPECT_EQ(mark->rounds->Text(), "2");
    EXPECT_FALSE(FindFirst<GachaPopup>()) << "must not open by itself";
    machines.OnClickGachaButton();
    FindFirst<GachaPopup>()->DrawGacha();
    Frames(2);
    EXPECT_EQ(mark->rounds->Text(), "1");
}

TEST_F(Gacha, TwoTapsAreOneDraw)
{
    Add("coins", 30, 1);
    // After one draw 6 matches remain, enough for another. So the second tap is refused because a
    // draw is running, and not for lack of matches.
    PlayerDataPrefs::SetGachaItemCount("match", 11);
    GachaPopup& popup = Open();
    popup.DrawGacha();
    popup.DrawGacha();
    popup.Close();
    EXPECT_TRUE(popup.GetObject().IsActive()) << "must stay open while a lantern is being lit";
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 0);
    Frames(60 * 5);
    EXPECT_EQ(PlayerDataPrefs::GetGachaItemCount("match"), 6);
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 30);
    EXPECT_FALSE(popup.isDrawing);
}

TEST_F(Gacha, WhoLeavesWhileTheLightRunsHasThePrize)
{
    Add("coins", 30, 1);
    PlayerDataPrefs::SetGachaItemCount("match", 5);
    Open().DrawGacha();
    // Ten frames are far fewer than a draw takes, so the player leaves in the middle of it.
    // Leaving has to hand over the prize, and coming back must not do so again.
    Frames(10);
    World::Get().SwitchScene("Elsewhere", [] {});
    Frames(3);
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 30);
    Enter();
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 30) << "the prize must be given only once";
}

TEST_F(Gacha, KillsAtAnyMomentLoseAndDoubleNothing)
{
    Add("coins", 30, 1);
    PlayerDataPrefs::SetGachaItemCount("match", 100);
    // Puts the 100 matches on disk before the first round, so that the file read below has them.
    // Twelve rounds take 60, so each one can be paid.
    StoredSettings().Save();
    const std::string file = GetFolders().settings + "/settings.txt";
    for (int round = 1; round <= 12; ++round) {
        Open().DrawGacha();
        // Stops at a random point of the draw, from before its first frame to near its end.
        Frames(SharedRandom().Int(0, 260));
        const std::string onDisk = *ReadFile(file); // all that a killed program leaves
        World::Get().SwitchScene("Gone", [] {});
        Frames(3);
        // Leaving the scene may have handed over the prize and saved it, which a killed program
        // couldn't do. So the file is set back to its state before that, and reading it anew drops
        // what memory still holds.
        ASSERT_TRUE(WriteFile(file, onDisk));
        ReopenStoredSettings();

        Enter();
        // Wherever the draw was cut off, entering again must bring both numbers to the same point:
        // after round 3, for example, 85 matches and 90 coins.
        EXPECT_EQ(PlayerDataPrefs::GetGachaItemCount("match"), 100 - 5 * round);
        EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 30 * round);
        World::Get().SwitchScene("Next", [] {});
        Frames(3);
    }
}
