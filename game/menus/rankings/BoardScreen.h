/// What the boards of songs and of game modes have in common: they ask for the player's name first, load under the
/// overlay, and say so when that fails.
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
    engine::Ref<PlayerNamePopup> playerNamePopup; ///< may be missing
    engine::Ref<engine::Button> back; ///< to where the player was, also when he doesn't wait: the board may be a screen

    float GetCellViewSize(engine::List&, int) override { return 150; }
    engine::Ref<engine::CellView> GetCellView(engine::List& list, int dataIndex, int cellIndex) override;

protected:
    virtual const LeaderboardPlayer& PlayerAt(int index) const = 0;

    static bool HasPlayerName();
    /// Goes on at once when the player has a name, else when the popup has closed, with a name or without.
    void AskForName(std::function<void()> goOn);

    /// Whether the player still waits for this answer: false once he has given up, or waits for another board.
    using IsAwaited = std::function<bool()>;
    void StartLoading(std::function<void(IsAwaited)> ask); ///< the overlay is seen for half a second at least
    void EndLoading();                                     ///< only when the answer is awaited
    void OnLeaderboardLoadFailed();

private:
    engine::Routine LoadLeaderboardRoutine(std::function<void(IsAwaited)> ask, IsAwaited isAwaited);

    int wait = 0; ///< the number of the present one
};

} // namespace rvx
