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
    BringRewards(); // of a run that ended before
}

/// The player alone has played the whole song.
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
        OweRewards(completed);
}

void AchievementEventHandler::OweRewards(const AchievementCollection::Achievements& completed)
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

/// When the player has seen what they are for, and that is behind the song. Until then they are only owed: the program
/// may end meanwhile.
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
    // Who has gone on to the next song may end the program there, and would never hear of what was paid.
    co_await Until([] { return IsResultTold() && RewardSystem::CanShow(); });
    GrantRewards(*collection);
}

/// A song or two may bring many: all coins are shown at once, at the place of the first.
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

/// The first few by name.
static std::string InWords(const std::vector<std::string>& titles)
{
    constexpr size_t Named = 3;
    std::string text;
    for (size_t i = 0; i < std::min(titles.size(), Named); ++i)
        text += (i > 0 ? ", " : "") + titles[i];
    return titles.size() > Named ? text + Format(" +{0}", titles.size() - Named) : text;
}

/// All that is still owed: the progress may have been deleted meanwhile, or have moved away with a backup.
void AchievementEventHandler::GrantRewards(const AchievementCollection& collection)
{
    std::vector<AssetRef<RewardData>> rewards;
    std::vector<std::string> titles;
    Ids unrewarded = Store().GetUnrewarded();
    for (const AchievementRef& achievement : collection.allAchievements)
        if (std::erase(unrewarded, achievement->id) > 0) {
            rewards.insert(rewards.end(), achievement->rewards.begin(), achievement->rewards.end());
            titles.push_back(achievement->Title());
        }
    Store().SetUnrewarded(unrewarded);
    PoolCoins(rewards);
    RewardSystem::ins()->HandleReceivedRewards(rewards, InWords(titles));
    StoredSettings().Save();
}

} // namespace rvx
