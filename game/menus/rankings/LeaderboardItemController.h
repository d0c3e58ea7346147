/// A player's row on the board of a song or of a game mode.
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/List.h"
#include "game/menus/rankings/AvatarPicture.h"
#include "game/online/records/BoardPlayers.h"

namespace rvx {

class LeaderboardItemController : public engine::CellView {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Label> txtPlayerName, txtOrder, textPlayerScore;
    engine::Ref<engine::Image> background, avatar;

    void Show(const LeaderboardPlayer& player, int position); ///< 1 is the best

private:
    AvatarPicture picture;
};

} // namespace rvx
