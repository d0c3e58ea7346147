/*
 * Checks that rewards are credited and stored at once, while the dialogs that announce them wait
 * in a queue. The fixture makes three songs in three weeks and empties the purse. Tests build
 * rewards with Reward, pass them to the RewardSystem, and then compare two things: the stored
 * coins, items and unlock flags, and the dialogs that See closes one after the other. A reward
 * that cannot be given, such as a look the player owns, is expected to turn into 50 coins.
 */
#include "game/progress/rewards/RewardSystem.h"

#include "engine/ui/Button.h"
#include "game/content/cosmetics/SelectedCosmetics.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/Weeks.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/loading/SceneLoading.h"
#include "tests/game/levels/TestLevels.h"
#include "tests/game/stage/Playing.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

class Rewards : public LevelTest {
protected:
    Rewards()
    {
        Make({"a:w0", "b:w1", "default-c:w2"});
        PlayerDataPrefs::SetPlayerCoin(0);
        // Doing this up front keeps that write out of the tests, which check whether the settings
        // are still dirty after a reward.
        AudioManager2::Instance(); // its first use stores the volume levels
    }

    // Without a special id an item is credited under the id "drop"; with one, such as "star", it
    // goes there instead.
    static RewardSystem::RewardRef Reward(RewardType type, int num, std::string special = "")
    {
        auto reward = std::make_shared<RewardData>();
        reward->id = "drop";
        reward->rewardType = type;
        reward->num = num;
        reward->specialRewardId = std::move(special);
        return reward;
    }
    /// Closes all dialogs for rewards and returns what they have shown, in order.
    static std::string See()
    {
        std::string seen;
        // Hide must remove the dialog or move it on to the next reward, or this loop would not
        // end. Amounts and names appear in brackets, as in "[x5]", and plain messages end with a
        // full stop.
        while (Ref<RewardReceivedPopup> popup = FindFirst<RewardReceivedPopup>()) {
            seen += popup->container->IsActive() ? "[" + popup->numText->Text() + "]" : popup->rewardText->Text() + ".";
            popup->Hide();
        }
        return seen;
    }
    /// Returns those of the ids that are unlocked.
    static std::string Open(std::string_view prefix, std::initializer_list<const char*> ids)
    {
        std::string open;
        for (const char* id : ids)
            if (PlayerDataPrefs::IsUnlockFlagSet(prefix, id))
                open += id;
        return open;
    }
};

} // namespace

TEST_F(Rewards, AreThereBeforeTheyAreShown)
{
    RewardSystem::ins()->HandleReceivedRewards({Reward(RewardType::GET_COIN, 50), Reward(RewardType::GET_ITEM, 2),
                                                Reward(RewardType::GET_ITEM, 1, "star"),
                                                Reward(RewardType::UNLOCK_SONG_FREE_PLAY, 1)});
    // The coins are compared before a single dialog is closed: 50 from the first reward and 50 for
    // the song.
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 100) << "must give 50 coins in place of the song";
    EXPECT_EQ(PlayerDataPrefs::GetGachaItemCount("drop"), 2);
    EXPECT_EQ(PlayerDataPrefs::GetGachaItemCount("star"), 1);
    EXPECT_FALSE(StoredSettings().IsDirty());
    RewardSystem::ins()->HandleReceivedRewards({}); // gives nothing, and doesn't hide the open dialog
    EXPECT_EQ(See(), "[x50][x2][x1][x50]");
}

TEST_F(Rewards, UnlockWhatIsNamedElseWhatIsLocked)
{
    auto looks = std::make_shared<TouchEffectCollection>();
    for (const char* id : {"default-x", "one", "two", "bought"})
        looks->collection.push_back(CreateLook<TouchEffectResource>(id, nullptr, ""));
    // This look must not be drawn by chance, so it can only be won by a reward that names it.
    looks->collection[3]->canUnlockByAds = false;
    looks->collection.push_back(nullptr); // a list from a server may name a look that is missing
    SelectedTouchEffectResource::Instance().SetCollection(looks);
    const auto ids = {"default-x", "one", "two", "bought"};

    RewardSystem& rewards = *RewardSystem::ins();
    PlayerDataPrefs::isDebugMode = true; // so that nothing must be downloaded
    // The number 9 has no effect here: a reward that names a look opens just that one.
    rewards.HandleReceivedReward(Reward(RewardType::UNLOCK_TOUCH_EFFECT, 9, "bought"));
    PlayerDataPrefs::isDebugMode = false;
    EXPECT_EQ(Open("toucheffect-", ids), "bought");
    // Unlocking alone must not change the look in use; that happens when the player chooses Use in
    // the dialog.
    EXPECT_EQ(StoredSettings().GetText("toucheffect-InUseCharacter"), "");
    FindFirst<RewardReceivedPopup>()->Use();
    EXPECT_EQ(StoredSettings().GetText("toucheffect-InUseCharacter"), "bought");
    See();
    rewards.HandleReceivedReward(Reward(RewardType::UNLOCK_TOUCH_EFFECT, 1, "bought"));
    EXPECT_EQ(See(), "[x50]") << "must give coins for a look that the player owns";
    rewards.HandleReceivedReward(Reward(RewardType::UNLOCK_TOUCH_EFFECT, 1, "unknown"));
    // The unknown id falls back to a locked look, either "one" or "two". Both ids have three
    // letters, so a length of 3 means that exactly one was opened.
    EXPECT_EQ(Open("toucheffect-", {"one", "two"}).size(), 3);
    See();
    // Finds the look that is still locked, since the draw before may have picked either. The
    // dialog writes its name with a capital letter.
    const std::string left = Open("toucheffect-", {"one"}).empty() ? "One" : "Two";
    // Nine are asked for but one is left, so one is given, without coins for the other eight.
    rewards.HandleReceivedReward(Reward(RewardType::UNLOCK_TOUCH_EFFECT, 9));
    EXPECT_EQ(Open("toucheffect-", ids), "onetwobought");
    EXPECT_EQ(See(), "[" + left + "]");
    rewards.HandleReceivedReward(Reward(RewardType::UNLOCK_TOUCH_EFFECT, 9));
    EXPECT_EQ(See(), "[x50]") << "must give coins if the player owns all looks";
    // Two replacements so far, for the look that was owned and for the full collection, make 100.
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 100);

    // One look is locked again, so that the coins can only be due to the switch and not to a full
    // collection.
    PlayerDataPrefs::SetUnlockFlag("toucheffect-", "one", 0);
    Set(GameConfig::CUSTOM_TOUCH_EFFECT_ENABLE, 0);
    rewards.HandleReceivedReward(Reward(RewardType::UNLOCK_TOUCH_EFFECT, 1));
    EXPECT_EQ(See(), "[x50]") << "must give coins if these looks are switched off";
}

