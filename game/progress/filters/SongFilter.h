/// The condition that it was this song.
#pragma once

#include "game/chart/Song.h"
#include "game/progress/filters/BaseAchievementFilter.h"

namespace rvx {

class SongFilter final : public BaseAchievementFilter, public IKeywordFilter, public IAvatarAchievementFilter {
public:
    void Describe(engine::Describer&);
    bool targetSpecificSong = false; ///< goes by the id, else by the place in the mode's list
    int songIndex = 0;               ///< behind the end means the last one
    std::string songId;

    SongRef GetTargetSong() const; ///< none when the mode's list doesn't have it
    SongRef SongToTell() const;    ///< none when no list has it
    bool IsPassed(const IFilterInput& condition) override;
    std::string Description() const override;
    bool HasSongs() const override { return SongToTell() != nullptr; }
    std::string ReplaceKeywords(std::string text) const override; ///< ~songName~, ~singer~ and ~week~
    engine::SpriteRef Icon() const override;                      ///< whom one sings against

private:
    mutable bool isReported = false; ///< that the place lies behind the end
};

} // namespace rvx
