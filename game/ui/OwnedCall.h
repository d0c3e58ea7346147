/// A callback of a screen that is stored in a service which lives longer. It does nothing after the screen was
/// destroyed.
///
///     popup->Show("", question, "Yes", {this, [this] { Buy(); }}, "No", {this, [] { CommonPopup::ins()->Hide(); }});
#pragma once

#include "engine/object/Managed.h"

#include <functional>

namespace rvx {

class OwnedCall {
public:
    OwnedCall() = default; ///< does nothing
    OwnedCall(engine::Ref<engine::Managed> owner, std::function<void()> function)
        : owner(owner), function(std::move(function))
    {}
    /// For functions, and for lambdas that capture nothing. They need no owner.
    template<std::convertible_to<void (*)()> F>
    OwnedCall(F function) : isFree(true), function(static_cast<void (*)()>(function))
    {}

    explicit operator bool() const { return function && (isFree || owner); }
    bool HasLostOwner() const { return function && !isFree && !owner; }
    void operator()() const
    {
        if (!*this)
            return;
        // Copied first, because the callback may replace this object in the service.
        std::function<void()> call = function;
        call();
    }

private:
    engine::Ref<engine::Managed> owner;
    bool isFree = false;
    std::function<void()> function;
};

} // namespace rvx
