/// The scores of the current run and its week, and the stored best scores. They are kept when the scene changes.
#pragma once

#include "engine/object/Component.h"
#include "game/chart/Song.h"
#include "game/data/GameMode.h"

#include <functional>
#include <string>
#include <string_view>

namespace rvx {

class Scores : public engine::Component {
public:
    using View = std::string_view;

    void Describe(engine::Describer&);
    void OnCreated() override;

    static inline engine::Ref<Scores> ins;

    int currentScore = 0; ///< of the run
    int weekScore = 0;
    int weekScoreWeek = 0;
    /// Adds the score of a song that was won or lost. Ignores automatic plays and practice. If `isCustomSong` is true
    /// (only a part of the song, or other music or notes), the score counts for the run but isn't stored as a best
    /// score.
    void AddScore(int score, bool isCustomSong);
    int GetHighScore(int score, View key) const;
    void ConvertHighScoreOldToNew();
    int GetCoinBonusWhenClearWeek() const;
    void ClearWeek();
    /// Sends a best score to the song's leaderboard, then calls `answered` once with true if the leaderboard has
    /// accepted it.
    using PostScore = std::function<void(SongRef song, GameMode mode, float score, std::function<void(bool)> answered)>;
    static inline PostScore postSongScore;

private:
    void PostBest(const SongRef& song, const std::string& key);
};

} // namespace rvx
