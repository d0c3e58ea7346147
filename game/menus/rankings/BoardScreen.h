/// Base class of the boards of songs and of game modes. Asks for the player's name first, loads the board behind the
/// loading screen, and shows a message if that fails.
#pragma once

#include "engine/object/Routine.h"
#include "engine/ui/Button.h"
#include "game/menus/profile/PlayerNamePopup.h"
#include "game/menus/rankings/LeaderboardItemController.h"
#include "game/ui/dialogs/SomethingWentWrong.h"

namespace rvx {

class BoardScreen : public engine::Component, public engine::ListSource {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Image> background;
    engine::Ref<engine::List> scroller;
    engine::Ref<LeaderboardItemController> leaderboardPlayerPrefab;
    engine::Ref<SomethingWentWrong> somethingWentWrong;
    engine::Ref<PlayerNamePopup> playerNamePopup; ///< may be null
    /// Returns to where the player was. Also clicked by the code if the player cancels the loading, because a board can
    /// be a panel or a scene of its own.
    engine::Ref<engine::Button> back;

    float GetCellViewSize(engine::List&, int) override { return 150; }
    engine::Ref<engine::CellView> GetCellView(engine::List& list, int dataIndex, int cellIndex) override;

protected:
    virtual const LeaderboardPlayer& PlayerAt(int index) const = 0;

    static bool HasPlayerName();
    /// Calls `goOn` at once if the player has a name, otherwise after the name dialog was closed, with or without a
    /// name.
    void AskForName(std::function<void()> goOn);

    /// Returns true while the player is waiting for this answer. Returns false once the player has cancelled the
    /// loading or has opened another board.
    using IsAwaited = std::function<bool()>;
    /// Shows the loading screen, and calls `ask` half a second later, so that the screen doesn't only flash up.
    void StartLoading(std::function<void(IsAwaited)> ask);
    void EndLoading(); ///< call it only if the answer is still awaited
    void OnLeaderboardLoadFailed();

private:
    engine::Routine LoadLeaderboardRoutine(std::function<void(IsAwaited)> ask, IsAwaited isAwaited);

    int wait = 0; ///< the number of the current request
};

} // namespace rvx
