/// Counts the hits, misses and points of one of two players.
#pragma once

#include "engine/view/SpriteRenderer.h"
#include "game/stage/TextScoreBonusEffect.h"

#include <string>

namespace rvx {

using TouchedState = TextScoreBonusEffect::JudgementKind;

class IPlayerScoreCounter {
public:
    virtual ~IPlayerScoreCounter() = default;

    virtual const std::string& Id() const = 0;
    virtual const std::string& PlayerName() const = 0; ///< "Player 1"
    virtual const std::string& PlayerTag() const = 0;  ///< "P1"
    virtual engine::SpriteRef Avatar() const = 0;      ///< null if the side has no singer

    virtual int TotalNotes() const = 0; ///< pieces of this side's notes: a short note is one piece, a long one several
    virtual int NoteCount() const = 0;  ///< notes of this side
    virtual int Score() const = 0;
    virtual int Combo() const = 0;
    virtual double ScoreRatio() const = 0; ///< factor for the points; higher for the side with fewer notes
    virtual int HitCount() const = 0;      ///< pieces that were hit, minus the misses
    virtual int PerfectCount() const = 0;
    virtual int GoodCount() const = 0;
    virtual int CoolCount() const = 0;
    virtual int BadCount() const = 0;
    virtual int MissCount() const = 0;

    // Shares of TWO_JIVLER_MAX_HEALTH; infinite for a side without notes
    virtual float NoteScore() const = 0;        ///< for one piece
    virtual float NoteQuarterScore() const = 0; ///< a quarter of the share of one note

    virtual float GetHitPercent() const = 0;
    virtual float GetPerfectPercent() const = 0;
    virtual int GetBaseScore() const = 0; ///< points without combo bonus and ratio

    virtual void AddHit(int pieces, TouchedState state) = 0;
    virtual void AddMiss() = 0;
    virtual void TakeMissBack() = 0; ///< the missed note came again and was hit

    virtual std::string Text() const = 0; ///< for the log
};

class PlayerScoreCounter final : public IPlayerScoreCounter {
public:
    PlayerScoreCounter(std::string playerName, std::string playerTag, int totalNotes, int noteCount,
                       engine::SpriteRef avatar, double scoreRatio);
    /// Returns the points for this number of notes if all are hit perfectly, without the ratio.
    static int BestPoints(int notes);

    const std::string& Id() const override { return id; }
    const std::string& PlayerName() const override { return playerName; }
    const std::string& PlayerTag() const override { return playerTag; }
    engine::SpriteRef Avatar() const override { return avatar; }
    int TotalNotes() const override { return totalNotes; }
    int NoteCount() const override { return noteCount; }
    int Score() const override;
    int Combo() const override { return combo; }
    double ScoreRatio() const override { return scoreRatio; }
    int HitCount() const override { return hitCount; }
    int PerfectCount() const override { return counts[TouchedState::PERFECT]; }
    int GoodCount() const override { return counts[TouchedState::GOOD]; }
    int CoolCount() const override { return counts[TouchedState::COOL]; }
    int BadCount() const override { return counts[TouchedState::BAD]; }
    int MissCount() const override { return missCount; }
    float NoteScore() const override;
    float NoteQuarterScore() const override;
    float GetHitPercent() const override;
    float GetPerfectPercent() const override;
    int GetBaseScore() const override;

    void AddHit(int pieces, TouchedState state) override;
    void AddMiss() override;
    void TakeMissBack() override;

    std::string Text() const override;

private:
    const std::string id, playerName, playerTag;
    const engine::SpriteRef avatar;
    const int totalNotes, noteCount;
    const double scoreRatio;
    int points = 0, combo = 0, hitCount = 0, missCount = 0;
    int counts[4] = {}; ///< hits by judgement
};

} // namespace rvx
