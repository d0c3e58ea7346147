/*
 * Fetches the board of the static gameMode and fills the list from players. Opening leads through
 * the question for a name to Load, then after the delay in BoardScreen to AskForBoard, whose
 * answer ends in Show or in the failure message. On the story board, the high score is posted
 * afterwards, and an answer to that replaces the rows once more.
 */
#include "game/menus/rankings/LeaderboardController.h"

#include "engine/object/Describe.h"
#include "game/data/PlayerDataPrefs.h"

namespace rvx {

using namespace engine;

DESCRIBE(LeaderboardController)
{
    BASES(BoardScreen)
    CALLABLE(OnBackButtonClicked)
}

static std::shared_ptr<ILeaderboardSource> Source()
{
    return GameModeLeaderboardRegistry::Instance().GetSource(LeaderboardController::gameMode);
}

void LeaderboardController::OnCreated() { scroller->SetSource(this); }

/// Loads the board if it isn't loaded yet.
void LeaderboardController::OnEnabled()
{
    if (players.empty())
        AskForName([this] { Load(); });
}

void LeaderboardController::Load()
{
    // No request has started here, so this failure needs no isAwaited test.
    if (!ILeaderboardClient::CanAsk())
        return OnLeaderboardLoadFailed();
    StartLoading([this](IsAwaited isAwaited) { AskForBoard(std::move(isAwaited)); });
}

void LeaderboardController::AskForBoard(IsAwaited isAwaited)
{
    Source()->GetLeaderboard(
        [this, isAwaited](const ILeaderboardSource::Players& loaded) {
            // Must come before any use of this, because isAwaited also checks that the screen
            // still exists.
            if (isAwaited())
                OnLeaderboardLoaded(loaded);
        },
        [this, isAwaited] {
            if (isAwaited())
                OnLeaderboardLoadFailed();
        });
}

void LeaderboardController::OnLeaderboardLoaded(const ILeaderboardSource::Players& loaded)
{
    EndLoading();
    Show(loaded);
    // The name can still be missing here, because AskForName also goes on when the dialog is
    // closed without one.
    if (gameMode != GameMode::StoryMode || !HasPlayerName())
        return;
    // The callback only comes if the server accepts a new best score.
    Source()->PostScore(PlayerDataPrefs::GetHighScore(gameMode, "mode-story"),
                        [self = Ref<LeaderboardController>(this)](const ILeaderboardSource::Players& updated) {
                            // isAwaited can't serve here: EndLoading has already made it false.
                            // Only the existence of the board matters.
                            if (self)
                                self->Show(updated);
                        });
}

void LeaderboardController::Show(const ILeaderboardSource::Players& board)
{
    players = board;
    scroller->Reload();
}

void LeaderboardController::OnBackButtonClicked() { GetObject().SetActive(false); }

} // namespace rvx
