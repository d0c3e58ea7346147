/// Changes values over time. Tweens run after the frame hooks and the routines, in the order of their creation. If
/// several change the same value, the latest one wins.
///
///     Move(this, {0, 40}, 0.5f).Delay(0.2f).Ease(Ease::OutBack).OnComplete([this] { Open(); });
///     Sequence(this).Append(Scale(icon, 1.3f, 0.15f)).Append(Scale(icon, 1, 0.15f)).Loops(5);
///
/// A tween reads its start value when it first runs, after its delay. It ends without calling back if its target is
/// destroyed, or if the scene changes and the target isn't kept. A new tween for the same value doesn't end the old
/// one: see KillTweens.
#pragma once

#include "engine/base/Math.h"
#include "engine/motion/Ease.h"
#include "engine/motion/InPlace.h"
#include "engine/object/Managed.h"

#include <concepts>
#include <string>
#include <string_view>

namespace engine {

class Tween;
struct TweenRecord;

/// Identifies tweens for KillTweens and HasTweens: any object or component, or a text.
class TweenId {
public:
    TweenId() = default;
    TweenId(const Managed* object) : value(object ? object->InstanceId() : 0) {}
    template<class T>
    TweenId(const Ref<T>& object) : TweenId(object.Readable() ? static_cast<const Managed*>(&*object) : nullptr)
    {}
    TweenId(std::string_view text);
    TweenId(const std::string& text) : TweenId(std::string_view(text)) {}
    TweenId(const char* text) : TweenId(std::string_view(text)) {}

    explicit operator bool() const { return value != 0; }
    bool operator==(const TweenId&) const = default;

private:
    uint64_t value = 0;
};

/// The object or component with which a tween ends. With nullptr, the tween ends with the scene.
struct TweenOwner {
    TweenOwner(std::nullptr_t) : isScene(true) {}
    template<std::convertible_to<Ref<Managed>> T> TweenOwner(const T& owner) : target(owner) {}

    Ref<Managed> target;
    bool isScene = false;
};

enum class Loop : uint8_t { Restart, BackAndForth };

/// The change that a tween applies to its target, such as a move or a fade.
class Motion {
public:
    virtual ~Motion() = default;
    virtual void Begin() {} ///< reads the start value
    virtual void At(float progress) = 0;
};

namespace detail {
constexpr size_t MotionRoom = 160;
using MotionPlace = InPlace<Motion, MotionRoom>;

/// Creates a tween that does nothing yet, and sets `place` to the memory for its motion. If the owner is destroyed,
/// creates nothing and doesn't set `place`.
Tween NewTween(const TweenOwner& owner, float seconds, MotionPlace*& place);
} // namespace detail

/// A handle to a tween. Copies refer to the same tween. If the tween has ended, calls do nothing.
class Tween {
public:
    Tween() = default;
    Tween(const Tween& other)
        : slot(other.slot), generation(other.generation), isFirst(std::exchange(other.isFirst, false))
    {}
    Tween& operator=(const Tween& other)
    {
        slot = other.slot;
        generation = other.generation;
        return *this;
    }
    /// A tween without length and delay is applied at the end of the statement that creates it.
    ~Tween()
    {
        if (isFirst)
            ApplyAtOnce();
    }

    Tween& Delay(float seconds);
    Tween& Ease(engine::Ease ease);
    /// Sets how often the tween runs: -1 = for ever, 0 or 1 = once.
    Tween& Loops(int count, Loop loop = Loop::Restart);
    /// Sets another id by which KillTweens finds the tween, in addition to its target.
    Tween& Id(TweenId id);
    /// The tween also runs while the game's time stands still.
    Tween& Unscaled();

    template<std::invocable F> Tween& OnUpdate(F function) { return Set(&Callbacks::update, std::move(function)); }
    template<std::invocable F> Tween& OnCycle(F function) { return Set(&Callbacks::cycle, std::move(function)); }
    template<std::invocable F> Tween& OnComplete(F function) { return Set(&Callbacks::complete, std::move(function)); }

    /// Ends the tween without calling back. If `complete` is true, first jumps to the end and calls back, unless the
    /// tween is endless.
    void Kill(bool complete = false);
    bool IsRunning() const { return Find() != nullptr; }

private:
    friend class Sequence;
    friend struct TweenRecord;
    friend Tween detail::NewTween(const TweenOwner&, float, detail::MotionPlace*&);
    struct Callbacks {
        Callback update, cycle, complete;
    };

    explicit Tween(uint32_t slot);
    TweenRecord* Find() const;
    TweenRecord* FindToChange() const;
    Callbacks* FindCallbacks() const;
    void ApplyAtOnce();
    template<class F> Tween& Set(Callback Callbacks::* which, F function)
    {
        if (Callbacks* callbacks = FindCallbacks())
            (callbacks->*which).Set(std::move(function));
        return *this;
    }

    uint32_t slot = 0;
    uint32_t generation = 0;
    mutable bool isFirst = false; ///< set in one handle only, whose destructor calls ApplyAtOnce
};

/// Runs tweens one after the other or together. Steps can still be added in the frame after its creation. Set the
/// options of a step before adding it.
class Sequence : public Tween {
public:
    Sequence() = default; ///< refers to no sequence
    explicit Sequence(TweenOwner owner);

    Sequence& Append(const Tween& tween);
    /// Starts the tween at the same time as the last one that was added.
    Sequence& Join(const Tween& tween);
    Sequence& Interval(float seconds);
    Sequence& PrependInterval(float seconds);
    template<std::invocable F> Sequence& Call(F function);

    /// Each run begins with the start values of the first run. -1 = for ever, 0 = once.
    Tween& Loops(int count) { return Tween::Loops(count); }
    Tween& Ease(engine::Ease) = delete; ///< the steps have their own

private:
    Sequence& Add(const Tween& tween, double TweenRecord::* when);
};

/// Ends all tweens that have this target or id.
void KillTweens(TweenId id, bool complete = false);
bool HasTweens(TweenId id);

/// Starts a tween with a motion of your own.
template<std::derived_from<Motion> M> Tween StartTween(TweenOwner target, float seconds, M motion);

namespace detail {
template<class Read> struct ReadValue {
    using Type = Read;
};
template<std::invocable Read> struct ReadValue<Read> {
    using Type = std::remove_cvref_t<std::invoke_result_t<Read>>;
};
} // namespace detail

/// Changes any value. `from` is the start value, or a function that reads it.
///
///     Change(this, [this] { return camera->Size(); }, 4.5f, 0.3f, [this](float size) { camera->SetSize(size); });
template<class From, class Write>
Tween Change(TweenOwner owner, From from, typename detail::ReadValue<From>::Type to, float seconds, Write write);

/// Changes a member: `Change(this, &HealthBar::fill, 1, 0.5f)`.
template<class C, class V>
Tween Change(Ref<std::type_identity_t<C>> owner, V C::* member, std::type_identity_t<V> to, float seconds);

/// Calls the function after some time, unless the owner is destroyed or the scene changes before.
template<std::invocable F> Tween CallLater(TweenOwner owner, float seconds, F function);

} // namespace engine

#include "engine/motion/TweenTemplates.h"
