/*
 * Checks the way from a played song to an achievement, its notice and its reward. Offer fills a
 * collection, StartProgram builds the service around it, and Happens pushes an activity and lets
 * two frames pass so that the service can handle it. Reached achievements queue their notices,
 * which wait while a song or another window hides them, and rewards are paid after that. Calling
 * StartProgram again stands for a restart: the objects are new, but the stored settings remain.
 * Offer therefore comes before StartProgram, and time passes just through Frames.
 */
#include "engine/scene/Resources.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/StepBack.h"
#include "game/ads/AdsManager.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/ConfigOverrides.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/SettingController.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/progress/achievements/AchievementEventHandler.h"
#include "game/progress/achievements/AchievementNotificationController.h"
#include "game/progress/filters/TargetFilters.h"
#include "game/progress/filters/WeekFilter.h"
#include "game/progress/gacha/GachaPopup.h"
#include "game/progress/rewards/ResultReveal.h"
#include "game/progress/rewards/RewardSystem.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "tests/game/progress/filters/Plays.h"
#include "tests/game/stage/Playing.h"

#include <gmock/gmock.h>

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

/// Starts the service for achievements as the game does, with achievements that the test chooses.
class AchievementsTest : public PlaysTest {
protected:
    AchievementsTest()
    {
        Make({"tutorial:w0", "a:w0", "b:w1"});
        // The world is shared by all tests, so the destructor must undo this.
        World::Get().SetStepped(true);
    }
    ~AchievementsTest() override { World::Get().SetStepped(false); }

    // Replaces the whole collection. The order of the lines is also the order in which Collected
    // and the notices name achievements that are reached together.
    void Offer(const std::vector<std::string>& lines)
    {
        collection->allAchievements.clear();
        for (const std::string& line : lines)
            collection->allAchievements.push_back(Read<BaseAchievement>(line));
    }
    void StartProgram()
    {
        // The former service must be gone before the new one starts, or two of them would hear of
        // the same play.
        if (handler)
            DestroyNow(&handler->GetObject());
        Ref<Object> object = CreateObject("Achievements");
        // Notices must outlive a change of scene, which several tests make.
        KeepAcrossScenes(object);
        // Stays inactive until all is connected. Otherwise, the service could start before it has
        // its collection and its notices.
        object->SetActive(false);
        handler = object->Add<AchievementEventHandler>();
        handler->achievementCollection = collection;
        Ref<Object> panel = CreateObject("Reached", object);
        notices = panel->Add<AchievementNotificationController>();
        notices->collectedAchievementContainer = CreateObject("Rows", panel);
        notices->collectedAchievementPrefab = Resources::Template("menu/AchievementNotice");
        panel->SetActive(false);
        handler->achievementNotificationController = notices;
        object->SetActive(true);
        Frames(2);
    }
    // The type of the activity says how the play ended. Without one, the song was finished.
    template<class Activity = FinishedSongActivity> void Happens(MatchRecord play)
    {
        GameActivityCenter::Instance().PushActivity(std::make_shared<Activity>(std::move(play)));
        Frames(2);
    }
    /// Returns the titles of the notices on the screen.
    std::vector<std::string> Noticed() const
    {
        std::vector<std::string> titles;
        for (const auto& row : notices->GetObject().AllInChildren<AchievementNotificationItemController>())
            titles.push_back(row->txtTitle->Text());
        return titles;
    }
    std::string Collected() const
    {
        std::string ids;
        // Joins the ids without a separator, in the order of the collection. "gh" means that g and
        // h were reached.
        for (const AchievementRef& one : collection->allAchievements)
            ids += one->Collected() ? one->id : "";
        return ids;
    }

    AssetRef<AchievementCollection> collection = std::make_shared<AchievementCollection>();
    Ref<AchievementEventHandler> handler;
    Ref<AchievementNotificationController> notices;
};

// Stands for a result that is still being shown. It never finishes by itself, so a test ends it by
// destroying its object.
class Telling : public Component, public IResultReveal {
public:
    void Describe(Describer&);
    void OnCreated() override { current = this; }
    bool IsStillShowing() const override { return true; }
};
DESCRIBE(Telling) {}

using testing::ElementsAre;
using testing::IsEmpty;

} // namespace

