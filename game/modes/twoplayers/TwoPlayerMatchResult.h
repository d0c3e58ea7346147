/// A song that two play against each other: both counters, and who has won.
#pragma once

#include "game/chart/BoxBaseData.h"
#include "game/modes/twoplayers/PlayerScoreCounter.h"

#include <memory>
#include <vector>

namespace rvx {

enum class TwoPlayerMatchOutcome { Draw, FirstPlayerWin, SecondPlayerWin };

class ITwoPlayerMatchResult {
public:
    using Counter = std::shared_ptr<IPlayerScoreCounter>;

    virtual ~ITwoPlayerMatchResult() = default;
    virtual Counter FirstPlayer() const = 0;  ///< sings the player's part of the song
    virtual Counter SecondPlayer() const = 0; ///< sings the opponent's
    virtual void FirstPlayerHit(int pieces, TouchedState state) = 0;
    virtual void SecondPlayerHit(int pieces, TouchedState state) = 0;
    virtual void FirstPlayerMiss() = 0;
    virtual void SecondPlayerMiss() = 0;
    /// The first player's share of a health that both fight for, in hundredths.
    virtual float GetHealthRatio() const = 0;
    /// When the song has ended. Equal scores are a draw.
    virtual TwoPlayerMatchOutcome DecideResult() = 0;
    virtual TwoPlayerMatchOutcome Result() const = 0; ///< as it was decided last
};

class TwoPlayerMatchResult final : public ITwoPlayerMatchResult {
public:
    TwoPlayerMatchResult(Counter first, Counter second) : first(std::move(first)), second(std::move(second)) {}

    Counter FirstPlayer() const override { return first; }
    Counter SecondPlayer() const override { return second; }
    void FirstPlayerHit(int pieces, TouchedState state) override { first->AddHit(pieces, state); }
    void SecondPlayerHit(int pieces, TouchedState state) override { second->AddHit(pieces, state); }
    void FirstPlayerMiss() override { first->AddMiss(); }
    void SecondPlayerMiss() override { second->AddMiss(); }
    float GetHealthRatio() const override;
    TwoPlayerMatchOutcome DecideResult() override;
    TwoPlayerMatchOutcome Result() const override { return result; }

private:
    const Counter first, second;
    TwoPlayerMatchOutcome result = TwoPlayerMatchOutcome::Draw;
};

/// What a song gives to each side. With these ratios a flawless play is worth the same on both.
struct LevelNoteCountStats {
    /// Held notes count in pieces, which depend on the speed of the play that runs.
    explicit LevelNoteCountStats(const std::vector<BoxRef>& notes);

    int totalPieces = 0, totalNotes = 0;
    int playerPieces = 0, playerNotes = 0;
    int opponentPieces = 0, opponentNotes = 0;
    double playerScoreRatio = 1, opponentScoreRatio = 1;
};

} // namespace rvx
