/// What conditions look at. The kind of the input tells a condition what has happened; it answers no to all kinds that
/// it doesn't know.
#pragma once

#include "engine/object/Asset.h"
#include "game/levels/FinishedGameActivity.h"

#include <memory>
#include <string>
#include <string_view>

namespace rvx {

class IGameActivity;

class IFilterInput {
public:
    virtual ~IFilterInput() = default;
};

using MatchRecord = std::shared_ptr<FinishedGameActivity>;

/// A play that has ended, won or lost.
class FinishedGameFilterInput final : public IFilterInput {
public:
    explicit FinishedGameFilterInput(MatchRecord record) : record(std::move(record)) {}
    const MatchRecord record;
};

/// The challenge that is being played.
class IChallengeCheck {
public:
    virtual ~IChallengeCheck() = default;
    /// This record can't meet its conditions any more.
    virtual bool IsBroken(const FinishedGameActivity& record) = 0;
    /// This activity meets them.
    virtual bool Check(IGameActivity& activity) = 0;
};

/// A play that broke its challenge.
class FinishedGameContextFilterInput final : public IFilterInput {
public:
    FinishedGameContextFilterInput(MatchRecord record, std::shared_ptr<IChallengeCheck> challenge)
        : record(std::move(record)), challenge(std::move(challenge))
    {}
    const MatchRecord record;
    const std::shared_ptr<IChallengeCheck> challenge;
};

/// A challenge that is still running.
class LiveGameFilterInput final : public IFilterInput {
public:
    explicit LiveGameFilterInput(MatchRecord record) : record(std::move(record)) {}
    /// Before anything has happened.
    static LiveGameFilterInput Empty() { return LiveGameFilterInput(std::make_shared<FinishedGameActivity>()); }
    const MatchRecord record;
};

/// Named by animations, found again by conditions with the same id.
class ActionEvent : public engine::Asset {
public:
    void Describe(engine::Describer&);
    std::string eventId;
};

class ActionEventFilterInput final : public IFilterInput {
public:
    explicit ActionEventFilterInput(engine::AssetRef<ActionEvent> event) : event(std::move(event)) {}
    const engine::AssetRef<ActionEvent> event;
};

/// How far a condition or an achievement is. `Current` may exceed `Target`; without a target nothing is counted.
struct FilterCheckResult {
    int Current = 0, Target = 0;
};

/// Of conditions that are not met, and of those that are.
struct FilterColors {
    static constexpr std::string_view Red = "#FF0000", Green = "#00FF00";
};

} // namespace rvx