TEST_F(AchievementsTest, EachKindHearsOfItsOwn)
{
    Offer({"GeneralAchievement id=g", "HiddenAchievement id=h", "LostGameAchievement id=l"});
    const AchievementRef hidden = collection->allAchievements[1];
    StartProgram();
    // Neither a play for a challenge nor the tutorial within the story may reach any of the three.
    Happens<ChallengeGameActivity>(NewPlay());
    const MatchRecord lesson = NewPlay("tutorial");
    lesson->SetGameMode(GameMode::StoryMode);
    Happens(lesson);
    EXPECT_EQ(Collected(), "");
    // A hidden achievement must not be shown until it is reached.
    EXPECT_FALSE(hidden->Show());
    Happens(NewPlay("tutorial")); // outside the story, the tutorial counts like any other song
    EXPECT_EQ(Collected(), "gh");
    EXPECT_TRUE(hidden->Show());
    Happens<LostGameActivity>(NewPlay("tutorial"));
    EXPECT_EQ(Collected(), "ghl");
}

TEST_F(AchievementsTest, ACountThatABackupHasLiftedOverItsNumberIsReached)
{
    // A CombinedFilter without conditions of its own accepts any play, so this just counts plays
    // up to 3.
    Offer({"GeneralAchievement id=g filters=[{NoneVolatineCountableFilter count=3 targets=[{CombinedFilter}]}]"});
    StartProgram();
    Happens(NewPlay());
    EXPECT_EQ(Collected(), "");
    // As after restoring a backup: two plays from before it and two since then.
    StoredSettings().SetInt("AchievementCounterKey_g", 4);
    // This play raises the count from 4 to 5. It was never exactly 3 in a check, so reaching it
    // must mean "at least 3".
    Happens(NewPlay());
    EXPECT_EQ(Collected(), "g");
}

TEST_F(AchievementsTest, OnlyFullPlaysOfThePlayerCount)
{
    Offer({"GeneralAchievement id=g filters=[{NoneVolatineCountableFilter count=1 targets=[{CombinedFilter}]}]"});
    StartProgram();
    ComingPlay& comingPlay = *ComingPlay::ins;
    // Three plays follow that must not count: one by the bot, one of a song cut short, and one for
    // practice. Each setting is undone before the next, so that each is tested alone.
    comingPlay.isBotPlay = true;
    Happens(NewPlay());
    comingPlay.isBotPlay = false;
    comingPlay.endTimeCustom = 20;
    Happens(NewPlay());
    comingPlay.ForgetChoices();
    ModeChoice::ins->gameMode = GameMode::PracticeFreePlay;
    Happens(NewPlay());
    ModeChoice::ins->gameMode = GameMode::FreePlay;
    // Checked before the real play, because with count=1 a single wrongly counted play would
    // already have been enough.
    EXPECT_EQ(collection->allAchievements[0]->Progress().Current, 0);
    Happens(NewPlay());
    EXPECT_EQ(Collected(), "g");
}

TEST_F(AchievementsTest, CountsGoOnInTheNextRunAndBesideOtherConditions)
{
    // Asks for a play without a miss and for more than 3 plays in all. The plays with a miss must
    // count for the second condition although they fail the first.
    Offer({"GeneralAchievement id=g title=Three filters=[{MissFilter compareModes=EQUALS}"
           " {NoneVolatineCountableFilter count=3 compareModes=MORE_THAN targets=[{CombinedFilter}]}]"});
    StartProgram();
    MatchRecord missed = NewPlay();
    missed->MissCount = 1;
    for (int i = 0; i < 3; ++i)
        Happens(missed);
    StartProgram();
    // This is the fourth play, so the count is high enough, but its miss still stands in the way.
    // The fifth play has none and reaches the achievement.
    Happens(missed);
    EXPECT_THAT(Noticed(), IsEmpty());
    Happens(NewPlay());
    EXPECT_THAT(Noticed(), ElementsAre("Three"));
    StartProgram();
    Happens(NewPlay());
    EXPECT_THAT(Noticed(), IsEmpty()) << "an achievement must be reached only once";
}

TEST_F(AchievementsTest, AWrongOneCostsTheOthersNothing)
{
    // The inner count belongs to no achievement, because it is nested in a CombinedFilter.
    // Checking it fails, and that must end up in the log without keeping b from being reached.
    Offer({"GeneralAchievement id=a filters=[{CombinedFilter filters=[{VolatineCountableFilter count=1}]}]",
           "GeneralAchievement id=b"});
    StartProgram();
    LogLines log;
    Happens(NewPlay());
    EXPECT_EQ(Collected(), "b");
    EXPECT_NE(log.Take().find("Achievement a: Achievement id is not assigned!"), std::string::npos);
}

