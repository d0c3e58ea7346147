/// Base class of everything that a Ref can point to: scene objects and components. Each has a slot in a table, and the
/// number in this slot tells whether the object is alive.
#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>

namespace engine {

class Managed;

/// Thrown when code follows an empty reference, or one whose target was destroyed long ago. The frame logs it and goes
/// on with the next component.
class DeadReference : public std::runtime_error {
public:
    /// `reference` is the __PRETTY_FUNCTION__ of the function that follows it, which ends with "[T = its class]".
    explicit DeadReference(std::string_view reference)
        : std::runtime_error("followed a reference that is null or whose target was destroyed long ago: Ref" +
                             std::string(reference.substr(reference.rfind('['))))
    {}
};

namespace detail {
/// One number for each slot. Compared with the number that a reference remembers, it is the same while the target is
/// alive, 1 more when it is destroyed but readable, and 2 more when its memory is freed.
extern uint32_t* generations;
} // namespace detail

class Managed {
public:
    Managed();
    virtual ~Managed();
    Managed(const Managed&) = delete;
    Managed& operator=(const Managed&) = delete;

    /// Returns false as soon as the object is destroyed, even while it is still readable.
    bool IsAlive() const { return detail::generations[slot] == generation; }
    /// Returns an id that never changes and that no other object gets, even later.
    uint64_t InstanceId() const { return uint64_t(generation) << 32 | slot; }

private:
    template<class T> friend class Ref;
    friend class World;
    friend class Copier;

    void MarkDestroyed();

    uint32_t slot;
    uint32_t generation;
    Managed* copy = nullptr; ///< its copy, only set while Copier works
};

/// A reference that is false once its target is destroyed. Also works for interfaces: `Ref<IBeatTick>`.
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
        // The conversion may read the object (for a virtual base), which is only possible while its memory exists.
        pointer = other.Readable() ? static_cast<T*>(other.pointer) : nullptr;
    }

    explicit operator bool() const { return detail::generations[slot] == generation; }
    /// Returns true while the target can be read. This lasts some seconds longer than its life, so that running code
    /// can finish.
    bool Readable() const { return detail::generations[slot] - generation <= 1; }

    T* operator->() const { return &**this; }
    T& operator*() const
    {
        if (!Readable())
            throw DeadReference(__PRETTY_FUNCTION__);
        return *pointer;
    }
    /// Returns the target, or null if it is destroyed. Use the pointer at once and don't store it.
    T* Get() const { return *this ? pointer : nullptr; }

    /// Returns the target as another class, or an empty reference if it is destroyed or not of this class.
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
