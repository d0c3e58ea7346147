/// Routines: coroutines that can wait for time, conditions, operations and other routines. The engine continues them
/// once a frame, or other code calls Step itself and reads what they yield.
///
///     Routine Greet(Ref<Label> label, std::string name)
///     {
///         co_await Seconds(0.5f);
///         label->SetText(name);
///     }
///     Start(this, Greet(label, "Pip"));
///
/// Parameters are passed by value. Don't use co_await inside a condition or a larger expression, but store its result
/// first: `bool ok = co_await Load(song); if (ok) ...`.
#pragma once

#include "engine/object/Managed.h"

#include <coroutine>
#include <functional>
#include <memory>
#include <string_view>
#include <typeinfo>
#include <utility>

namespace engine {

class ClassInfo;
class Component;
class Object;

/// Something that ends on its own, such as a request or loading a file. Routines can wait for it with co_await.
class Operation {
public:
    virtual ~Operation() = default;
    virtual bool IsDone() const = 0;
};

/// The condition for which a routine waits. Waits for frames and seconds allocate no memory.
struct Wait {
    enum class Kind : uint8_t { Frame, Seconds, RealSeconds, EndOfFrame, FixedStep, Until, Operation };
    Kind kind = Kind::Frame;
    float seconds = 0;
    std::function<bool()> ready;
    std::shared_ptr<Operation> operation;
};

inline Wait NextFrame() { return {}; }
/// Waits in scaled time, which stands still in pause. Always waits for the next frame at least, even with 0.
inline Wait Seconds(float seconds) { return {Wait::Kind::Seconds, seconds}; }
inline Wait SecondsReal(float seconds) { return {Wait::Kind::RealSeconds, seconds}; }
inline Wait EndOfFrame() { return {Wait::Kind::EndOfFrame}; }
inline Wait NextFixedStep() { return {Wait::Kind::FixedStep}; }
inline Wait Until(std::function<bool()> ready) { return {Wait::Kind::Until, 0, std::move(ready)}; }
template<class T>
    requires std::is_convertible_v<T*, Operation*>
Wait UntilDone(std::shared_ptr<T> operation)
{
    return {Wait::Kind::Operation, 0, {}, std::move(operation)};
}

/// The result of a step: a wait, or a value of any type. Copies of an item share one value.
class Item {
public:
    Item() = default;
    Item(Wait wait) : wait(std::move(wait)) {}
    template<class T> static Item Of(T value) { return Item(std::make_shared<T>(std::move(value))); }
    template<class T> explicit Item(std::shared_ptr<T> value) : value(value), type(value ? &typeid(*value) : nullptr)
    {
        if constexpr (std::is_polymorphic_v<T>)
            mostDerived = dynamic_cast<const void*>(value.get());
        else
            mostDerived = value.get();
    }

    /// Returns the value if its class is T or has T among its described bases, else null.
    template<class T> T* As() const { return static_cast<T*>(Find(typeid(T))); }
    bool HasValue() const { return value != nullptr; }
    std::string_view TypeName() const;
    bool IsSame(const Item& other) const { return mostDerived == other.mostDerived; }

    Wait wait;

private:
    void* Find(const std::type_info& wanted) const;

    std::shared_ptr<const void> value;
    const std::type_info* type = nullptr;
    const void* mostDerived = nullptr;
};

class [[nodiscard]] Routine {
public:
    struct promise_type;
    using Frame = std::coroutine_handle<promise_type>;

    Routine() = default;
    Routine(Routine&& other) noexcept : frame(std::exchange(other.frame, {})) {}
    Routine& operator=(Routine&& other) noexcept
    {
        std::swap(frame, other.frame);
        return *this;
    }
    /// Destroys the routine's variables without running the rest of its code.
    ~Routine();

    /// Runs the routine until it waits or yields an item. Returns false if it has ended; Current then still returns the
    /// last item.
    bool Step();
    const Item& Current() const;
    bool HasEnded() const;
    bool HasFailed() const; ///< ended by an exception, which was logged

private:
    explicit Routine(Frame frame) : frame(frame) {}

    Frame frame;
};

struct Routine::promise_type {
    promise_type() = default;
    Routine get_return_object() { return Routine(Frame::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception();

    static void* operator new(size_t size);
    static void operator delete(void* memory, size_t size);

    struct Pause {
        bool await_ready() const noexcept { return false; }
        void await_suspend(Frame) noexcept {}
        void await_resume() const noexcept {}
    };
    Pause yield_value(Item item)
    {
        outermost->current = std::move(item);
        return {};
    }
    template<class T>
        requires(!std::is_convertible_v<T, Item>)
    Pause yield_value(T value)
    {
        if constexpr (requires { Item(value); })
            return yield_value(Item(std::move(value)));
        else
            return yield_value(Item::Of(std::move(value)));
    }
    Pause await_transform(Wait wait) { return yield_value(Item(std::move(wait))); }
    template<class T>
        requires std::is_convertible_v<T*, Operation*>
    Pause await_transform(std::shared_ptr<T> operation)
    {
        return yield_value(Item(UntilDone(std::move(operation))));
    }

    /// Runs another routine inside this one. co_await returns false if that one ended by an exception.
    struct Inner {
        Routine routine;
        bool await_ready() const noexcept { return !routine.frame; }
        void await_suspend(Frame outer) noexcept;
        bool await_resume() const noexcept { return !routine.HasFailed(); }
    };
    Inner await_transform(Routine routine) { return {std::move(routine)}; }

    promise_type* outermost = this;  ///< the routine that is stepped; has the current item for all inside it
    promise_type* innermost = this;  ///< the routine that runs next; only valid in the outermost
    promise_type* waiting = nullptr; ///< the routine that waits for this one
    Item current;
    bool failed = false, running = false, dropped = false;
};

/// A routine that the engine runs. Others can wait for it or stop it; if it has ended, stopping does nothing.
class RoutineHandle : public Operation {
public:
    bool IsDone() const override { return done; }
    bool HasFailed() const { return failed; }

private:
    friend class Routines;
    bool done = false, failed = false;
};
using RoutineRef = std::shared_ptr<RoutineHandle>;

/// Runs the first step inside this call and the others in later frames. The routine ends for good when the host's
/// object becomes inactive or is destroyed. If the host is inactive already, logs a warning and returns an ended
/// handle.
RoutineRef Start(Ref<Component> host, Routine routine);
RoutineRef Start(Ref<Object> host, Routine routine);
/// Starts a lambda that is a routine, and keeps its captures until the routine has ended.
template<class F>
    requires std::is_same_v<std::invoke_result_t<F&>, Routine>
RoutineRef Start(Ref<Component> host, F function)
{
    return Start(host, [](F function) -> Routine { co_await function(); }(std::move(function)));
}
void Stop(const RoutineRef& routine);
void StopAll(Ref<Component> host);

/// Starts a routine that was called by name. Its host is the object of the component that has the method.
void StartNamedRoutine(const ClassInfo& type, void* object, Routine routine);

} // namespace engine

/// Forbids parameters that are references, because their targets may be gone after the first wait. Only the first
/// parameter may be one, since it may be `this`.
template<class First, class... Rest> struct std::coroutine_traits<engine::Routine, First, Rest...> {
    static_assert(!(std::is_reference_v<Rest> || ...), "routines take their parameters by value");
    using promise_type = engine::Routine::promise_type;
};