TEST_F(AchievementsTest, NoticesComeOneByOneAndGoByThemselves)
{
    Offer({"GeneralAchievement id=a title=First", "GeneralAchievement id=b title=Second",
           "LostGameAchievement id=c title=Third"});
    StartProgram();
    const auto secondsLater = [&](float seconds) {
        Frames(int(seconds * 60));
        return Noticed();
    };
    // Reaches a and b with one play. "First" is shown, and "Second" has to wait.
    Happens(NewPlay());
    EXPECT_THAT(Noticed(), ElementsAre("First"));
    EXPECT_THAT(secondsLater(1.9f), ElementsAre("First"));
    Happens<LostGameActivity>(NewPlay());
    // A notice stays for about two seconds if others wait. 1.9 and 0.2 seconds together are just
    // past that.
    EXPECT_THAT(secondsLater(0.2f), ElementsAre("Second"));

    // A song hides the notices. A notice that was visible too briefly is shown again.
    const Ref<Object> song = CreateObject("Song");
    song->Add<Playing>();
    // Ten seconds are far more than a notice needs, so a clock that ran on behind the song would
    // have used up both.
    EXPECT_THAT(secondsLater(10), IsEmpty());
    DestroyNow(song);
    World::Get().SwitchScene("Other", [] {});
    // "Second" was visible for just a moment before the song, so it begins anew. About two seconds
    // later, "Third" takes its place.
    EXPECT_THAT(secondsLater(0.5f), ElementsAre("Second"));
    EXPECT_THAT(secondsLater(2), ElementsAre("Third"));

    // The screen of lanterns hides them too.
    const Ref<Object> lanterns = CreateObject("Lanterns");
    lanterns->Add<GachaPopup>();
    EXPECT_THAT(secondsLater(10), IsEmpty());
    lanterns->SetActive(false);
    EXPECT_THAT(secondsLater(0.5f), ElementsAre("Third"));

    // Time below an advertisement or a question doesn't count, because nobody sees the notices then.
    const Ref<Object> ads = CreateObject("Ads");
    ads->SetActive(false);
    AdsManager::ins = ads->Add<AdsManager>();
    // The flag alone is what the notices look at. The object is inactive, so no real advertisement
    // is involved.
    AdsManager::ins->isShowingRewardAds = true;
    Frames(10 * 60);
    DestroyNow(ads);
    CommonPopup::ins()->Show("", "Get More Coins");
    Frames(10 * 60);
    CommonPopup::ins()->Hide();
    // Must be taken while the notice exists. Its scale tells below whether it is still open.
    const Ref<Object> row = &notices->GetObject().GetInChildren<AchievementNotificationItemController>()->GetObject();
    // "Third" has been visible for half a second before the interruptions. Five more seconds are
    // longer than other notices get, but nothing waits behind it.
    Frames(5 * 60);
    EXPECT_FLOAT_EQ(row->transform.LocalScale().x, 1) << "the last notice must stay longer";
    Frames(2 * 60);
    EXPECT_FLOAT_EQ(row->transform.LocalScale().x, 0);
}

TEST_F(AchievementsTest, AResultTellsOnlyWhatItsOwnSongReached)
{
    Offer({"GeneralAchievement id=a title=First", "GeneralAchievement id=b title=Second",
           "LostGameAchievement id=c title=Third"});
    StartProgram();
    // Plays a song during which reach() is called, then opens the result. The two frames let the
    // notices see that a song has begun. The 70 frames leave time for a notice to appear, but not
    // for the next one to follow it.
    const auto afterSong = [&](auto reach) {
        const Ref<Object> song = CreateObject("Song");
        song->Add<Playing>();
        Frames(2);
        reach();
        DestroyNow(song);
        World::Get().SwitchScene("GameResult", [] {});
        Frames(70);
        return Noticed();
    };
    // The first song reaches both a and b, but there is time for just "First" on its result.
    EXPECT_THAT(afterSong([&] { Happens(NewPlay()); }), ElementsAre("First"));
    // "Second" still waits, but it belongs to the song before, so the result of this song must
    // stay empty. The next result likewise shows "Third" and passes over "Second", which finally
    // comes in the menu.
    EXPECT_THAT(afterSong([] {}), IsEmpty());
    EXPECT_THAT(afterSong([&] { Happens<LostGameActivity>(NewPlay()); }), ElementsAre("Third"));
    World::Get().SwitchScene("Menu", [] {});
    Frames(2 * 60);
    EXPECT_THAT(Noticed(), ElementsAre("Second"));
}

