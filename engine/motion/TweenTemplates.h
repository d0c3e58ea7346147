/// Templates that make motions from functions. Only Tween.h includes this file.
#pragma once

#include "engine/motion/Tween.h"

namespace engine {

namespace detail {

template<class V> V Between(const V& from, const V& to, float progress)
{
    // Rounding could miss the exact end.
    if (progress == 1)
        return to;
    // Rounds instead of cutting off: from 0 to 10, progress 0.25 gives 2.5 and so 3.
    if constexpr (std::is_integral_v<V>)
        return V(std::llround(double(from) + (double(to) - double(from)) * progress));
    else
        return Lerp(from, to, progress);
}

/// Returns false for NaN, which may come from a division. A tween to such a target doesn't change the value.
template<class V> bool IsNumber(const V& value) { return value == value; }

template<class V, class From, class Write> struct Changing final : Motion {
    Changing(From from, V to, Write write) : read(std::move(from)), start(to), to(to), write(std::move(write)) {}
    void Begin() override
    {
        // A function is called only now, after the delay, so it reads the value at that moment.
        if constexpr (std::invocable<From>)
            start = read();
        else
            start = read;
    }
    void At(float progress) override
    {
        if (IsNumber(to))
            write(Between(start, to, progress));
    }

    From read;
    V start, to;
    Write write;
};

} // namespace detail

template<std::derived_from<Motion> M> Tween StartTween(TweenOwner target, float seconds, M motion)
{
    detail::MotionPlace* place = nullptr;
    Tween tween = detail::NewTween(target, seconds, place);
    if (place)
        place->Emplace(std::move(motion));
    // The motion must be in place before the first handle is destroyed, because ApplyAtOnce does
    // nothing without one. Returning the handle leaves that call to the caller's handle, after its
    // options are set.
    return tween;
}

template<class From, class Write>
Tween Change(TweenOwner owner, From from, typename detail::ReadValue<From>::Type to, float seconds, Write write)
{
    using V = typename detail::ReadValue<From>::Type;
    // V comes from `from` alone: 0 makes it an int, and a `to` of 1.5 then becomes 1.
    return StartTween(owner, seconds, detail::Changing<V, From, Write>(std::move(from), to, std::move(write)));
}

template<class C, class V>
Tween Change(Ref<std::type_identity_t<C>> owner, V C::* member, std::type_identity_t<V> to, float seconds)
{
    return Change(
        owner, [owner, member] { return *owner.*member; }, to, seconds,
        [owner, member](const V& value) { *owner.*member = value; });
}

template<std::invocable F> Tween CallLater(TweenOwner owner, float seconds, F function)
{
    detail::MotionPlace* place = nullptr;
    // Without a motion the tween only waits. ApplyAtOnce skips it, so even with 0 seconds the
    // function runs in a frame, not at once.
    return detail::NewTween(owner, seconds, place).OnComplete(std::move(function));
}

template<std::invocable F> Sequence& Sequence::Call(F function)
{
    // Takes no time, so the next appended step starts at the same moment, but after the function,
    // because steps run in order.
    return Append(CallLater(nullptr, 0, std::move(function)));
}

} // namespace engine
