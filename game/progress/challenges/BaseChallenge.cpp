/*
 * Judges the task being played, stores passes and finds the steps that can follow.
 * BaseChallenge::Check hands an activity to the task in the static PlayingChallengeAchievement,
 * which must be set before, and on success stores the pass under the ids of challenge and task.
 * IsGotOver and CanBePassedByAds read that progress back, while the availability of songs is asked
 * again on each call.
 */
#include "game/progress/challenges/BaseChallenge.h"

#include "engine/object/Describe.h"
#include "game/core/AnalyticsHub.h"
#include "game/data/ApplicationStorageFactory.h"

#include <algorithm>
#include <iterator>

namespace rvx {

using namespace engine;
using View = std::string_view;

DESCRIBE(ChallengeAchievement)
{
    BASES(BaseAchievement)
    FIELDS(songFilter, difficultMode, gameModes)
}
DESCRIBE(BaseChallenge)
{
    BASES(IChallengeCheck)
    FIELDS(id, challengeAchievements, nextChallenges)
    RUNTIME(CanPlay)
}
DESCRIBE(GeneralChallenge) { BASES(BaseChallenge) }
DESCRIBE(EmptyChallenge) { BASES(BaseChallenge) }
DESCRIBE(ChallengeRoadMap) { FIELDS(start) }

static ChallengeStorage& Store() { return ApplicationStorageFactory::Instance().ChallengeStorage; }

// Tasks

std::string ChallengeAchievement::SongId() const
{
    const SongRef song = songFilter->GetTargetSong();
    return song ? song->id : "";
}

bool ChallengeAchievement::HasSong() const
{
    const SongRef song = songFilter ? songFilter->SongForTexts() : nullptr;
    return song && song->IsGameModeAvailable(GameMode::Challenge);
}

std::vector<GameMode> ChallengeAchievement::GameModes() const
{
    return gameModes.empty() ? std::vector{GameMode::FreePlay} : gameModes;
}

std::string ChallengeAchievement::Description() const
{
    return Joined(filters, "\n", &BaseAchievementFilter::Description);
}

std::string ChallengeAchievement::Filled(std::string text) const
{
    return songFilter->ReplaceKeywords(BaseAchievement::Filled(std::move(text)));
}

bool ChallengeAchievement::Accepts(const IGameActivity& activity) const
{
    return dynamic_cast<const FinishedSongActivity*>(&activity);
}

bool ChallengeAchievement::Check(const IGameActivity& activity)
{
    if (!Accepts(activity))
        return false;
    // Conditions may count plays, so PassesFilters runs once and repeated calls for the same id
    // get the stored result. Only the last id is kept: after activities A, B and A again, A is
    // judged a second time.
    if (judgedActivity != activity.Id()) {
        judgement = PassesFilters(activity);
        judgedActivity = activity.Id();
    }
    return judgement;
}

bool ChallengeAchievement::IsBroken(const FinishedGameActivity& matchRecorder) const
{
    return std::ranges::any_of(Select<IPlayResultFilter>(filters),
                               [&](const IPlayResultFilter* filter) { return filter->IsBroken(matchRecorder); });
}

std::string ChallengeAchievement::GetResultLine(const FinishedGameActivity& matchRecorder) const
{
    return Joined(Select<IPlayResultFilter>(filters), "\n",
                  [&](const IPlayResultFilter& filter) { return filter.GetResultLine(matchRecorder); });
}

std::string ChallengeAchievement::GetInputResultLine(const FinishedGameFilterInput& context) const
{
    // Adds the dash once for each condition, so a group with several lines has it only on its
    // first line.
    return Joined(Select<IPlayResultFilter>(filters), "\n",
                  [&](IPlayResultFilter& filter) { return "- " + filter.GetInputResultLine(context); });
}

bool ChallengeAchievement::IsGotOver(View challengeId) const { return Store().IsGotOver(challengeId, id); }
bool ChallengeAchievement::IsGotOverByAds(View challengeId) const { return Store().IsGotOverByAds(challengeId, id); }

void ChallengeAchievement::MarkGotOver(View challengeId) const
{
    Store().MarkGotOver(challengeId, id);
    Store().ClearGotOverByAds(challengeId, id);
}

void ChallengeAchievement::MarkGotOverByAds(View challengeId) const
{
    // Sets both marks, because HasPassed() asks only for the general one. A later pass by playing
    // clears the advertisement mark in MarkGotOver() and keeps the other.
    Store().MarkGotOver(challengeId, id);
    Store().MarkGotOverByAds(challengeId, id);
}

// Steps of the road

std::vector<ChallengeAchievementRef> BaseChallenge::Tasks() const
{
    std::vector<ChallengeAchievementRef> tasks = challengeAchievements;
    std::erase_if(tasks, [](const ChallengeAchievementRef& task) { return !task->HasSong(); });
    return tasks;
}

std::vector<ChallengeRef> BaseChallenge::Present(const std::vector<ChallengeRef>& steps)
{
    std::vector<ChallengeRef> present;
    for (const ChallengeRef& step : steps) {
        if (!step)
            continue;
        // A step that lists no tasks stays; only a step whose tasks have all lost their songs
        // counts as gone. NextChallenges() calls Present() again, so a whole chain is skipped: if
        // B and C are gone on the road A, B, C, D, then A leads to D.
        const bool isGone = !step->challengeAchievements.empty() && step->Tasks().empty();
        std::ranges::copy(isGone ? step->NextChallenges() : std::vector{step}, std::back_inserter(present));
    }
    return present;
}

static bool HasPassed(const BaseChallenge& challenge)
{
    // Reads the full list instead of Tasks(), so a pass still counts after its song has
    // disappeared.
    return std::ranges::any_of(challenge.challengeAchievements, [&](const ChallengeAchievementRef& achievement) {
        return achievement->IsGotOver(challenge.id);
    });
}

bool BaseChallenge::IsGotOver() const { return HasPassed(*this) || Store().IsAllChallengesUnlocked(); }
// Asks HasPassed() instead of IsGotOver(), so unlocking all challenges doesn't count as a pass
// here.
bool BaseChallenge::CanBePassedByAds() const { return !HasPassed(*this) && !NextChallenges().empty(); }

bool BaseChallenge::IsBroken(const FinishedGameActivity& record)
{
    return PlayingChallengeAchievement->IsBroken(record);
}

bool BaseChallenge::Check(IGameActivity& activity)
{
    if (!PlayingChallengeAchievement->Check(activity))
        return false;
    // The pass is stored under the id of this step, so the task being played must belong to it:
    // HasPassed() looks only for the step's own tasks.
    PlayingChallengeAchievement->MarkGotOver(id);
    AnalyticsHub::Instance().ChallengeEvents->OnChallengeCollected(id, PlayingChallengeAchievement->id);
    return true;
}

} // namespace rvx
