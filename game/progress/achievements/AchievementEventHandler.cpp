#include "game/progress/achievements/AchievementEventHandler.h"

#include "engine/base/Numbers.h"
#include "engine/base/Settings.h"
#include "engine/object/Describe.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/GameConfig.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/progress/achievements/AchievementNotificationController.h"
#include "game/progress/rewards/ResultReveal.h"
#include "game/progress/rewards/RewardSystem.h"
#include "game/stage/PlayUnderWay.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(AchievementEventHandler)
{
    BASES(IGameActivityHandler)
    FIELDS(achievementNotificationController, achievementCollection)
}

static const bool handles =
    HandledActivities::Set<AchievementEventHandler, FinishedSongActivity, LostGameActivity, ActionEventActivity>();

using Ids = std::vector<std::string>;

static AchievementProgressStore& Store() { return ApplicationStorageFactory::Instance().AchievementStorage; }

void AchievementEventHandler::OnStarted()
{
    GameActivityCenter::Instance().Register(this);
    BringRewards(); // rewards that an earlier run of the program still owes
}

/// Returns false for automatic plays, practice and parts of songs.
static bool IsFullPlay()
{
    ComingPlay& comingPlay = *ComingPlay::ins;
    return !comingPlay.isBotPlay && !ModeChoice::ins->IsPracticeMode() && comingPlay.startTimeCustom <= 0 &&
           comingPlay.endTimeCustom <= 0;
}

void AchievementEventHandler::Handle(IGameActivity& activity)
{
    if (!IsFullPlay())
        return;
    const AchievementCollection::Achievements completed = achievementCollection->Check(activity);
    achievementNotificationController->Show(completed);
    if (GameConfig::IS_REWARD_ACHIEVEMENT_ENABLED >= 1)
        StoreUnpaidRewards(completed);
}

void AchievementEventHandler::StoreUnpaidRewards(const AchievementCollection::Achievements& completed)
{
    Ids unrewarded = Store().GetUnrewarded();
    const size_t before = unrewarded.size();
    for (const AchievementRef& achievement : completed)
        if (!achievement->rewards.empty())
            unrewarded.push_back(achievement->id);
    if (unrewarded.size() == before)
        return;
    Store().SetUnrewarded(unrewarded);
    BringRewards();
}

/// Gives the rewards that are owed, after the song and after the notices of the achievements. They are stored as owed
/// until then, because the program may end meanwhile.
void AchievementEventHandler::BringRewards()
{
    if (!Store().GetUnrewarded().empty())
        Start(this, RewardsRoutine(achievementCollection));
}

Routine AchievementEventHandler::RewardsRoutine(AssetRef<AchievementCollection> collection)
{
    constexpr float Delay = 4; // seconds
    co_await Until([] { return !IsPlayUnderWay(); });
    co_await Seconds(Delay);
    // If the player has started another song, waits for its end too. The program might end during that song, and the
    // player would never see the rewards.
    co_await Until([] { return IsResultTold() && RewardSystem::CanShow(); });
    GrantRewards(*collection);
}

/// Adds up all coins in the first coin reward, because a few songs may bring many of them.
static void PoolCoins(std::vector<AssetRef<RewardData>>& rewards)
{
    auto isCoins = [](const AssetRef<RewardData>& reward) { return reward->rewardType == RewardType::GET_COIN; };
    const auto first = std::ranges::find_if(rewards, isCoins);
    if (first == rewards.end())
        return;
    auto all = std::make_shared<RewardData>(**first);
    for (auto other = first + 1; other != rewards.end(); ++other)
        if (isCoins(*other))
            all->num += (*other)->num;
    rewards.erase(std::remove_if(first + 1, rewards.end(), isCoins), rewards.end());
    *first = all;
}

/// Returns the first titles, and the number of those that are left out.
static std::string InWords(const std::vector<std::string>& titles)
{
    constexpr size_t Named = 3;
    std::string text;
    for (size_t i = 0; i < std::min(titles.size(), Named); ++i)
        text += (i > 0 ? ", " : "") + titles[i];
    return titles.size() > Named ? text + Format(" +{0}", titles.size() - Named) : text;
}

/// Reads again which rewards are owed, because the progress may have been deleted or replaced from a backup meanwhile.
void AchievementEventHandler::GrantRewards(const AchievementCollection& collection)
{
    std::vector<AssetRef<RewardData>> rewards;
    std::vector<std::string> titles;
    Ids unrewarded = Store().GetUnrewarded();
    for (const AchievementRef& achievement : collection.allAchievements)
        if (std::erase(unrewarded, achievement->id) > 0) {
            std::ranges::copy(RewardSystem::OnlyOnce("achievement-" + achievement->id, achievement->rewards),
                              std::back_inserter(rewards));
            titles.push_back(achievement->Title());
        }
    Store().SetUnrewarded(unrewarded);
    PoolCoins(rewards);
    RewardSystem::ins()->HandleReceivedRewards(rewards, InWords(titles));
    StoredSettings().Save();
}

} // namespace rvx
