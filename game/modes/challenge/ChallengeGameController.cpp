/*
 * Connects the challenge play with its activities and keeps the line about the player's result up
 * to date. New records and language changes both go through OnUpdateTextLanguage, which builds the
 * text from the record in shown.
 */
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
    BASES(InScriptTextTranslatorUI, IGameActivityHandler)
    FIELDS(txtChallengeGameInformation)
}

static const bool handles =
    HandledActivities::Set<ChallengeGameController, ChallengeEventCommand, FinishedSongActivity>() &&
    HandledActivities::Set<ChallengeGameLiveUpdate, ChallengeGameActivity>();

void ChallengeGameLiveUpdate::OnUpdateTextLanguage()
{
    if (const ChallengeAchievementRef& task = BaseChallenge::PlayingChallengeAchievement)
        txtChallengeGameInformation->SetText(task->GetResultLine(*shown));
}

void ChallengeGameLiveUpdate::OnStarted()
{
    GameActivityCenter::Instance().Register(this);
    // Shows a line before the first activity arrives, so shown must already refer to a record.
    OnUpdateTextLanguage();
}

void ChallengeGameLiveUpdate::Handle(IGameActivity& activity)
{
    // The cast throws for other types, so this class is entered above for ChallengeGameActivity
    // alone.
    auto& live = dynamic_cast<ChallengeGameActivity&>(activity);
    if (!IsOfPresentPlay(live.record))
        return;
    shown = live.record;
    OnUpdateTextLanguage();
}

} // namespace rvx