TEST_F(AchievementsTest, NoticesNeverCoverAWayBack)
{
    Offer({"GeneralAchievement id=a title=First"});
    StartProgram();
    notices->GetObject().Add<Canvas>()->sortingOrder = 990;
    notices->resultContainer = CreateObject("Place", &notices->GetObject());
    // Measured around their centers, this place reaches from 244 to 356 in height and the button
    // below from 280 to 360, and the button also lies within its width. A notice here would cover
    // the button.
    notices->resultContainer->transform.SetShape({.anchoredPosition = {0, 300}, .sizeDelta = {680, 112}});
    Ref<Object> window;
    World::Get().SwitchScene("GameResult", [&] {
        window = CreateObject("Lanterns", &CreateObject("Screen")->Add<Canvas>()->GetObject());
        // The button appears later, so that the test can see the notice move while it is open.
        window->SetActive(false);
        window->transform.SetShape({.anchoredPosition = {-100, 320}, .sizeDelta = {80, 80}});
        window->Add<StepBack>();
    });
    Frames(2);
    Happens(NewPlay());
    const Ref<Object> row = &notices->GetObject().GetInChildren<AchievementNotificationItemController>()->GetObject();
    // On the result screen, notices stand in their own place as long as no way back lies there.
    EXPECT_EQ(row->Parent(), notices->resultContainer);
    window->SetActive(true);
    Frames(2);
    EXPECT_EQ(row->Parent(), notices->collectedAchievementContainer);
}

TEST_F(AchievementsTest, NoticesLeaveAnOpenWindowFree)
{
    Offer({"GeneralAchievement id=a title=First"});
    StartProgram();
    notices->GetObject().Add<Canvas>()->sortingOrder = 990;
    notices->resultContainer = CreateObject("Place", &notices->GetObject());
    Ref<Object> shade;
    World::Get().SwitchScene("Menu", [&] {
        shade = CreateObject("Shade", &CreateObject("Screen")->Add<Canvas>()->GetObject());
        shade->SetActive(false);
        // Larger than the screen, so it lies below both places. Unlike the small button in the
        // test above, it doesn't drive the notice out of resultContainer but into it.
        shade->transform.SetShape({.sizeDelta = {9000, 9000}});
        shade->Add<Image>();
        shade->Add<StepBack>();
    });
    Frames(2);
    Happens(NewPlay());
    const Ref<Object> row = &notices->GetObject().GetInChildren<AchievementNotificationItemController>()->GetObject();
    EXPECT_EQ(row->Parent(), notices->collectedAchievementContainer);
    shade->SetActive(true);
    Frames(2);
    EXPECT_EQ(row->Parent(), notices->resultContainer);
}

TEST_F(AchievementsTest, RewardsComeOnceAlsoAfterTheProgramWasKilled)
{
    PlayerDataPrefs::SetPlayerCoin(0);
    Offer({"GeneralAchievement id=a rewards=[{rewardType=GET_COIN num=50} {rewardType=GET_ITEM id=drop num=2}]",
           "LostGameAchievement id=b rewards=[{rewardType=GET_COIN num=7}]"});
    StartProgram();
    Happens(NewPlay());
    // What is owed must be in the settings before the notice has been shown, because the restart
    // below has nothing else to know it from.
    EXPECT_FALSE(StoredSettings().IsDirty()) << "must be stored at once, because the program may be killed";
    Frames(3 * 60);
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 0) << "the reward must wait for the notice";
    StartProgram();
    // The 50 coins from before the restart and the 7 from this play make 57.
    Happens<LostGameActivity>(NewPlay());
    Frames(5 * 60);
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 57);
    EXPECT_EQ(PlayerDataPrefs::GetGachaItemCount("drop"), 2);
    EXPECT_FALSE(StoredSettings().IsDirty());
    // One more start shows that a paid reward is no longer owed.
    StartProgram();
    Frames(5 * 60);
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 57);
}

