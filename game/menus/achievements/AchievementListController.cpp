/*
 * Fills the achievement panel and leads from a row to the matching game mode. The center activates
 * its object and calls the list, which loads the collection, drops achievements that don't want to
 * be shown, orders the rest and binds them to rows. A row remembers the achievement it was last
 * given. A tap reads that achievement's filters to choose a mode, and the week or song to open
 * there.
 */
#include "game/menus/achievements/AchievementListController.h"

#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "engine/scene/Resources.h"
#include "game/core/AnalyticsHub.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/GameConfig.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/Weeks.h"
#include "game/menus/events/RegularEventButtonController.h"
#include "game/menus/home/ModeSelectController.h"
#include "game/progress/achievements/AchievementNotificationController.h"
#include "game/progress/filters/ContextFilters.h"
#include "game/progress/filters/SongFilter.h"
#include "game/progress/filters/TargetFilters.h"
#include "game/progress/filters/WeekFilter.h"
#include "game/ui/dialogs/ToastManager.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(AchievementItemController)
{
    FIELDS(txtTitle, txtContent, txtProgressDetail, txtReward, icon, secondaryIcon, locked, blur, progressContainer)
    FIELDS(progress)
    CALLABLE(OnClick)
}
DESCRIBE(AchievementListController)
{
    FIELDS(achievementItemPrefab, achievementContainer, collectionResourcePath)
    CALLABLE(Show)
}
DESCRIBE(AchievementCenterController)
{
    FIELDS(achievementListController)
    CALLABLE(ShowAchievementList)
}

// The list

void AchievementCenterController::ShowAchievementList()
{
    GetObject().SetActive(true);
    achievementListController->Show();
    AnalyticsHub::Instance().NavigationMenuEvents->OnClick("Achievement");
}

void AchievementListController::Show()
{
    // Without a collection the list is shown empty: the error is logged, and rows from an earlier
    // call are hidden.
    const auto collection = Resources::Load<AchievementCollection>(collectionResourcePath);
    if (!collection)
        LogError("There is no collection of achievements at {}", collectionResourcePath);
    AchievementCollection::Achievements shown =
        collection ? collection->AllAchievements() : AchievementCollection::Achievements();
    std::erase_if(shown, [](const AchievementRef& achievement) { return !achievement->Show(); });
    // The order within both groups stays that of the collection: A, B, C, D with B and D collected
    // becomes B, D, A, C.
    std::ranges::stable_partition(shown, &BaseAchievement::Collected, [](const auto& ref) -> auto& { return *ref; });

    // Rows are kept between calls. If five exist and three achievements are shown, the last two
    // are deactivated and can be used again later.
    while (rows.size() < shown.size())
        rows.push_back(Instantiate(achievementItemPrefab, achievementContainer));
    for (size_t i = 0; i < rows.size(); ++i)
        if (i < shown.size())
            rows[i]->Show(shown[i]);
        else
            rows[i]->GetObject().SetActive(false);
}

// One row

/// Returns the text about the rewards. Leaves out those that the player can't get with the current configuration.
static std::string RewardText(const BaseAchievement& achievement)
{
    // DISABLE_ALL removes background and song rewards. CUSTOM_SONG_ENABLE keeps them but rewords
    // the description.
    const int custom = GameConfig::CUSTOM_MAP_OR_SONG_ENABLE;
    std::string lines;
    for (const AssetRef<RewardData>& reward : achievement.rewards) {
        const bool isOfSong =
            reward->rewardType == RewardType::UNLOCK_BACKGROUND || reward->rewardType == RewardType::UNLOCK_MUSIC_SONG;
        const bool isOfCoins = reward->rewardType == RewardType::GET_COIN;
        if ((isOfSong && custom == GameConfig::DISABLE_ALL) || (isOfCoins && GameConfig::IS_COIN_SYSTEM_ENABLED < 1))
            continue;
        std::string description = reward->Description();
        if (custom == GameConfig::CUSTOM_SONG_ENABLE)
            ReplaceAll(description, "Background", "custom music of song");
        lines += "\n" + description;
    }
    // Without any line left the heading is omitted too, so the label becomes empty.
    const bool isShown = GameConfig::IS_REWARD_ACHIEVEMENT_ENABLED >= 1 && !lines.empty();
    return isShown ? Translated("Reward:") + lines : "";
}

