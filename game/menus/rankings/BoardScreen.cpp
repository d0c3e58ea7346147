/*
 * Runs a board's request behind the loading screen, with the counter wait deciding whether an
 * answer still counts. StartLoading raises wait and gives ask a test for its own number.
 * EndLoading raises it again, so that whichever comes first, the answer or the cancelling, makes
 * the other one ineffective. Answer callbacks of a subclass must therefore call isAwaited before
 * anything else.
 */
#include "game/menus/rankings/BoardScreen.h"

#include "engine/object/Describe.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/ui/loading/ScreenReady.h"

namespace rvx {

using namespace engine;

DESCRIBE(BoardScreen) { FIELDS(background, scroller, leaderboardPlayerPrefab, somethingWentWrong, playerNamePopup, back) }

bool BoardScreen::HasPlayerName() { return ApplicationStorageFactory::Instance().PlayerSettingStorage.HasPlayerName(); }

Ref<CellView> BoardScreen::GetCellView(List& list, int dataIndex, int)
{
    Ref<LeaderboardItemController> row = list.Take(leaderboardPlayerPrefab).As<LeaderboardItemController>();
    row->Show(PlayerAt(dataIndex), dataIndex + 1);
    return row;
}

void BoardScreen::AskForName(std::function<void()> goOn)
{
    if (HasPlayerName() || !playerNamePopup)
        return goOn();
    ScreenReady();
    // Otherwise each call that opens the dialog would add a callback, and closing it once would
    // start several loads.
    playerNamePopup->onClose.RemoveAll();
    playerNamePopup->onClose.Add(this, [this, goOn = std::move(goOn)] {
        if (scroller->GetObject().IsActiveInTree()) // otherwise the whole screen was closed
            goOn();
    });
    playerNamePopup->GetObject().SetActive(true);
}

void BoardScreen::StartLoading(std::function<void(IsAwaited)> ask)
{
    // If wait was 4, this request owns 5; the next one sets wait to 6, and this test turns false
    // for good.
    const IsAwaited isAwaited = [self = Ref<BoardScreen>(this), own = ++wait] { return self && self->wait == own; };
    SceneLoading::Instance()->StartLoading();
    SceneLoading::Instance()->ShowCustomLoadingText(Translated("Loading..."));
    Start(this, LoadLeaderboardRoutine(std::move(ask), isAwaited));
}

Routine BoardScreen::LoadLeaderboardRoutine(std::function<void(IsAwaited)> ask, IsAwaited isAwaited)
{
    co_await Seconds(0.5f);
    ask(isAwaited);
    co_await Until([isAwaited] { return !isAwaited() || SceneLoading::Instance()->IsCancelled(); });
    // If the answer came, its handler has already ended the loading, so back must not be clicked.
    if (!isAwaited())
        co_return;
    EndLoading(); // the player has cancelled the loading; a later answer is ignored
    back->Click();
}

void BoardScreen::EndLoading()
{
    ++wait;
    ScreenReady();
}

void BoardScreen::OnLeaderboardLoadFailed()
{
    EndLoading();
    somethingWentWrong->ShowWarning(Translated("Could not load the leaderboard, please try again later!"));
}

} // namespace rvx