TEST_F(AchievementsTest, WhatIsStillToComeEndsWithTheProgress)
{
    Offer({"GeneralAchievement id=a title=First rewards=[{rewardType=GET_COIN num=50}]",
           "GeneralAchievement id=b title=Second"});
    StartProgram();
    Happens(NewPlay());
    // The notice of "First" is already on the screen and may stay. "Second" and the 50 coins were
    // still to come and must be dropped with the progress that earned them.
    StoredSettings().EraseAll(); // as a backup does when it moves all progress to the server
    PlayerDataPrefs::SetPlayerCoin(0);
    Frames(5 * 60);
    EXPECT_THAT(Noticed(), ElementsAre("First"));
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 0);
}

TEST_F(AchievementsTest, AllCoinsOfASongStandInOneWindow)
{
    PlayerDataPrefs::SetPlayerCoin(0);
    Offer({"GeneralAchievement id=a title=First rewards=[{rewardType=GET_COIN num=50}]",
           "GeneralAchievement id=b title=Second rewards=[{rewardType=GET_ITEM id=drop num=2} "
           "{rewardType=GET_COIN num=7}]"});
    StartProgram();
    Happens(NewPlay());
    const Ref<Object> result = CreateObject("Result");
    // Rewards must wait behind this, even though the notices would long be over after five
    // seconds.
    result->Add<Telling>();
    Frames(5 * 60);
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 0) << "must wait until the result was shown to its end";
    DestroyNow(result);
    Frames(2);
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 57);
    const Ref<RewardReceivedPopup> window = RewardSystem::ins()->rewardReceivedPopup;
    // 50 and 7 coins are added up in one window, which names both achievements. The two drops come
    // in a window of their own.
    EXPECT_EQ(window->numText->Text(), "x57");
    EXPECT_EQ(window->guideText->Text(), "First, Second");
    // Closing the window opens it again for the next reward, so it takes two calls until it is
    // really closed.
    window->Hide();
    EXPECT_EQ(window->numText->Text(), "x2");
    window->Hide();
    EXPECT_FALSE(window->GetObject().IsActive());
}

TEST_F(AchievementsTest, WhoGoesOnToTheNextSongIsPaidBehindIt)
{
    PlayerDataPrefs::SetPlayerCoin(0);
    Offer({"GeneralAchievement id=a rewards=[{rewardType=GET_COIN num=50}]",
           "LostGameAchievement id=b rewards=[{rewardType=GET_COIN num=7}]"});
    StartProgram();
    Happens(NewPlay());
    // One second is too short for the notice to end, so the reward is still owed when the next
    // song begins.
    Frames(60);
    const Ref<Object> song = CreateObject("Song");
    song->Add<Playing>();
    Frames(5 * 60);
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 0) << "a reward must not be given before it can be shown";
    // Reached while the song still runs. Its 7 coins must join the 50 that have been waiting, in a
    // single window.
    Happens<LostGameActivity>(NewPlay());
    DestroyNow(song);
    Frames(5 * 60);
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 57);
    ASSERT_TRUE(RewardSystem::ins()->IsShowing());
    EXPECT_EQ(RewardSystem::ins()->rewardReceivedPopup->numText->Text(), "x57");
}

TEST_F(AchievementsTest, WithoutRewardsTheyAreNeverOwed)
{
    PlayerDataPrefs::SetPlayerCoin(0);
    Offer({"GeneralAchievement id=a rewards=[{rewardType=GET_COIN num=50}]"});
    // What is reached while rewards are switched off must not be paid later, even if they are on
    // at the next start.
    Set(GameConfig::IS_REWARD_ACHIEVEMENT_ENABLED, 0);
    StartProgram();
    Happens(NewPlay());
    GameConfig::IS_REWARD_ACHIEVEMENT_ENABLED = 1;
    StartProgram();
    Frames(5 * 60);
    EXPECT_EQ(Collected(), "a");
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 0);
}