TEST_F(Rewards, StagesAndMusicStandInForEachOther)
{
    struct Case {
        int custom;
        RewardType type;
        const char *stages, *music; ///< that are open afterwards
    };
    const RewardType Stage = RewardType::UNLOCK_BACKGROUND, Music = RewardType::UNLOCK_MUSIC_SONG;
    // With 1 both kinds are on and each reward opens its own. With 2 music turns into stages, with
    // 3 stages turn into music, and with 0 nothing is opened. The id "default-c" gets a flag as
    // music but not as a stage.
    const Case cases[] = {{1, Stage, "ab", ""}, {1, Music, "", "abdefault-c"},
                          {2, Music, "ab", ""}, {3, Stage, "", "abdefault-c"},
                          {0, Stage, "", ""},   {0, Music, "", ""}};
    const auto ids = {"a", "b", "default-c"};
    for (const Case& c : cases) {
        // Flags from the round before would hide a wrong result, so each case starts with
        // everything locked.
        StoredSettings().EraseAll();
        Set(GameConfig::CUSTOM_MAP_OR_SONG_ENABLE, c.custom);
        RewardSystem::ins()->HandleReceivedReward(Reward(c.type, 9));
        EXPECT_EQ(Open("MAP-", ids), c.stages) << c.custom;
        EXPECT_EQ(Open("SONG-", ids), c.music) << c.custom;
    }
}

TEST_F(Rewards, OpenWeeks)
{
    Weeks& weeks = *Weeks::ins;
    weeks.BuildWeekRelationships();
    RewardSystem::ins()->HandleReceivedReward(Reward(RewardType::UNLOCK_WEEK, 1, "w1"));
    EXPECT_TRUE(weeks.IsWeekUnlocked(GameMode::StoryMode, 1));
    // The full stop at the end is added by See, which marks this as a message and not an amount.
    EXPECT_EQ(See(), "You have unlocked the week “" + weeks.weeksInfo[1].weekName + "”.");
}

TEST_F(Rewards, CanBeReadBeforeTheirWindowIsClosed)
{
    RewardSystem::ins()->HandleReceivedRewards({Reward(RewardType::GET_COIN, 5), Reward(RewardType::GET_ITEM, 2)});
    Frames();
    for (const char* amount : {"x5", "x2"}) {
        const Ref<RewardReceivedPopup> popup = FindFirst<RewardReceivedPopup>();
        ASSERT_TRUE(popup);
        EXPECT_EQ(popup->numText->Text(), amount);
        const Ref<Button> close = popup->GetObject().FindDeep("Close")->Get<Button>();
        // The button is still locked after 20 frames and free after 60. The second dialog opens
        // within the click on the first, and the same wait has to start anew for it.
        Frames(20);
        EXPECT_FALSE(close->IsInteractable());
        Frames(40);
        EXPECT_TRUE(close->IsInteractable());
        close->Click();
    }
}

TEST_F(Rewards, ComeOneBehindTheOther)
{
    // Rewards of the login bonus, and at the same time those of an achievement.
    RewardSystem::ins()->HandleReceivedRewards({Reward(RewardType::GET_COIN, 5), Reward(RewardType::GET_ITEM, 2)});
    RewardSystem::ins()->HandleReceivedReward(Reward(RewardType::GET_COIN, 240));
    EXPECT_EQ(See(), "[x5][x2][x240]");
}

TEST_F(Rewards, LeaveSongsAlone)
{
    auto isShown = [] { return bool(FindFirst<RewardReceivedPopup>()); };
    Ref<Object> song = CreateObject("Song");
    song->Add<Playing>();
    RewardSystem::ins()->HandleReceivedReward(Reward(RewardType::GET_COIN, 5));
    Frames(2);
    EXPECT_FALSE(isShown());
    // Loading starts before the song is destroyed, so that there is no moment in which neither of
    // them holds the dialog back.
    SceneLoading::Instance()->StartLoading();
    DestroyNow(song);
    Frames();
    EXPECT_FALSE(isShown()) << "must wait until the menu is loaded";
    SceneLoading::Instance()->content->SetActive(false);
    Frames();
    EXPECT_TRUE(isShown());

    song = CreateObject("Next song");
    song->Add<Playing>();
    Frames();
    EXPECT_FALSE(isShown()) << "must be hidden when the player starts a song";
    DestroyNow(song);
    Frames();
    // The dialog that was hidden by the second song must come back with its reward, not be lost.
    EXPECT_EQ(See(), "[x5]");
}
