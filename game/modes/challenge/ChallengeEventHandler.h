/// Watches the challenge that is being played. Ends the play as soon as a condition is broken, and stores the success
/// when a song was finished under the conditions.
#pragma once

#include "game/progress/GameActivityCenter.h"
#include "game/progress/challenges/BaseChallenge.h"

namespace rvx {

/// Tells the play that its challenge is broken, so that the play ends.
class ChallengeEventCommand final : public IdentifiedCommand {
public:
    ChallengeEventCommand(std::shared_ptr<IChallengeCheck> challenge, MatchRecord record)
        : challenge(std::move(challenge)), record(std::move(record))
    {}
    std::shared_ptr<IFilterInput> FilterInput() const override;
    const std::shared_ptr<IChallengeCheck> challenge;
    const MatchRecord record;
};

class ChallengeEventHandler : public engine::Component, public IGameActivityHandler {
public:
    void Describe(engine::Describer&);
    void Handle(IGameActivity& activity) override;
    void OnStarted() override { GameActivityCenter::Instance().Register(this); }
};

/// Returns true if the record belongs to the current play. Activities of an earlier play may still be waiting.
bool IsOfPresentPlay(const MatchRecord& record);

} // namespace rvx
