/// Watches a challenge while it is played: tells when it can't be met any more, and keeps what a finished song has
/// passed.
#pragma once

#include "game/progress/GameActivityCenter.h"
#include "game/progress/challenges/BaseChallenge.h"

namespace rvx {

/// The challenge is broken: the play ends.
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

/// False for what an earlier play has left behind.
bool IsOfPresentPlay(const MatchRecord& record);

} // namespace rvx
