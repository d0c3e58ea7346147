/// What references can point to: scene objects and components. Each has a slot whose number tells whether it lives.
#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>

namespace engine {

class Managed;

/// Thrown when code follows a reference to nothing. The frame guard logs it and goes on with the next component.
class DeadReference : public std::runtime_error {
public:
    /// `reference`: the function that follows it, as the compiler names it, with "T = its class".
    explicit DeadReference(std::string_view reference)
        : std::runtime_error("followed a reference to nothing, or to something gone long ago: Ref" +
                             std::string(reference.substr(reference.rfind('['))))
    {}
};

namespace detail {
/// One number for each slot: odd = alive, one more = destroyed but readable, two more = memory gone.
extern uint32_t* generations;
} // namespace detail

class Managed {
public:
    Managed();
    virtual ~Managed();
    Managed(const Managed&) = delete;
    Managed& operator=(const Managed&) = delete;

    /// False from the call that destroys it on.
    bool IsAlive() const { return detail::generations[slot] == generation; }
    /// Stable for its whole life, never used again.
    uint64_t InstanceId() const { return uint64_t(generation) << 32 | slot; }

private:
    template<class T> friend class Ref;
    friend class World;
    friend class Copier;

    void MarkDestroyed();

    uint32_t slot;
    uint32_t generation;
    Managed* copy = nullptr; ///< while a tree is copied: what this one became
};

/// A reference that turns false when its target is destroyed. For interfaces too: `Ref<IBeatTick>`.
template<class T> class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    template<class U>
        requires std::is_convertible_v<U*, T*>
    Ref(U* target)
    {
        if (target)
            Set(target, AsManaged(target));
    }
    template<class U>
        requires(std::is_convertible_v<U*, T*> && !std::is_same_v<U, T>)
    Ref(const Ref<U>& other) : slot(other.slot), generation(other.generation)
    {
        // The conversion may need the object's own tables, which are gone with its memory.
        pointer = other.Readable() ? static_cast<T*>(other.pointer) : nullptr;
    }

    explicit operator bool() const { return detail::generations[slot] == generation; }
    /// Destroyed targets stay readable for a while: code that still holds them may go on.
    bool Readable() const { return detail::generations[slot] - generation <= 1; }

    T* operator->() const { return &**this; }
    T& operator*() const
    {
        if (!Readable())
            throw DeadReference(__PRETTY_FUNCTION__);
        return *pointer;
    }
    /// The target while it lives, else null. For use within one statement.
    T* Get() const { return *this ? pointer : nullptr; }

    /// The same target as another class, or nothing when it isn't one.
    template<class U> Ref<U> As() const { return *this ? Ref<U>(dynamic_cast<U*>(pointer)) : Ref<U>(); }

    void Reset() { *this = Ref(); }

    friend bool operator==(const Ref& a, const Ref& b)
    {
        bool left(a), right(b);
        return left == right && (!left || (a.slot == b.slot && a.generation == b.generation));
    }

private:
    template<class U> friend class Ref;

    template<class U> static Managed* AsManaged(U* target)
    {
        if constexpr (std::is_convertible_v<U*, Managed*>)
            return target;
        else
            return dynamic_cast<Managed*>(target);
    }
    void Set(T* target, Managed* managed)
    {
        if (!managed)
            return;
        pointer = target;
        slot = managed->slot;
        generation = managed->generation;
    }

    T* pointer = nullptr;
    uint32_t slot = 0;
    uint32_t generation = 1; ///< slot 0 stays at 0, so an unset reference is false and not readable
};

} // namespace engine
