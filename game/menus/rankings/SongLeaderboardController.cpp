/*
 * Shows the board of a song and pins the player's own row when it is out of view. Show clears the
 * list and asks for a name; FetchLeaderboard then either posts an unsent best score and loads the
 * board after the answer, or loads the board directly. The answers come through callbacks, and the
 * isAwaited check from StartLoading travels along that chain so that an outdated answer can't
 * replace the rows. Rows change only in SetPlayers, which also updates the pinned row and its
 * button.
 */
#include "game/menus/rankings/SongLeaderboardController.h"

#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/SongLeaderboards.h"

namespace rvx {

using namespace engine;

DESCRIBE(SongLeaderboardController)
{
    BASES(BoardScreen, ISongLeaderboard)
    FIELDS(gameMode, container, title, myPlayerItem, toMyPlayerBtn)
    CALLABLE(Hide, OnScrollToMyPlayerIndex)
}

void SongLeaderboardController::OnCreated()
{
    current = this;
    scroller->scrollingChanged.Add(this, [this](List& list, bool) { ownRow.Follow(list, myPlayerItem); });
}

void SongLeaderboardController::Show(SongRef shown)
{
    song = std::move(shown);
    title->SetText(song->songName);
    container->SetActive(true);
    scroller->SetSource(this);
    SetPlayers({}); // removes the rows of another song
    AskForName([this] { FetchLeaderboard(); });
}

void SongLeaderboardController::SetPlayers(std::vector<SongLeaderboardPlayer> board)
{
    players = std::move(board);
    // The position belongs to the old rows, so it is dropped before the list reloads. A board
    // without the player ends below with nothing pinned.
    ownRow.Forget(myPlayerItem);
    scroller->Reload();
    const auto own = std::ranges::find_if(players, &GamePlayer::IsMainPlayer);
    toMyPlayerBtn->SetActive(own != players.end());
    if (own == players.end())
        return;
    // The index counts from 0 and the rank from 1: a player found at index 4 is shown as number 5.
    ownRow.index = int(own - players.begin());
    myPlayerItem->Show(*own, ownRow.index + 1);
    ownRow.Follow(*scroller, myPlayerItem);
}

void SongLeaderboardController::FetchLeaderboard()
{
    if (!SongLeaderboards::HasBoards(gameMode) || !ILeaderboardClient::CanAsk())
        return OnLeaderboardLoadFailed();
    LogInfo("FetchLeaderboard {}", song->id);
    const int best = PlayerDataPrefs::GetHighScore(gameMode, song->id);
    // A score is sent only if the player has a name, the best is at least 1 and this exact value
    // isn't marked as posted.
    const bool isNew = HasPlayerName() && best >= 1 && !PlayerDataPrefs::IsHighScorePosted(gameMode, song->id, best);
    StartLoading([this, isNew, best](IsAwaited isAwaited) {
        if (isNew)
            PostBest(best, std::move(isAwaited));
        else
            AskForBoard(std::move(isAwaited));
    });
}

/// Sends the best score, then loads the board. If the server doesn't accept the score, it is sent again next time.
void SongLeaderboardController::PostBest(int best, IsAwaited isAwaited)
{
    // Mode and song id are copied, because Show may have switched to another song before the
    // answer arrives. The mark is set even if nobody awaits the board any more.
    const auto answered = [this, isAwaited, mode = gameMode, id = song->id, best](bool isTaken) {
        if (isTaken)
            PlayerDataPrefs::SetPostedHighScore(mode, id, best);
        if (isAwaited())
            AskForBoard(isAwaited);
    };
    ILeaderboardClient::current->PostSongScore(
        {*song, gameMode, float(best)}, [answered](const auto&) { answered(true); }, [answered] { answered(false); });
}

/// Story and free play share one board for each song.
void SongLeaderboardController::AskForBoard(IsAwaited isAwaited)
{
    const GameMode board = gameMode == GameMode::StoryMode ? GameMode::FreePlay : gameMode;
    ILeaderboardClient::current->GetSongLeaderboard(
        {song->id, board},
        [this, isAwaited](const GetSongLeaderboardResponse& answer) {
            if (!isAwaited())
                return;
            EndLoading();
            SetPlayers(answer.board);
        },
        [this, isAwaited] {
            if (isAwaited())
                OnLeaderboardLoadFailed();
        });
}

} // namespace rvx
