#include "game/modes/challenge/ChallengeGameController.h"

#include "engine/object/Describe.h"
#include "game/modes/challenge/ChallengeEventHandler.h"

namespace rvx {

using namespace engine;

DESCRIBE(ChallengeGameController)
{
    BASES(GameController, IGameActivityHandler)
    CALLABLE(GoToModeSelect)
}
DESCRIBE(ChallengeGameLiveUpdate)
{
    BASES(IGameActivityHandler)
    FIELDS(txtChallengeGameInformation)
}

static const bool handles =
    HandledActivities::Set<ChallengeGameController, ChallengeEventCommand, FinishedSongActivity>() &&
    HandledActivities::Set<ChallengeGameLiveUpdate, ChallengeGameActivity>();

void ChallengeGameLiveUpdate::Show(const FinishedGameActivity& record)
{
    if (const ChallengeAchievementRef& task = BaseChallenge::PlayingChallengeAchievement)
        txtChallengeGameInformation->SetText(task->GetResultLine(record));
}

void ChallengeGameLiveUpdate::OnStarted()
{
    GameActivityCenter::Instance().Register(this);
    Show(FinishedGameActivity());
}

void ChallengeGameLiveUpdate::Handle(IGameActivity& activity)
{
    auto& live = dynamic_cast<ChallengeGameActivity&>(activity);
    if (IsOfPresentPlay(live.record))
        Show(*live.record);
}

} // namespace rvx
