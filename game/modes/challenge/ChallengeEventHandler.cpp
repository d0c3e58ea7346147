/*
 * Judges the challenge by the activities of the present play. A live record that breaks a
 * condition leads to a ChallengeEventCommand and a report to analytics; a finished song is checked
 * as a whole.
 */
#include "game/modes/challenge/ChallengeEventHandler.h"

#include "engine/object/Describe.h"
#include "game/core/AnalyticsHub.h"
#include "game/play/GameController.h"

namespace rvx {

DESCRIBE(ChallengeEventHandler) { BASES(IGameActivityHandler) }

// The types named here are those that Handle tells apart, so a new one needs a branch there too.
static const bool handles =
    HandledActivities::Set<ChallengeEventHandler, ChallengeGameActivity, FinishedSongActivity>();

std::shared_ptr<IFilterInput> ChallengeEventCommand::FilterInput() const
{
    return std::make_shared<FinishedGameContextFilterInput>(record, challenge);
}

bool IsOfPresentPlay(const MatchRecord& record)
{
    return GameController::THIS && GameController::THIS->CurrentGameActivity() == record;
}

void ChallengeEventHandler::Handle(IGameActivity& activity)
{
    const ChallengeRef challenge = BaseChallenge::PlayingChallenge;
    if (!challenge)
        return;
    // Whenever PlayingChallenge is set, PlayingChallengeAchievement must be set as well.
    const std::string& task = BaseChallenge::PlayingChallengeAchievement->id;
    IChallengeEvent& events = *AnalyticsHub::Instance().ChallengeEvents;
    if (auto* live = dynamic_cast<ChallengeGameActivity*>(&activity)) {
        if (!IsOfPresentPlay(live->record) || !challenge->IsBroken(*live->record))
            return;
        GameActivityCenter::Instance().PushActivity(std::make_shared<ChallengeEventCommand>(challenge, live->record));
        events.OnBrokeChallengeWhilePlaying(challenge->id, task);
    } else if (auto* finished = dynamic_cast<FinishedSongActivity*>(&activity)) {
        // The order matters: Check must not run for a song of an earlier play.
        if (IsOfPresentPlay(finished->record) && !challenge->Check(activity))
            events.OnBrokeChallengeAtEnd(challenge->id, task);
    }
}

} // namespace rvx
