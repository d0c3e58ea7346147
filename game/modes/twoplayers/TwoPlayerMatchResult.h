/// The result of a song that two players play against each other: the counters of both, and the winner.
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
    virtual Counter SecondPlayer() const = 0; ///< sings the opponent's part
    virtual void FirstPlayerHit(int pieces, TouchedState state) = 0;
    virtual void SecondPlayerHit(int pieces, TouchedState state) = 0;
    virtual void FirstPlayerMiss() = 0;
    virtual void SecondPlayerMiss() = 0;
    /// Returns the first player's share of the health for which both players fight: 0 to 1, rounded to hundredths.
    virtual float GetHealthRatio() const = 0;
    /// Compares the scores at the end of the song. Equal scores are a draw.
    virtual TwoPlayerMatchOutcome DecideResult() = 0;
    virtual TwoPlayerMatchOutcome Result() const = 0; ///< the last result of DecideResult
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

/// Counts the notes of both sides. With its ratios, a perfect play is worth the same on both sides.
struct LevelNoteCountStats {
    /// Counts long notes in pieces. Their number depends on the note speed of the current play.
    explicit LevelNoteCountStats(const std::vector<BoxRef>& notes);

    int totalPieces = 0, totalNotes = 0;
    int playerPieces = 0, playerNotes = 0;
    int opponentPieces = 0, opponentNotes = 0;
    double playerScoreRatio = 1, opponentScoreRatio = 1;
};

} // namespace rvx
