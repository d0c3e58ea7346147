/// Values that change over time. They run after the frame hooks and the routines, in order of creation; when several
/// change one value, the latest wins.
///
///     Move(this, {0, 40}, 0.5f).Delay(0.2f).Ease(Ease::OutBack).OnComplete([this] { Open(); });
///     Sequence(this).Append(Scale(icon, 1.3f, 0.15f)).Append(Scale(icon, 1, 0.15f)).Loops(5);
///
/// A tween reads where it starts when it first runs, after its delay. It ends without a word when its target is
/// destroyed or its scene is left. Nothing else ends it by itself: see KillTweens.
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

/// What tweens are found by: any object or component, or a text.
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

/// Whose life a tween shares: an object or component, or with nullptr the scene.
struct TweenOwner {
    TweenOwner(std::nullptr_t) : isScene(true) {}
    template<std::convertible_to<Ref<Managed>> T> TweenOwner(const T& owner) : target(owner) {}

    Ref<Managed> target;
    bool isScene = false;
};

enum class Loop : uint8_t { Restart, BackAndForth };

/// What a tween does to its target.
class Motion {
public:
    virtual ~Motion() = default;
    virtual void Begin() {} ///< reads where it starts
    virtual void At(float progress) = 0;
};

namespace detail {
constexpr size_t MotionRoom = 160;
using MotionPlace = InPlace<Motion, MotionRoom>;

/// A tween that does nothing yet, and the place for its motion. No place when the target is gone.
Tween NewTween(const TweenOwner& owner, float seconds, MotionPlace*& place);
} // namespace detail

/// A handle: copies mean the same tween, and calls on one that has ended do nothing.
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
    /// What takes no time is done when the statement that starts it is over.
    ~Tween()
    {
        if (isFirst)
            ApplyAtOnce();
    }

    Tween& Delay(float seconds);
    Tween& Ease(engine::Ease ease);
    /// -1 = for ever, 0 = once.
    Tween& Loops(int count, Loop loop = Loop::Restart);
    /// Another name to find it by, beside its target.
    Tween& Id(TweenId id);
    /// Goes on while the game's time stands still.
    Tween& Unscaled();

    template<std::invocable F> Tween& OnUpdate(F function) { return Set(&Callbacks::update, std::move(function)); }
    template<std::invocable F> Tween& OnCycle(F function) { return Set(&Callbacks::cycle, std::move(function)); }
    template<std::invocable F> Tween& OnComplete(F function) { return Set(&Callbacks::complete, std::move(function)); }

    /// Without callbacks; `complete` first jumps to the end and calls back, unless it is an endless one.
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
    mutable bool isFirst = false; ///< the handle that started it, or whoever it was returned to
};

/// Tweens one after the other or together. It may still be filled in the frame after its creation. Steps get their
/// options before they are added.
class Sequence : public Tween {
public:
    Sequence() = default; ///< none
    explicit Sequence(TweenOwner owner);

    Sequence& Append(const Tween& tween);
    /// At the same time as the last one.
    Sequence& Join(const Tween& tween);
    Sequence& Interval(float seconds);
    Sequence& PrependInterval(float seconds);
    template<std::invocable F> Sequence& Call(F function);

    /// Each turn starts where the first did. -1 = for ever, 0 = once.
    Tween& Loops(int count) { return Tween::Loops(count); }
    Tween& Ease(engine::Ease) = delete; ///< its steps have their own

private:
    Sequence& Add(const Tween& tween, double TweenRecord::* when);
};

/// All that change the target or carry the id.
void KillTweens(TweenId id, bool complete = false);
bool HasTweens(TweenId id);

/// Starts a motion of your own.
template<std::derived_from<Motion> M> Tween StartTween(TweenOwner target, float seconds, M motion);

namespace detail {
template<class Read> struct ReadValue {
    using Type = Read;
};
template<std::invocable Read> struct ReadValue<Read> {
    using Type = std::remove_cvref_t<std::invoke_result_t<Read>>;
};
} // namespace detail

/// Changes any value; `from` is the start itself or a function that reads it.
///
///     Change(this, [this] { return camera->Size(); }, 4.5f, 0.3f, [this](float size) { camera->SetSize(size); });
template<class From, class Write>
Tween Change(TweenOwner owner, From from, typename detail::ReadValue<From>::Type to, float seconds, Write write);

/// Changes a member: `Change(this, &HealthBar::fill, 1, 0.5f)`.
template<class C, class V>
Tween Change(Ref<std::type_identity_t<C>> owner, V C::* member, std::type_identity_t<V> to, float seconds);

/// Calls after some time, unless the owner or the scene has gone until then.
template<std::invocable F> Tween CallLater(TweenOwner owner, float seconds, F function);

} // namespace engine

#include "engine/motion/TweenTemplates.h"
