/// A song among those that a player has his points from. A press leads to it.
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/List.h"
#include "game/online/records/BoardPlayers.h"

namespace rvx {

class SongPPRankingController;

class SongPPRankingItemUI : public engine::CellView {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Label> rankingIndexTxt, songNameTxt, songInfoTxt, ppTxt, completedTxt, weightTxt;

    /// `weight`: how many percent of its points count for the total.
    void SetInfo(const LeaderboardSongPP& song, int index, int weight, engine::Ref<SongPPRankingController> controller);
    void OnClick();

private:
    engine::Ref<SongPPRankingController> controller;
    std::string songId;
};

} // namespace rvx
