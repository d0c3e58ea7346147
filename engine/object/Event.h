/// Events. Raising one first makes the calls that data has bound to it, then calls the listeners that code has added,
/// in the order in which they were added.
#pragma once

#include "engine/object/Asset.h"
#include "engine/object/Managed.h"
#include "engine/object/Type.h"

#include <functional>
#include <string>
#include <vector>

namespace engine {

/// A call that data has bound to an event: the method of a component or an object, and its argument.
struct Call {
    Ref<Managed> target;
    const Method* method = nullptr;
    Argument argument;
    bool passOn = false; ///< use the event's own argument instead of `argument`
    bool enabled = true;
};

class EventBase {
public:
    std::vector<Call> calls;

    /// Enables or disables all calls that data has bound. Listeners of the code stay enabled.
    void EnableCalls(bool enabled);

protected:
    void RaiseCalls(const Argument& argument) const;
};

/// Logs what a listener has thrown. Only for use inside `catch`.
void ReportListenerError(const Managed* owner);

template<class... A> class Event : public EventBase {
public:
    using Function = std::function<void(A...)>;

    Event() = default;
    /// Copies only the calls that data has bound. Listeners of the code stay with the original.
    Event(const Event& other) : EventBase(other) {}
    Event& operator=(const Event& other)
    {
        calls = other.calls;
        return *this;
    }

    /// Adds a listener that is called until its owner is destroyed. Returns an id for Remove.
    int Add(Ref<Managed> owner, Function function)
    {
        listeners.push_back({owner, true, ++lastId, std::move(function)});
        return lastId;
    }
    /// Adds a listener that is called until it is removed.
    int Add(Function function)
    {
        listeners.push_back({{}, false, ++lastId, std::move(function)});
        return lastId;
    }
    void Remove(int id)
    {
        for (Listener& listener : listeners)
            if (listener.id == id)
                listener.id = 0;
        Sweep();
    }
    void Remove(Ref<Managed> owner)
    {
        for (Listener& listener : listeners)
            if (listener.bound && listener.owner == owner)
                listener.id = 0;
        Sweep();
    }
    /// Removes all listeners of the code. Calls that data has bound stay.
    void RemoveAll()
    {
        for (Listener& listener : listeners)
            listener.id = 0;
        Sweep();
    }
    bool IsEmpty() const { return calls.empty() && listeners.empty(); }

    /// Makes the calls that data has bound, then calls the listeners. A listener may remove itself or destroy the
    /// object that has the event. Listeners that are added meanwhile are called from the next time on.
    void Raise(A... arguments)
    {
        RaiseCalls(ToArgument(arguments...));
        size_t count = listeners.size();
        ++raising;
        for (size_t i = 0; i < count && i < listeners.size(); ++i) {
            if (!listeners[i].id || (listeners[i].bound && !listeners[i].owner))
                continue;
            Function function = listeners[i].function; // a copy: the listener may change the list
            try {
                function(arguments...);
            } catch (...) {
                ReportListenerError(listeners[i].owner.Get());
            }
        }
        --raising;
        Sweep();
    }
    void operator()(A... arguments) { Raise(arguments...); }

private:
    struct Listener {
        Ref<Managed> owner;
        bool bound;
        int id; ///< 0 = removed
        Function function;
    };

    static Argument ToArgument() { return {}; }
    template<class T> static Argument ToArgument(const T& value)
    {
        if constexpr (std::is_same_v<T, bool> || std::is_same_v<T, int> || std::is_same_v<T, float> ||
                      std::is_same_v<T, std::string>)
            return value;
        else if constexpr (std::is_enum_v<T>)
            return int(value);
        else if constexpr (std::is_convertible_v<T, Ref<Managed>>)
            return Ref<Managed>(value);
        else if constexpr (std::is_convertible_v<T, std::shared_ptr<Asset>>)
            return std::shared_ptr<Asset>(value);
        else
            return Payload{&value, FindClass(typeid(value))};
    }
    template<class T, class U, class... R> static Argument ToArgument(const T&, const U&, const R&...) { return {}; }
    void Sweep()
    {
        if (!raising)
            std::erase_if(listeners, [](const Listener& l) { return !l.id || (l.bound && !l.owner); });
    }

    std::vector<Listener> listeners;
    int lastId = 0;
    int raising = 0;
};

} // namespace engine
