/*
 * Decides whether an activity earns an achievement, and builds the texts, picture and progress
 * that are shown for it. A check first asks the subclass whether it accepts this kind of activity,
 * then runs the filters, and only then marks the id as collected in the store. Filters learn the
 * achievement's id shortly before they are used, since their counts depend on it. The achievements
 * for unlocked modes are built here in code.
 */
#include "game/progress/achievements/BaseAchievement.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "engine/scene/Resources.h"
#include "game/chart/Song.h"
#include "game/core/AnalyticsHub.h"
#include "game/core/Features.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/SettingController.h"
#include "game/levels/GameModes.h"
#include "game/progress/filters/TargetFilters.h"
#include "game/progress/filters/WeekFilter.h"

#include <fmt/core.h>
#include <stdexcept>

namespace rvx {

using namespace engine;

DESCRIBE(BaseAchievement) { FIELDS(id, icon, rewards, usedSongOrWeekSprite, title, content, contents, filters) }
DESCRIBE(GeneralAchievement)
{
    BASES(BaseAchievement)
    FIELDS(show)
}
DESCRIBE(HiddenAchievement) { BASES(BaseAchievement) }
DESCRIBE(LostGameAchievement)
{
    BASES(BaseAchievement)
    FIELDS(show)
}

static AchievementProgressStore& Store() { return ApplicationStorageFactory::Instance().AchievementStorage; }

// Texts

/// Writes the achievement's id into its conditions. The same condition may belong to several achievements, and counts
/// separately for each.
void BaseAchievement::SetFilterAchievementIds() const
{
    // Although the method is const, it changes the filters, which keep the id of the last
    // achievement that wrote it. So this must run again before each use that depends on the count.
    for (const FilterRef& filter : filters)
        filter->achievementId = id;
}

std::string BaseAchievement::Filled(std::string text) const { return ReplaceKeywords(filters, std::move(text)); }

/// Replaces keywords that have no value. The achievement may have been earned with a song that no list contains any
/// more.
static std::string WithoutKeywords(std::string text)
{
    for (const char* unknown : {"~songName~", "~singer~", "~week~"})
        ReplaceAll(text, unknown, "???");
    return text;
}

std::string BaseAchievement::Title() const { return WithoutKeywords(Filled(Translated(title))); }
std::string BaseAchievement::Content() const
{
    return WithoutKeywords(Filled(SettingController::InCurrentLanguage(contents, content)));
}
bool BaseAchievement::Collected() const { return Store().IsCollected(id); }

FilterCheckResult BaseAchievement::Progress() const
{
    SetFilterAchievementIds();
    FilterCheckResult sum;
    // Adds up unlike conditions: 2 of 5 and 1 of 3 give 3 of 8.
    for (const FilterRef& filter : filters) {
        const FilterCheckResult progress = filter->Progress();
        sum.Current += progress.Current;
        sum.Target += progress.Target;
    }
    return sum;
}

bool BaseAchievement::UseAvatarAchievementFilter() const { return usedSongOrWeekSprite && FirstAvatarFilter(filters); }

SpriteRef BaseAchievement::SecondaryIcon() const
{
    if (!UseAvatarAchievementFilter())
        throw std::logic_error(fmt::format("Achievement {} doesn't have any avatar achievement filter", id));
    const BaseAchievementFilter* filter = FirstAvatarFilter(filters);
    if (auto* able = dynamic_cast<const IAvatarAchievementFilter*>(filter))
        return able->Icon();
    // A filter that is of neither type gives null, for which ShowSecondaryIcon hides the image.
    auto* counted = dynamic_cast<const BaseCountableFilter*>(filter);
    return counted ? counted->Icon() : nullptr;
}

// Checks

/// Returns whether the count has reached the wanted number or passed it. Restoring a backup adds two counts, which may
/// skip the exact number.
static bool HasCountedEnough(const BaseAchievementFilter& filter)
{
    auto* counting = dynamic_cast<const BaseCountableFilter*>(&filter);
    // If 10 are wanted and a backup brings the count from 7 to 13, a test for exactly 10 could no
    // longer succeed. Filters with other compare modes are left to their own result.
    return counting && counting->compareModes == CompareMode::EQUALS && counting->CurrentCount() >= counting->count;
}

bool BaseAchievement::PassesFilters(const IGameActivity& activity) const
{
    SetFilterAchievementIds();
    const std::shared_ptr<IFilterInput> input = activity.FilterInput();
    bool isPassed = true;
    // The filter stands on the right of &=, which evaluates it even when isPassed is already
    // false. Writing && or returning early would make later filters miss this activity. An empty
    // list passes, so any accepted activity then completes the achievement.
    for (const FilterRef& filter : filters)
        isPassed &= filter->IsPassed(*input) || HasCountedEnough(*filter);
    return isPassed;
}

bool BaseAchievement::Check(const IGameActivity& activity)
{
    // Accepts must come first, because running the filters may count the activity, even one of the
    // wrong kind.
    if (!Accepts(activity) || !PassesFilters(activity))
        return false;
    // Nothing here tests whether the id was collected before. AchievementCollection::Check passes
    // only uncollected achievements, which keeps the event below from being sent again.
    Store().MarkCollected(id);
    AnalyticsHub::Instance().CustomGameEvents->OnCollectedAchievement(id);
    return true;
}

/// Returns false for the lesson of the story, because it can't be lost. In other modes the same song counts.
static bool IsRealSong(const IGameActivity& activity)
{
    auto* finished = dynamic_cast<const FinishedSongActivity*>(&activity);
    return finished && (finished->record->SongId != Song::TutorialId ||
                        RulesOf(finished->record->GetGameMode()).kind != ModeKind::Weeks);
}

bool GeneralAchievement::Accepts(const IGameActivity& activity) const
{
    return IsRealSong(activity) || dynamic_cast<const ActionEventActivity*>(&activity);
}
bool HiddenAchievement::Accepts(const IGameActivity& activity) const { return IsRealSong(activity); }
bool LostGameAchievement::Accepts(const IGameActivity& activity) const
{
    return dynamic_cast<const LostGameActivity*>(&activity);
}

// Modes

std::vector<AchievementRef> GeneralAchievement::ModeUnlocks()
{
    struct Mode {
        const char *id, *name;
        StoryWeekRef (*unlocksIt)();
        RemoteFeatureKey feature;
    };
    using Feature = RemoteFeatureKey;
    using Week = StoryModeWeekFilter;
    // The ids are keys of stored progress and must stay as they are spelled, while the names are
    // only texts to translate. The table holds functions instead of filters, so a filter is made
    // only for a mode that is offered.
    static constexpr Mode Modes[] = {
        {"TwoJivlerModeAchievement", "Two Jivler", Week::UnlockTwoJivlerFilter, Feature::TWO_JIVLER_MODE},
        {"ShottingModeAchievement", "Shooting", Week::UnlockShottingModeFilter, Feature::SHOOTING_GAME_MODE},
        {"BrindleModeAchievement", "Brindle", Week::UnlockBrindleModeFilter, Feature::BRINDLE_MODE},
        {"ChallengeAchievement", "Challenge", Week::UnlockChallengeModeFilter, Feature::CHALLENGE_MODE},
        {"NodeUpModeAchievement", "Note Up", Week::UnlockNoteUpModeFilter, Feature::NOTE_UP_MODE}};
    std::vector<AchievementRef> achievements;
    for (const Mode& mode : Modes) {
        if (!IsOffered(mode.feature))
            continue;
        // The rewards stay empty. AchievementEventHandler::GrantRewards looks only through the
        // content's list, so a reward added here would be stored as owed but never given.
        auto achievement = std::make_shared<GeneralAchievement>();
        achievement->id = mode.id;
        const std::string name = Translated(mode.name);
        // Title and content are fixed in the language of this call, so an object that is kept
        // longer would still show the old language after a change.
        achievement->title = Format(Translated("{0} mode is unlocked"), name);
        achievement->content = Format(Translated("You unlock {0} mode! Let's enjoy!"), name);
        achievement->icon = Resources::Load<Sprite>("achievements/unlock_mode_icon");
        achievement->filters = {mode.unlocksIt()};
        achievement->show = false;
        achievements.push_back(std::move(achievement));
    }
    return achievements;
}

} // namespace rvx
