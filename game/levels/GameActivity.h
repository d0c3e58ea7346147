/// Events of plays that count for achievements and challenges. Push them into the GameActivityCenter.
#pragma once

#include "game/levels/FilterInput.h"

namespace rvx {

class IGameActivity {
public:
    virtual ~IGameActivity() = default;
    /// Two activities are the same exactly when their ids are equal.
    virtual const std::string& Id() const = 0;
    /// Returns true if the activity is dropped when no handler accepts it. Other activities wait until one does.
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

/// The score of a running challenge has changed. The record is shared with the play, so handlers see its current state,
/// not the state at the time of the push.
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