// Sets every part anew, because the row may have shown another achievement before.
void AchievementItemController::Show(AchievementRef achievement)
{
    boundAchievement = std::move(achievement);
    const bool isCollected = boundAchievement->Collected();
    txtTitle->SetText(boundAchievement->Title());
    txtContent->SetText(boundAchievement->Content());
    locked->SetActive(!isCollected);
    blur->SetActive(!isCollected);
    icon->sprite = boundAchievement->icon;
    ShowSecondaryIcon(secondaryIcon, *boundAchievement);

    const FilterCheckResult reached = boundAchievement->Progress();
    // A target of 0 means that there is nothing to count, and it would also divide by zero below.
    const bool isCounting = !isCollected && reached.Target > 0;
    progressContainer->SetActive(isCounting);
    if (isCounting) {
        // 3 of 10 fills 0.3 of the bar. The casts avoid integer division, which would give 0, and
        // the clamp keeps a count beyond the target at a full bar.
        progress->SetFillAmount(std::clamp(float(reached.Current) / float(reached.Target), 0.f, 1.f));
        txtProgressDetail->SetText(Format("{0} / {1}", reached.Current, reached.Target));
    }
    txtReward->SetText(RewardText(*boundAchievement));
    GetObject().SetActive(true);
}

// Returns null if the list has no filter of this type.
template<class Filter> static Filter* FirstOf(const FilterList& filters)
{
    const std::vector<Filter*> found = Select<Filter>(filters);
    return found.empty() ? nullptr : found.front();
}

// Needs an earlier Show, because boundAchievement is used unchecked. Collected achievements ignore
// the tap.
void AchievementItemController::OnClick()
{
    if (boundAchievement->Collected())
        return;
    // A counting filter keeps its conditions in its own targets, so these are added to a copy, one
    // level deep. The loop reads the original list, which the insertion leaves alone.
    FilterList conditions = boundAchievement->filters;
    for (const BaseCountableFilter* counted : Select<BaseCountableFilter>(boundAchievement->filters))
        conditions.insert(conditions.end(), counted->targets.begin(), counted->targets.end());

    const StoryModeWeekFilter* story = FirstOf<StoryModeWeekFilter>(conditions);
    const GameModeFilter* wanted = FirstOf<GameModeFilter>(conditions);
    // An explicit mode filter outranks the story filter. One with playedInMode false leads to free
    // play, whatever mode it names.
    GameMode mode = story ? GameMode::StoryMode : GameMode::FreePlay;
    if (wanted)
        mode = wanted->playedInMode ? wanted->gameMode : GameMode::FreePlay;

    const Ref<ModeSelectController> screen = ModeSelectController::ins;
    if (mode == GameMode::FreePlay) {
        SongCatalog::ins->SetGameMode(mode);
        const SongFilter* of = FirstOf<SongFilter>(conditions);
        const SongRef song = of ? of->GetTargetSong() : nullptr;
        // A known song opens as a search for its name, otherwise the plain list opens.
        screen->OpenSubScreen(song ? "search_" + song->songName : "FreePlay");
    } else if (mode == GameMode::StoryMode) {
        // A story filter decides by its own week filter alone, even if that is null; a separate
        // WeekFilter counts only without a story filter.
        const WeekFilter* week = story ? story->weekFilter.get() : FirstOf<WeekFilter>(conditions);
        // Tells a wanted week 0 from no week at all, as currentWeek is 0 in both cases.
        Weeks::ins->isWeekWanted = week != nullptr;
        Weeks::ins->currentWeek = week ? week->Week() : 0;
        screen->OpenSubScreen("StoryMode");
    } else if (mode == GameMode::EventMode && !RegularEventButtonController::OpenEvent()) {
        TellPlayer("There is no event right now");
    }
}

} // namespace rvx
