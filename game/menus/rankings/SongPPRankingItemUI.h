/// One of the songs that a player's points come from. A click opens it in the list of songs.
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

    /// `weight` is the percentage of the song's points that counts for the total.
    void SetInfo(const LeaderboardSongPP& song, int index, int weight, engine::Ref<SongPPRankingController> controller);
    void OnClick();

private:
    engine::Ref<SongPPRankingController> controller;
    std::string songId;
};

} // namespace rvx
