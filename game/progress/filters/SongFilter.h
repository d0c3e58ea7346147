/// The condition that a certain song was played.
#pragma once

#include "game/chart/Song.h"
#include "game/progress/filters/BaseAchievementFilter.h"

namespace rvx {

class SongFilter final : public BaseAchievementFilter, public IKeywordFilter, public IAvatarAchievementFilter {
public:
    void Describe(engine::Describer&);
    /// If true, finds the song by `songId`, else by `songIndex` in the current mode's list.
    bool targetSpecificSong = false;
    int songIndex = 0; ///< if it is too large, the last song is used
    std::string songId;

    SongRef GetTargetSong() const; ///< null if the current mode's list doesn't contain the song
    SongRef SongForTexts() const;  ///< for texts and pictures; null if no list contains the song
    bool IsPassed(const IFilterInput& condition) override;
    std::string Description() const override;
    bool HasSongs() const override { return SongForTexts() != nullptr; }
    std::string ReplaceKeywords(std::string text) const override; ///< replaces ~songName~, ~singer~ and ~week~
    engine::SpriteRef Icon() const override;                      ///< the icon of the opponent

private:
    mutable bool isReported = false; ///< true after the log has told that `songIndex` is too large
};

} // namespace rvx
