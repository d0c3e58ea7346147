/// The inputs that the conditions of achievements and challenges check. The class of an input tells what has happened.
/// A condition isn't met by classes that it doesn't know.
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
    /// Returns true if this record can no longer meet the conditions of the challenge.
    virtual bool IsBroken(const FinishedGameActivity& record) = 0;
    /// Returns true if the activity meets the conditions.
    virtual bool Check(IGameActivity& activity) = 0;
};

/// A play that ended early because it could no longer meet the conditions of its challenge.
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
    /// Returns the input for a play in which nothing has happened yet.
    static LiveGameFilterInput Empty() { return LiveGameFilterInput(std::make_shared<FinishedGameActivity>()); }
    const MatchRecord record;
};

/// An event that animations raise through `AnimationTool::FireActionEvent`. Conditions recognise it by its id.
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

/// The progress of a condition or an achievement. `Current` may exceed `Target`. A target of 0 means that nothing is
/// counted.
struct FilterCheckResult {
    int Current = 0, Target = 0;
};

/// Text colours of conditions: red if not met, green if met.
struct FilterColors {
    static constexpr std::string_view Red = "#FF0000", Green = "#00FF00";
};

} // namespace rvx
