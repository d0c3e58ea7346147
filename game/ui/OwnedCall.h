/// A call that a long-lived service keeps for a screen: once the screen is gone it does nothing.
///
///     popup->Show("", question, "Yes", {this, [this] { Buy(); }}, "No", {this, [] { CommonPopup::ins()->Hide(); }});
#pragma once

#include "engine/object/Managed.h"

#include <functional>

namespace rvx {

class OwnedCall {
public:
    OwnedCall() = default; ///< nothing
    OwnedCall(engine::Ref<engine::Managed> owner, std::function<void()> function)
        : owner(owner), function(std::move(function))
    {}
    /// For what belongs to nobody: functions, and lambdas that capture nothing.
    template<std::convertible_to<void (*)()> F>
    OwnedCall(F function) : isFree(true), function(static_cast<void (*)()>(function))
    {}

    explicit operator bool() const { return function && (isFree || owner); }
    bool HasLostOwner() const { return function && !isFree && !owner; }
    void operator()() const
    {
        if (!*this)
            return;
        // The call may replace itself in the service.
        std::function<void()> call = function;
        call();
    }

private:
    engine::Ref<engine::Managed> owner;
    bool isFree = false;
    std::function<void()> function;
};

} // namespace rvx
