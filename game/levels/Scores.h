/// The scores of the run and of its week, and the best ones, which are stored. It lives through all scenes.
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
    /// When a song ends, won or lost. That of a part of a song counts for the run, but is not stored.
    void AddScore(int score, bool isCustomRange);
    int GetHighScore(int score, View key) const;
    void ConvertHighScoreOldToNew();
    int GetCoinBonusWhenClearWeek() const;
    void ClearWeek();
    /// Sends a best score to the song's leaderboard and tells once whether the board has taken it.
    using PostScore = std::function<void(SongRef song, GameMode mode, float score, std::function<void(bool)> answered)>;
    static inline PostScore postSongScore;

private:
    void PostBest(const SongRef& song, const std::string& key);
};

} // namespace rvx
