/// Events: calls bound in data first, then listeners of the code, in order of adding.
#pragma once

#include "engine/object/Asset.h"
#include "engine/object/Managed.h"
#include "engine/object/Type.h"

#include <functional>
#include <string>
#include <vector>

namespace engine {

/// One entry of a call list in data: a method of a component, named there with its argument.
struct Call {
    Ref<Managed> target;
    const Method* method = nullptr;
    Argument argument;
    bool passOn = false; ///< hands on the event's own argument instead
    bool enabled = true;
};

class EventBase {
public:
    std::vector<Call> calls;

    /// Switches all calls that stand in data off or on.
    void EnableCalls(bool enabled);

protected:
    void RaiseCalls(const Argument& argument) const;
};

/// Reports an exception of a listener and goes on.
void ReportListenerError(const Managed* owner);

template<class... A> class Event : public EventBase {
public:
    using Function = std::function<void(A...)>;

    Event() = default;
    /// Copies take the calls of data; the code's listeners belong to the original.
    Event(const Event& other) : EventBase(other) {}
    Event& operator=(const Event& other)
    {
        calls = other.calls;
        return *this;
    }

    /// Listens for as long as the owner lives. Returns a number to remove it by.
    int Add(Ref<Managed> owner, Function function)
    {
        listeners.push_back({owner, true, ++lastId, std::move(function)});
        return lastId;
    }
    /// Listens for ever.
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
    /// Removes the code's listeners; calls bound in data stay.
    void RemoveAll()
    {
        for (Listener& listener : listeners)
            listener.id = 0;
        Sweep();
    }
    bool IsEmpty() const { return calls.empty() && listeners.empty(); }

    /// A listener added meanwhile hears from the next time on. Anybody may remove itself, or destroy the sender's
    /// object.
    void Raise(A... arguments)
    {
        RaiseCalls(ToArgument(arguments...));
        size_t count = listeners.size();
        ++raising;
        for (size_t i = 0; i < count && i < listeners.size(); ++i) {
            if (!listeners[i].id || (listeners[i].bound && !listeners[i].owner))
                continue;
            Function function = listeners[i].function; // the list may move under the call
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