TEST_F(AchievementsTest, TheCollectionLeavesOutWeeksAndSongsThatAreGone)
{
    // Only "b" and the weeks 0 and 1 exist, so week 5 and the song "gone" can't be played. An
    // achievement must be left out if it can't be reached any more: with OR, one playable song is
    // enough, but without it both are needed.
    const std::string week = " filters=[{StoryModeWeekFilter missFilter={} weekFilter={week=",
                      here = "{SongFilter targetSpecificSong=yes songId=b}",
                      gone = "{SongFilter targetSpecificSong=yes songId=gone}";
    Offer({"GeneralAchievement id=week" + week + "1}}]", "GeneralAchievement id=no-week" + week + "5}}]",
           "GeneralAchievement id=song filters=[{MissFilter} " + here + "]",
           "GeneralAchievement id=no-song filters=[{MissFilter} " + gone + "]",
           "GeneralAchievement id=earned content=\"Finish ~songName~\" filters=[" + gone + "]",
           "GeneralAchievement id=no-count filters=[{VolatineCountableFilter count=2 targets=[" + gone + "]}]",
           "GeneralAchievement id=one-of-two filters=[{MultipleFilter ConditionMode=OR targets=[" + gone + " " + here +
               "]}]",
           "GeneralAchievement id=not-both filters=[{MultipleFilter targets=[" + gone + " " + here + "]}]"});
    // An achievement that the player already has stays in the collection, although its song is
    // gone.
    ApplicationStorageFactory::Instance().AchievementStorage.MarkCollected("earned");
    ASSERT_TRUE(OverrideConfig("OBRINDLE", "1"));
    std::vector<std::string> ids;
    for (const AchievementRef& one : collection->AllAchievements())
        ids.push_back(one->id);
    EXPECT_THAT(ids,
                ElementsAre("TwoJivlerModeAchievement", "ShottingModeAchievement", "BrindleModeAchievement",
                            "ChallengeAchievement", "NodeUpModeAchievement", "week", "song", "earned", "one-of-two"));
    EXPECT_EQ(collection->AllAchievements()[7]->Content(), "Finish ???");
    EXPECT_TRUE(GeneralAchievement::ModeUnlocks()[0]->icon);
    // TwoJivlerModeAchievement was at the front until now, so the next one must move up.
    ASSERT_TRUE(OverrideConfig("OTWOJV", "0"));
    EXPECT_EQ(GeneralAchievement::ModeUnlocks()[0]->id, "ShottingModeAchievement")
        << "must leave out a mode that is switched off";
    // Overrides would otherwise stay in force for the tests that follow.
    ForgetConfigOverrides();
}

TEST_F(AchievementsTest, AWeekWithTheTutorialCanBePlayedWithoutAMiss)
{
    Offer({"GeneralAchievement id=g filters=[{StoryModeWeekFilter weekFilter={} missFilter={compareModes=EQUALS}}]"});
    StartProgram();
    // Within the story, the tutorial reaches nothing by itself, but it must not spoil its week
    // either. Only the last song, "a", marks the week as cleared, and with it the achievement is
    // reached.
    for (const char* song : {"tutorial", "a"}) {
        MatchRecord play = NewPlay(song);
        play->SetGameMode(GameMode::StoryMode);
        play->ClearWeek = play->SongId == "a";
        Happens(play);
    }
    EXPECT_EQ(Collected(), "g");
}

TEST_F(AchievementsTest, SpeakThePlayersLanguage)
{
    // The place in contents is the number of the language. The plain content is the fallback, and
    // ~songName~ is filled with the song that the filter names.
    auto one = Read<BaseAchievement>("GeneralAchievement content=plain contents=[deutsch \"play ~songName~\"]"
                                     " filters=[{SongFilter targetSpecificSong=yes songId=b}]");
    SongCatalog::ins->GetSong("b")->songName = "Bees";
    struct Case {
        int language, isOn;
        const char* text;
    };
    // Language 2 has no entry and gets the plain content. So does language 0 in the last case,
    // where the choice of languages is switched off although an entry exists.
    for (const Case& c : {Case{0, 1, "deutsch"}, Case{1, 1, "play Bees"}, Case{2, 1, "plain"}, Case{0, 0, "plain"}}) {
        SettingController::CurrentLanguage = c.language;
        Set(GameConfig::SETTING_LANGUAGE_ENABLE, c.isOn);
        EXPECT_EQ(one->Content(), c.text);
    }
    EXPECT_FALSE(one->UseAvatarAchievementFilter());
    // Ask UseAvatarAchievementFilter before asking for this icon, because it throws for an
    // achievement like this one.
    EXPECT_THROW(one->SecondaryIcon(), std::logic_error);
}
