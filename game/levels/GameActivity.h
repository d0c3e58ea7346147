/// What happens in plays, for those who count it: achievements and challenges. Push one into the GameActivityCenter.
#pragma once

#include "game/levels/FilterInput.h"

namespace rvx {

class IGameActivity {
public:
    virtual ~IGameActivity() = default;
    /// Two activities are the same exactly when their ids are equal.
    virtual const std::string& Id() const = 0;
    /// Forgotten after one round, also when nobody took it. Others wait until somebody does.
    virtual bool DropIfUnhandled() const = 0;
    virtual std::shared_ptr<IFilterInput> FilterInput() const = 0;
};

class IdentifiedCommand : public IGameActivity {
public:
    IdentifiedCommand();
    const std::string& Id() const final { return id; }
    bool DropIfUnhandled() const override { return false; }

private:
    const std::string id;
};

/// A song was played to its end.
class FinishedSongActivity final : public IdentifiedCommand {
public:
    explicit FinishedSongActivity(MatchRecord record) : record(std::move(record)) {}
    std::shared_ptr<IFilterInput> FilterInput() const override;
    const MatchRecord record;
};

class LostGameActivity final : public IdentifiedCommand {
public:
    explicit LostGameActivity(MatchRecord record) : record(std::move(record)) {}
    bool DropIfUnhandled() const override { return true; }
    std::shared_ptr<IFilterInput> FilterInput() const override;
    const MatchRecord record;
};

/// The score of a running challenge has changed. Its record shows the present state, not that of the push.
class ChallengeGameActivity final : public IdentifiedCommand {
public:
    explicit ChallengeGameActivity(MatchRecord record) : record(std::move(record)) {}
    std::shared_ptr<IFilterInput> FilterInput() const override;
    const MatchRecord record;
};

class ActionEventActivity final : public IdentifiedCommand {
public:
    explicit ActionEventActivity(engine::AssetRef<ActionEvent> event) : event(std::move(event)) {}
    std::shared_ptr<IFilterInput> FilterInput() const override;
    const engine::AssetRef<ActionEvent> event;
};

} // namespace rvx
